-- The story as it is played and as the server sees it: local quests = include("lib/quests.lua")
local player, walker = include("lib/player.lua"), include("lib/walker.lua")

local quests = {
    tracker = player.hud .. "Quest", switch = player.hud .. "Switches/Auto",
    dialogue = player.window("NPCWindowUI", "SecondUI") .. "Panel/",
    handedIn = 0, offered = 1, done = 2, taken = 3,  -- the states
}

-- Returns the id of the present quest, its state, and how many of its targets are done.
function quests.present()
    local id, state, count = server("quest"):match("quest=(%d+) state=(%d+) count=(%d+)")
    return tonumber(id), tonumber(state), tonumber(count)
end

function quests.isFighting() return walker.ask("return hero ~= nil and hero:IsOnActionAttack(false)") end

-- Waits for the condition, and calls `attend` ten times a second meanwhile.
function quests.await(what, seconds, condition, attend)
    for _ = 1, seconds * 10 do
        if condition() then return end
        attend(what)
        wait(0.1)
    end
    shot("stuck")
    error(("%s: not within %d s; %s; %s"):format(what, seconds, server("quest"), server("where")), 2)
end

-- A step may be over at once, as when the bag holds what a quest asks for.
local order = {[quests.offered] = 1, [quests.taken] = 2, [quests.done] = 3, [quests.handedIn] = 4}
function quests.reach(id, state, seconds, attend)
    quests.await(("quest %d in state %d"):format(id, state), seconds, function()
        local now, its = quests.present()
        return now > id or now == id and order[its] >= order[state]
    end, attend)
end

return quests
