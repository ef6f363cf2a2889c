-- Starts a scene's cutscene and the tutorial, once the player has arrived and its story is over.
local stories = require("LuaLogic/Data/Stories")

local EVENT_BOSS_SKIP_APPEAR_EVENT = 7002
local EVENT_SCENE_LOAD_COMPELTE_AND_STORY_FINISHED = 20018

Stories = {}

-- Returns the id and the row of the scene's flight, if it has one.
function Stories.In(scene)
    for id, story in ipairs(stories) do
        if story.scene == scene then return id, story end
    end
end

local function hasBoss()
    local found = false
    Core.GhostMgr.Instance:ForeachGhostWithType(Core.GhostType.GHOST_TYPE_MG, function() found = true end)
    return found
end

Core.EventConnLua.Instance:RegistEvent(EVENT_BOSS_SKIP_APPEAR_EVENT, "Stories", function() Dungeons.CountDown() end)

Core.EventConnLua.Instance:RegistEvent(EVENT_SCENE_LOAD_COMPELTE_AND_STORY_FINISHED, "Stories", function(packet)
    local scene = packet:GetInt(0)
    local id, story = Stories.In(scene)
    if story and story.boss and not Core.StoryManager.check(id) and hasBoss() then
        Core.StoryManager.save(id)
        return Core.VeltExtend.PlayFbxCameraAnimation(scene)
    end
    Dungeons.CountDown()
    local guide = Core.GuideLuaLoader._instance
    if not guide then
        guide = Core.Global.Instance.gameObject:Add("GuideLuaLoader")
        guide:Initilize("LuaLogic/Guide/Steps.lua")
    end
    guide:getDataForLua("Begin", {})
end)
