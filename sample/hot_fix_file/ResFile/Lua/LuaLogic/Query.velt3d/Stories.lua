-- Queries for stories and cutscenes.
local Query = require("LuaLogic/Manager/other_data/Query")
local stories = require("LuaLogic/Data/Stories")

local ON_ENTERING = 1

Query.value("GetStoryTriggerDataCount", "int", function() return #stories end)

-- The number of cells depends on the story.
function Query.all.GetStoryTriggerData(arguments)
    local id = arguments:GetInt(0)
    local story = stories[id]
    if not (story and story.root) then return nil end
    local answer = Core.GameDataLoad.Data:SetInt(id):SetString(story.flight)
    for _, number in ipairs(story.root) do answer:SetFloat(number) end
    local loads = story.loads or {}
    answer:SetInt(#loads)
    for _, cell in ipairs(loads) do answer:SetInt(cell[1]):SetInt(cell[2]) end
    return answer:SetInt(ON_ENTERING):SetInt(story.scene):SetInt(0):SetBool(true):SetString("")
end

-- With the last two texts set, a cutscene hides the windows.
Query.define("getDuplicateSafeAreaToMapCameraData", "int int -> int int int int string string string", function(scene)
    local _, story = Stories.In(scene)
    if story and story.boss then return 0, 0, 0, 0, story.flight, "1", "1" end
end)
