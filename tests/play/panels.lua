-- The feature panels: splitting a stack, the trials, the companion and the buffs.
local player = include("lib/player.lua")
local walker = include("lib/walker.lua")
local fitsAllScreens = include("lib/screens.lua")

local function pop(name) return player.window(name, "PopWindowUI") end
local split, keypad = pop("BagItemSplitPopPanel") .. "Frame/", pop("KeyBoardPopPanel") .. "Pad/"
local activity, tip = pop("DailyActivityInfoPanel") .. "Frame/", pop("TipsPopPanel") .. "Frame/"
local gift, level = pop("GetItemPopPanel") .. "Frame/", pop("PetLvlUpdPopPanel") .. "Frame/"
local trials = player.window("DuplicateWindowUI", "SecondUI") .. "Frame/"
local companion = player.window("PetSysWindowUI", "SecondUI") .. "Frame/"

local function fits(name, path)
    waitfor(player.seen(path))
    wait(0.6)
    shot(name)
    fitsAllScreens(name, true)
    player.checkSizes(name)
end

-- A text of the game, in the language that is played.
local function word(code) return lua("return " .. code) end

local function expect(path, text)
    assert(find(path).text == text, ("%s shows %q, not %q"):format(path, find(path).text, text))
end

server("life off")
player.enterGame()

-- ---- a stack of ten ----

server("item 501 10")
player.press("Menu/Bag")
local place = tonumber(server("bag"):match("(%d+):501:10;"))
player.press("Content/" .. place - 1)
fits("bag", "Details/Split")
tap("Details/Split")
player.press(split .. "Less")
expect(split .. "Count/Text", "1")
player.press(split .. "Count")
for _, step in ipairs {{"Key5", "5"}, {"Key3", "9"}, {"KeyClear", "1"}, {"Key3", "3"}} do
    player.press(keypad .. step[1])
    expect(split .. "Count/Text", step[2])
end
fits("split", split .. "More")
tap(split .. "More")
player.press(split .. "Split")
waitfor(function() return server("bag"):find(":501:6;.*:501:4;") end, 1)
assert(not player.isShown("BagItemSplitPopPanel") and not player.isShown("KeyBoardPopPanel"))
player.press("BagSysWindowUI(Clone)/Frame/Close")

-- ---- the companion ----

wait(0.5)
assert(not player.seen("Panels/Companion")())
server("pet 1")
fits("gift", gift .. "Ok")
tap(gift .. "Ok")
fits("companion", companion .. "Care/Feed")
local picture = find(companion .. "Portrait/Picture")
drag(picture.x - 80, picture.y, picture.x + 80, picture.y)
wait(1)
shot("companion-turned")

tap(companion .. "Care/Feed")
fits("level", level .. "Close")
expect(level .. "Strength", "110 %")
tap(level .. "Close")
wait(0.5)
shot("cool-down")
expect(companion .. "Money/Text", "5")
server("journal")
local feed = find(companion .. "Care/Feed")
tap(feed.x, feed.y)
wait(4)
assert(#walker.sent("MsgFuncDataOperatorRequest") == 0, "a meal during the cool-down")
tap(companion .. "Care/Feed")
player.told(word("require('LuaLogic/Data/Notices')[32].text"))
wait(3)  -- for it to go

server("buff me 3 60")
player.press(companion .. "Tabs/Tab2")
fits("blessings", companion .. "Close")
expect(companion .. "Blessings/Row/Name", word("require('LuaLogic/Data/Buffs')[3].name"))
tap(companion .. "Close")
server("buff me 3 0")
wait(0.5)

local function isFlashing() return lua([[return Core.SceneObject.Find("Panels/Buff"):Get("Image").enabled]]) end
server("buff me 3 5")
waitfor(isFlashing, 1)
shot("buff")
wait(1.1)
assert(not isFlashing())

-- ---- a close-up ----

walker.put({x = 440, y = 482})
tap(walker.pixel({x = 436, y = 474}, 1))
fits("close-up", "NPCWindowUI(Clone)/Panel/Answer")
drag(160, 160, 160, 40, 0.5)  -- the stick, beside the dialogue
assert(not player.isShown("NPCWindowUI"))
assert(lua("return Core.Global.Instance.Camera_Game.activeSelf and not Core.SceneObject.Find('OtherCamera(Clone)')"))

-- ---- the trials ----

player.press("Panels/Trials")
fits("dungeons", trials .. "Dungeons/List/View/Content/Row")
server("give money 25000")
wait(0.2)
expect(trials .. "Money/Text", "20k")
tap(trials .. "Tabs/Tab2")
fits("hunts", trials .. "Hunts/List/View/Content/Row4")
tap(trials .. "Hunts/List/View/Content/Row4")
fits("activity", activity .. "Rewards/504")
tap(activity .. "Rewards/504")
fits("tip", tip .. "Close")
expect(tip .. "Title/Text", word("require('LuaLogic/Data/Items')[504].name"))
tap(tip .. "Close")
player.press(activity .. "Close")

player.press(trials .. "Tabs/Tab1")
player.press(trials .. "Dungeons/List/View/Content/Row")
player.told(word("LanguageMnager.Format(84073, 7)"))
tap(trials .. "Close")
server("give exp 3000")
player.press("Panels/Trials")
player.press(trials .. "Dungeons/List/View/Content/Row")
player.press(player.question .. "Ok")
walker.waitForScene(1003)
server("crowd 2")
wait(3)
fits("dungeon", "InDuplicateUI(Clone)/Leave")
tap("InDuplicateUI(Clone)/Leave")
player.press(player.question .. "Ok")
walker.waitForScene(1001)
assert(not player.isShown("InDuplicateUI"))

-- A companion that grows stronger is told in a window that goes by itself.
server("attr me attr_pet_level 9")
waitfor(player.seen(level .. "Close"))
waitfor(function() return not find(level .. "Close") end, 7)
walker.checkServer()

-- ---- a full bag ----

server("fillbag")
player.press("Menu/Bag")
player.press("Content/" .. place - 1)
player.press("Details/Split")
player.press(split .. "Split")
player.told(word("require('LuaLogic/Data/Notices')[204].text"))
player.press("BagSysWindowUI(Clone)/Frame/Close")

-- A reward is put on, and what was worn has no place.
server("quest 3 2")
walker.put({x = 406, y = 348})
lua("SendMessage(Core.Msg.MC_Quest, 12, 'int16', 1, 'int16', 0)")  -- handed in
player.told(word("LanguageMnager.Format(95010, require('LuaLogic/Data/Items')[201].name, 10)"))
