-- A hundred notices of each kind in one frame, and the largest chat markup that a message can hold.
local player = include("../../tests/play/lib/player.lua")
player.enterGame()
wait(1)

local function longestFrame(name, code)
    lua("Core.Stopwatch.longestFrame = 0")
    -- The frames' clock starts after the play script's turn.
    local raising = lua("local before = Core.Stopwatch.Now() " .. code .. " return Core.Stopwatch.Now() - before")
    wait(3)
    log(name .. " = " .. raising + lua("return Core.Stopwatch.longestFrame"))
    lua("Core.NotifyMgr.Instance:RmvAllNotify()")
end

longestFrame("hundred", [[
    for _, kind in ipairs {"System", "System_Second", "Barrage", "BossWarning", "Function", "Exp", "SP"} do
        for i = 1, 100 do Core.NotifyMgr.Instance:AddNotify(Core.NotifyType[kind], {"Notice [item:40057] " .. i}) end
    end]])
longestFrame("huge", [[
    Core.NotifyMgr.Instance:AddNotify(Core.NotifyType.System, {("[item:40057][emoticons:emoticon_wow]"):rep(1900)})]])
