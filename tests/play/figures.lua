-- The figures of others in motion: every monster's run, attack, hit and death, one that
-- comes back from the pool, the boss's warnings, another player, and the hero in his window.
local player = include("lib/player.lua")
local walker = include("lib/walker.lua")

local function ask(eid, code) return lua(("local actor = Core.GhostMgr.Instance:GetGhost(%d) %s"):format(eid, code)) end
local function order(...) return server(table.concat({...}, " ")) end

-- Waits until the actor plays that state, and takes a screenshot so many seconds into it.
local function plays(eid, state, seconds, name)
    local ok = pcall(waitfor, function()
        return ask(eid, ([[
            local machine = actor and actor.animator
            return machine and (machine:Current():IsNamed(%q) or machine:Next():IsNamed(%q))]]):format(state, state))
    end, 6)
    assert(ok, ("actor %d does not play %s"):format(eid, state))
    wait(seconds or 0)
    if name then shot(name) end
end

player.enterGame()
for _, line in ipairs {"life off", "crowd 0", "remove monsters", "give exp 20000"} do server(line) end
walker.put("meadow")
wait(4)

local function spawn(kind, x) return tonumber(order("spawn", kind, x, -10)) end
local function all(monsters, action) for kind, eid in ipairs(monsters) do action(eid, kind) end end

local monsters = {spawn(1, -21), spawn(2, -9), spawn(3, 5), spawn(4, 21)}
all(monsters, function(eid) plays(eid, "idle") end)
shot("idle")
all(monsters, function(eid, kind) order("move", eid, 12 * kind - 30, 8) end)
plays(monsters[1], "run", 0.5, "run")
all(monsters, function(eid) plays(eid, "idle") end)
all(monsters, function(eid, kind) order("cast", eid, 2000 + kind) end)
plays(monsters[1], "attack1", 0.45, "attack")
wait(2)
all(monsters, function(eid) order("hurt", eid, 10, 1101, "me") end)
plays(monsters[1], "hit01", 0.12, "hit")
wait(1)

local boss = monsters[4]
for skill = 1, 2 do
    order("cast", boss, 2010 + skill)
    plays(boss, "skill" .. skill, 1.1, "warning" .. skill)
    assert(ask(boss, "return actor.m_SkillRangeWarningEffect ~= nil"), "no warning is shown")
    plays(boss, "idle", 2.5)
end

local object = ask(monsters[1], "return actor.gameObject.instanceId")
all(monsters, function(eid) order("hurt", eid, 100000) end)
plays(monsters[1], "die", 1.5, "dead")
wait(2.2)
shot("dissolving")
wait(8)
local reborn = spawn(1, -9)
plays(reborn, "idle", 0.5, "reborn")
assert(ask(reborn, "return actor.gameObject.instanceId") == object, "the pool was not used")

local other = tonumber(server("crowd 1"))
order("move", other, 10, 0)
plays(other, "run", 0.3, "other_runs")
plays(other, "idle")

-- A new outfit is a new body, which goes on with what the old one did.
local function changeOutfit()
    local model = ask(other, "return actor.mModelPrefab.name")
    server(([[send MsgEntityEquipChangeNotify {"eid": %d, "type": %d, "sid": %d, "status": %d}]]):format(other,
        lua("return ItemProp.ItemType_Equip_Cloth"), 300 + ask(other, "return actor:GetStaticID()"),
        model:find("2") and 0 or 1))
    waitfor(function() return ask(other, "return actor.mModelPrefab.name") ~= model end)
    wait(0.5)
end
order("ride", other, "on")
plays(other, "sit")
changeOutfit()
plays(other, "sit", 0, "other_rides")
order("hurt", other, 100000)
plays(other, "fall", 1.5, "other_dead")
changeOutfit()
plays(other, "dieFrame")

player.press(player.hud .. "Menu/Hero")
local container = "Core.SceneObject.Find('Stage/Model'):Get('CharacterExhibition').PlayerContainer"
local function heroPlays(state)
    return function()
        return lua(("return %s:Get('OutLookChange').curBody:Get('StateMachine'):Current():IsNamed(%q)"):format(container, state))
    end
end
waitfor(heroPlays("appear"))
waitfor(heroPlays("idle2"))
shot("window")
local figure = find(player.hero .. "PortraitPanel/Page/Figure") or find("Page/Figure")
local function yaw() return lua(("return %s.transform.euler.y"):format(container)) end
drag(figure.x - 30, figure.y, figure.x + 30, figure.y)
assert(yaw() < 150, "a drag does not turn the figure")
shot("window_turned")
waitfor(function() return heroPlays("idleShow")() or heroPlays("idleShow2")() end, 11)
walker.checkServer()
