-- Every kind of notice that has a display appears and leaves.
local player = include("lib/player.lua")

local function raise(kind, parameters)
    lua(("Core.NotifyMgr.Instance:AddNotify(Core.NotifyType.%s, {%s})"):format(kind, parameters))
end
local function shown(path)
    local found = find("UIRoot/" .. path)
    return found ~= nil and found.active
end

local displays = {
    System = "NotifyLv2/SystemBg/System/SystemNotificationItem(Clone)",
    System_Second = "NotifyLv2/SystemSecondBg/SystemNotificationItem(Clone)",
    Barrage = "NotifyLv2/BarrageBg/Barrage/NotificationBarrageItem(Clone)",
    BossWarning = "NotifyLv2/BossWarning/Board/NotificationItem(Clone)",
    Function = "NotifyLv2/Function/Board/NoticeFunction(Clone)",
    RollNum = "NotifyLv2/RollNum/RollNum",
    Exp = "NotifyLv1/Exp/NoticeExp(Clone)",
    SP = "NotifyLv1/SP/NoticeSp(Clone)",
}

-- Those raised during a load come after it.
player.openLogin()
player.logIn()
player.create(2)
raise("System", "'The gate of Lanternfall is open. [emoticons:emoticon_star] Free [item:40060] for all!'")
raise("Barrage", "'Good evening, everybody', Core.Color(0.6, 1, 0.7, 1)")
raise("MapName", "'mapname_lanternfall'")
wait(1)
assert(not shown(displays.System) and not player.isInGame())
waitfor(player.isInGame, 15)
wait(2.5)
shot("01-map-name")
for _, path in ipairs {displays.System, displays.Barrage, "MapName/ShowNotifiText(Clone)"} do assert(shown(path), path) end
wait(4.5)
assert(not shown("MapName/ShowNotifiText(Clone)"))

raise("System_Second", "'The marsh grows restless.'")
waitfor(function() return shown(displays.System_Second) end, 1.3)
raise("Function", "'Your bag is full.'")
raise("RollNum", "';', 1000, 2480")
for _, gain in ipairs {120, 45} do raise("Exp", ("'+ ! %d(+20%%)'"):format(gain)) end
raise("SP", "'+ : 3'")
raise("BossWarning", "''")
wait(1.05)
for kind, path in pairs(displays) do assert(shown(path), kind .. " is not shown") end
shot("02-all-at-once")

wait(25)
for kind, path in pairs(displays) do assert(not shown(path), kind .. " has not left") end
for _, bar in ipairs {"SystemBg", "SystemSecondBg", "BarrageBg"} do assert(not shown("NotifyLv2/" .. bar)) end
