-- Queries for quests.
local Query = require("LuaLogic/Manager/other_data/Query")
local people, rows = require("LuaLogic/Data/Actors").people, require("LuaLogic/Data/Quests")

local define = Query.define

-- The player has landed after a flight. He may have ordered something else since.
define("HandleTask", "int bool -> ", function(id, force)
    if TaskMediator.IsOnActionTask(id, true) then Core.HandleQuestMgr.Instance:HandleQuest(id, force) end
end)
define("GetQuestStep", "int -> string int", function(id) return TaskMediator.NextStep(id) end)

-- The client reads the receiver (4), type and target (9, 10), level (11), batch (17) and flight (19).
define("GetTaskQuestData", "int -> " .. ("int "):rep(20), function(id)
    local row = rows[id]
    if not row then return nil end
    local step, target = TaskMediator.NextStep(id)
    local type = TaskMediator.types[step] or 0
    local mayFly = TaskMediator.CheckCanFlyType(type) >= 0
    return id, TaskMediator.GetTaskLine(id), 0, row.giver or 0, row.receiver or 0, 0, 0, 0, 0,
        type, target or 0, row.level or 1, 0, 0, 0, 0, 0, 0, 0, mayFly and 1 or 0
end)
-- 1: without a person.
define("GetTaskAcceptAndSubmitType", "int -> int int", function(id)
    if rows[id] then return rows[id].giver and 0 or 1, rows[id].receiver and 0 or 1 end
end)
define("CheckGhostCanCollect", "int -> bool", function(id) return people[id] ~= nil and people[id].gatherSeconds ~= nil end)
