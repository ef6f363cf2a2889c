-- The HUD and the notices follow what the server says of the player.
local player = include("lib/player.lua")

local function give(what, amount) assert(server(("give %s %d"):format(what, amount)) == "ok") end
local function plain(text) return (text:gsub("<.->", "")) end

local function expectHud(values)
    for path, text in pairs(values) do
        waitfor(function() return plain(find(player.hud .. path).text) == text end, 3)
    end
end
local function shown(path)
    local found = find("UIRoot/" .. path)
    return found ~= nil and found.active
end

player.enterGame()
expectHud {
    ["Player/Level/Text"] = "1", ["Experience/Text"] = "0.0 %", ["Purse/Coins/Text"] = "25",
    ["Purse/Gems/Text"] = "0", ["Player/Power"] = "Power  120",
}
local displays = {"NotifyLv1/Exp/NoticeExp(Clone)", "NotifyLv1/SP/NoticeSp(Clone)", "NotifyLv2/RollNum/RollNum"}
for _, path in ipairs(displays) do assert(not shown(path), "entering the game is no gain: " .. path) end
wait(5)

give("money", 1200)
give("diamonds", 30)
give("exp", 420)  -- two levels, and 120 of 300
give("sp", 3)
give("power", 860)
server("announce The gate of Lanternfall opens at dusk.[func:hidden]")
player.told("Diamonds +30")
local after = {
    ["Player/Level/Text"] = "3", ["Experience/Text"] = "40.0 %", ["Purse/Coins/Text"] = "1225",
    ["Purse/Gems/Text"] = "30", ["Player/Power"] = "Power  1068    Skill points  3",
}
expectHud(after)
for _, path in ipairs(displays) do waitfor(function() return shown(path) end, 1) end
wait(0.5)
shot("01-gains")
wait(3)
shot("02-announcement")
assert(shown("NotifyLv2/SystemBg/System/SystemNotificationItem(Clone)"))

-- The values are there again after a lost connection.
server("cut")
player.told(lua("return LanguageMnager.Get(94076)"), 20)
expectHud(after)
assert(lua("return Core.PlayerInfoMgr.Instance.mMoney") == 1225)

give("money", 2000000000)
give("money", 2000000000)
give("diamonds", -100)
give("power", 2000000000)
give("exp", 2000000000)
expectHud {["Purse/Coins/Text"] = "2147M", ["Purse/Gems/Text"] = "0", ["Player/Level/Text"] = "999"}
wait(1)
shot("03-extremes")
assert(server("give luck 1"):find("^error") and server("give money"):find("^error"))
assert(server("status"):find("faults=0"))
