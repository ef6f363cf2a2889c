-- Effects in the running game, played from the hot-update module: the arrival, a string with all kinds of
-- tokens, what can go wrong, and a thousand plays that leave nothing behind.
local player = include("lib/player.lua")
server("life off")
player.enterGame()

lua([[
    hero = Core.SceneObject.Find("Hero")
    effects = Core.EffectMgr.Instance
    local method = Core.ILMethodHelper.GetILStaticMethod("Hotfix.Effects", "Play", 2)
    function play(spec, owner) method:Run(spec, owner) end

    -- The instances of that name that are not waiting in the pool.
    function playing(name)
        local found = {}
        for _, record in ipairs(effects:GetEffectPool():GetEffectList(name)) do
            if not record.isFree then found[#found + 1] = record.eff end
        end
        return found
    end
]])
local function play(spec, owner) lua(("play('%s', %s)"):format(spec, owner or "hero")) end
local function count(name) return lua(("return #playing('%s')"):format(name)) end
local function pooled() return lua("return effects:GetEffectPool():GetEffectCount()") end
local function distance(name, to)
    return lua(("return Core.Vector3.Distance(playing('%s')[1].transform.position, %s)"):format(name, to))
end

-- ---- the hero arrives ----
waitfor(function() return count("Object/ef_outgoing") == 1 end, 2)
wait(0.4)
shot("1-arrival")
waitfor(function() return count("Object/ef_outgoing") == 0 end, 3)

-- ---- delays, offsets, bones and variants ----
play("Player/Slash#true,Player/Hit#300#Bounding_hitpos#RandName2,UI/ef_Ui_zjm_01_lvup#1200#RandOff2#RandDir#Shake_lvupshake")
local function hits() return count("Player/Hit~0") + count("Player/Hit~1") end
wait(0.28)
assert(count("Player/Slash") == 1 and hits() == 0, "the hit waits")
shot("2-slash")
waitfor(function() return hits() == 1 end, 0.2)
local hit = count("Player/Hit~0") == 1 and "Player/Hit~0" or "Player/Hit~1"
wait(0.05)
assert(distance(hit, "Core.SyntaxParser.FindBone_old(hero.transform, 'hitpos', false, true).position") < 0.02, "it is on the bone")
shot("3-hit")
waitfor(function() return count("UI/ef_Ui_zjm_01_lvup") == 1 end, 1.2)
wait(0.05)
assert(lua("return Core.Global.Instance.Camera_Game.transform.localPosition.y") < -0.05, "the camera shakes")
local aside = distance("UI/ef_Ui_zjm_01_lvup", "hero.transform.position")
assert(aside > 0 and aside < 0.71, "it stands a little aside")
lua([[effects:PlayEffect("UI/ef_Ui_zjm_01_lvup_ui", Core.SceneObject.Find("UIRoot/NotifyLv2"),
                         Core.Vector3(-10, 170, 0), Core.Quaternion.Euler(Core.Vector3(0, 0, 0)), Core.Vector3(1, 1, 1))]])
wait(0.45)
shot("4-level-up-window")
wait(0.35)
shot("5-level-up")
wait(2.2)

-- ---- a script ends what it has played, and nothing else ----
local function keep(spec, seconds)
    lua(([[effects:PlayEffect("%s", hero, false, %f, function(effect) one = effect end, 0,
                              function(list) all = list end)]]):format(spec, seconds))
end
for _, isEarly in ipairs {false, true} do
    keep("Scene/Fireflies#300#true,Scene/Fire#true", 60)
    if not isEarly then wait(0.4) end
    assert(count("Scene/Fire") == 1 and lua("return #all") == (isEarly and 1 or 2))
    lua("effects:DestroyEffect(all)")
    wait(0.4)
    assert(count("Scene/Fire") == 0 and count("Scene/Fireflies") == 0 and lua("return #all") == 0)
end
keep("Scene/Fire#true", 0.2)
wait(0.4)
lua("effects:PlayEffect('Scene/Fire#true', hero, false, 60)")
lua("effects:DestroyEffect(one) effects:DestroyEffect(all)")
wait(0.1)
assert(count("Scene/Fire") == 1, "the pool has lent it to another by then")
lua("effects:Cleanup(hero)")

-- ---- each script on an effect ends it in each play ----
lua([[effects:PlayEffect("Scene/Fire#true", hero, false, 60, function(effect)
    local add = Core.LuaComponent.AddLuaComponent
    scripts = {add(effect, "LuaLogic/Data/Sounds"), add(effect, "LuaLogic/Data/Sounds")}
end)]])
for _, script in ipairs {1, 2, 1} do
    assert(count("Scene/Fire") == 1)
    lua(("effects:DestroyEffect(scripts[%d].gameObject)"):format(script))
    wait(0.1)
    assert(count("Scene/Fire") == 0)
    lua("effects:PlayEffect('Scene/Fire#true', hero, false, 60)")
end
lua("effects:Cleanup(hero)")

-- ---- a beam to somebody who then dies ----
local boar = tonumber(server("spawn 1 16 0"))
wait(1)
lua("other = Core.GhostMgr.Instance:GetGhostByID(" .. boar .. ").gameObject")
lua([[
    effects:PlayEffect("Player/shandianlian#true#Ind", hero, false, 0,
                       function(beam) effects:SetLightningChain(beam, other) end)
]])
play("Scene/Fire#true,Player/Slash#2000", "other")
wait(0.4)
shot("6-lightning")
assert(count("Scene/Fire") == 1)
lua("Core.SceneObject.Destroy(other)")
wait(0.1)
assert(count("Scene/Fire") == 0 and count("Player/shandianlian") == 1, "its effect ends with it")
wait(1.7)
assert(count("Player/Slash") == 0, "its delayed effect does not come")

-- ---- mistakes cost one line each at most, and the rest goes on ----
expecterror("RandOffFar")
play("Player/Slash#RandOffFar")
expecterror("Effect/Player/Nothing")
play("Player/Nothing,,Player/Slash#Bounding_tail")
wait(0.1)
assert(count("Player/Slash") == 1 and distance("Player/Slash", "hero.transform.position") == 0)

lua("Core.EffectMgr.ShowBlackScreen()")
wait(0.6)
shot("7-black-screen")
wait(1)

-- ---- a thousand plays level off, and are gone two minutes later ----
local packets, sizes = lua("return Core.DataPacketPool.Count()"), {}
for i = 1, 1000 do
    play("Player/Hit~0#RandOff12")
    wait()
    sizes[i] = pooled()
end
shot("8-many")
log(("the pool holds %d instances after 200 plays, %d after 1000"):format(sizes[200], sizes[1000]))
assert(sizes[1000] <= sizes[200] + 1 and sizes[1000] < 60, "the pool levels off")
wait(120)
assert(pooled() == 0, "the pool is empty")
assert(lua("return Core.DataPacketPool.Count()") == packets, "no packet is left")

-- ---- the hero's effects end with the session; the login has its own ----
play("Scene/Fireflies#true")
waitfor(function() return count("Scene/Fireflies") == 1 end, 1)
lua("Core.GameMain.Instance:BackToLogin()")
local login = player.window("Login") .. "Frame/"
player.press(login .. "Secret")
assert(count("Scene/Fireflies") == 0, "nothing plays on")
player.write("secret")
key("Return")
player.press(player.window("AnnouncementPanel") .. "text/close")

local function windowEffects() return lua("return Core.UIRootManager.Instance.UIEffectMgr.transform.childCount") end
waitfor(function() return windowEffects() == 1 end, 3)
wait(1)
shot("9-fire-fireflies-and-sparkle")
player.press(player.window("Prepare") .. "Enter")
waitfor(function() return count("Player/WeaponTrail") == 1 end, 5)
wait(0.25)
shot("10-weapon-trail")
assert(windowEffects() == 0, "the sparkle has gone with its window")
player.press(player.window("CharacterSelect") .. "Enter")
waitfor(function() return count("Object/ef_outgoing") == 1 end, 15)
