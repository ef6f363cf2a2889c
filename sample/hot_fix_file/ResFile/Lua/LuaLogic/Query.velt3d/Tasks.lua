-- Queries for quests.
local Query = require("LuaLogic/Manager/other_data/Query")

local define = Query.define

define("HandleTask", "int bool -> ", function() end)
define("GetTaskQuestData", "int -> int int int int int", function(id)
    local quest = TaskMediator.GetAllTaskListData()[id]
    if quest then return quest.line, quest.state, quest.data_1, quest.data_2, quest.data_3 end
end)
define("GetTaskAcceptAndSubmitType", "int -> int int", function(id)
    if TaskMediator.GetAllTaskListData()[id] then return 0, 0 end
end)
