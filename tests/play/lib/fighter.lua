-- Fights as a player sees and hears them: local fighter = include("lib/fighter.lua")
local player, walker = include("lib/player.lua"), include("lib/walker.lua")

local fighter = {bar = player.hud .. "Skills/", death = player.window("DeadPopPanel", "PopWindowUI") .. "Panel/"}

-- Returns the id of a new monster so many cells from the hero, once its model is there.
function fighter.spawn(monster, dx, dy, health)
    local eid = tonumber(server(("spawn %d %d %d 1 %d"):format(monster, dx, dy, health or 5000)):match("%d+"))
    waitfor(function() return lua(("local it = Core.GhostMgr.Instance:GetGhost(%d) return it and it.IsLoaded"):format(eid)) end)
    wait(0.5)
    return eid
end

-- The hero drinks by himself, which a test of his health or spirit may not want.
function fighter.sellPotions()
    lua("for _, thing in ipairs(ItemMediator.List()) do if Potions.Of(require('LuaLogic/Data/Items')[thing.item]) then ItemMediator.Sell(thing) end end")
    waitfor(function() return not lua("return Potions.Find(Potions.oil) or Potions.Find(Potions.tea)") end)
end

-- Takes the monsters away, and waits until the last swing and its numbers are gone.
function fighter.clear()
    server("remove monsters")
    wait(2.5)
    server("journal")
end

function fighter.tapOn(eid) tap(walker.pixel(walker.onServer(eid), 0.6)) end

-- The texts of the damage numbers on the screen, each as "ROW:DIGITS" with its row of the font.
function fighter.numbers()
    return lua([[
        local root, list = Core.SceneObject.Find("HPFlyNumRoot").transform, {}
        for i = 0, root.childCount - 1 do
            local font = root:Child(i):Child(0)
            if font.gameObject:Get("CanvasGroup").alpha > 0.01 then
                local row, digits = 0, ""
                for _, glyph in utf8.codes(font:Child(0).gameObject:Get("Label").text) do
                    row = (glyph - 0xE000) // 16
                    if glyph % 16 >= 2 then digits = digits .. glyph % 16 - 2 end
                end
                list[#list + 1] = row .. ":" .. digits
            end
        end
        return list]])
end

-- One frame of the hero's fight with that monster. `realHp` is the server's word, `shownHp` what the
-- player has seen of it; `clipSeconds` is how far the hero's clip has come.
function fighter.look(eid, skill)
    local frame = walker.ask([[
        local monster, vitals = Core.GhostMgr.Instance:GetGhost(%d), Core.BasicInfoFacade
        local sound = require("LuaLogic/Data/Sounds")[require("LuaLogic/Data/Skills")[%d].hitSound]
        local flash = monster.gameObject:Get("BodyEffect")
        local machine = hero.mModelPrefab:Get("StateMachine")
        local state = machine:IsInTransition() and machine:Next() or machine:Current()
        local shots = Core.GhostMgr.Instance:GetGhostsByType(Core.GhostType.GHOST_TYPE_FLYINGOBJ) or {}
        Core.SoundManager.Instance:OnCDBreath()
        return {
            realHp = vitals.GetRealHp(monster), shownHp = vitals.GetCacheHp(monster),
            isFlashing = flash ~= nil and flash.flashState ~= 0, shots = #shots,
            isSounding = not Core.SoundManager.Instance:CanCDRelease(sound.clip),
            clipSeconds = state.normalizedTime * state.length, step = Core.CombatFacade.GetAttackLinkNumber(hero.m_combatSystem),
        }]], eid, skill)
    frame.numbers = #fighter.numbers()
    return frame
end

-- Watches frame by frame until a hit on the monster is shown, which must come with its number, flash
-- and sound, and none of them earlier. Returns that frame, the one before it, and the seconds at
-- which the hit was shown and at which its damage arrived.
function fighter.watchHit(eid, skill, onFrame)
    local first = fighter.look(eid, skill)
    local before, arrived = first, nil
    for count = 1, 600 do
        wait()
        local frame = fighter.look(eid, skill)
        if onFrame then onFrame(frame) end
        if frame.realHp < first.realHp then arrived = arrived or count / 60 end
        local isShown = frame.shownHp < first.shownHp
        assert((frame.numbers > before.numbers) == isShown, "the number and the hit come in different frames")
        assert(frame.isFlashing == isShown, "the flash and the hit come in different frames")
        assert(frame.isSounding == isShown, "the sound and the hit come in different frames")
        if isShown then return frame, before, count / 60, arrived or 0 end
        before = frame
    end
    error("no hit was shown", 2)
end

-- The skill requests since server("journal"), in their order.
function fighter.casts()
    local casts = walker.sent("MsgPlayerUseSkillonEntityRequest")
    for _, cast in ipairs(walker.sent("MsgPlayerUseSkillonPosRequest")) do casts[#casts + 1] = cast end
    table.sort(casts, function(a, b) return a.time < b.time end)
    return casts
end

-- Returns how often the skill was requested.
function fighter.timesCast(skill)
    local count = 0
    for _, cast in ipairs(fighter.casts()) do count = count + (cast.skillid == skill and 1 or 0) end
    return count
end

-- How many instances of the effect play now.
function fighter.playing(effect)
    return lua(([[
        local count = 0
        for _, status in ipairs(Core.EffectMgr.Instance:GetEffectPool():GetEffectList(%q)) do
            if not status.isFree then count = count + 1 end
        end
        return count]]):format(effect))
end

-- Screenshots called name_1, name_2, ..., so many seconds apart. Without a name it only waits.
function fighter.strip(name, count, seconds)
    for i = 1, count do
        if name then shot(("%s_%d"):format(name, i)) end
        wait(seconds)
    end
end

return fighter
