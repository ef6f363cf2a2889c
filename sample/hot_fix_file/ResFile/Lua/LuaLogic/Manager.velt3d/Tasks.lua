-- The player's quests. A line is a row of quests that follow one another; the first is the story.
local story = 1

local quests = {}   -- those that the player has, by their ids: {line, state, data_1, data_2, data_3, star_num}
local doing = 0     -- the line that the player follows now
local hasNext = false

TaskMediator = {}

-- A quest as the server tells it; nil takes it away.
function TaskMediator.Set(id, quest) quests[id] = quest end

function TaskMediator.GetAllTaskListData() return quests end
function TaskMediator.GetTaskState(id) return quests[id] and quests[id].state or 0 end
function TaskMediator.GetTaskLine(id) return quests[id] and quests[id].line or 0 end
function TaskMediator.GetTaskType(id) return TaskMediator.GetTaskLine(id) end
function TaskMediator.GetSJTaskName(id) return quests[id] and quests[id].name or "" end
function TaskMediator.GetQuestIdByLine(line)
    for id, quest in pairs(quests) do
        if quest.line == line then return id end
    end
    return 0
end

local kinds = {[story] = "Story"}
function TaskMediator.GetQuestType(line) return kinds[line] or "Errand" end
function TaskMediator.GetBranchLine(line) return line ~= story end
function TaskMediator.GetEventAbbr(line) return line end

-- Quests that come in rounds.
local rounds = {}  -- by activity: {done, of}
function TaskMediator.GetMaxRang(activity) return rounds[activity] and rounds[activity].of or 0 end
function TaskMediator.GetCurRingNum(activity) return rounds[activity] and rounds[activity].done or 0 end

function TaskMediator.GetDoingQuestLine() return doing end
function TaskMediator.SetDoingQuestLine(line) doing = line end
function TaskMediator.SetHasNeedDoTask(has) hasNext = has end
function TaskMediator.IsOnActionTask(id, force)
    return doing ~= 0 and TaskMediator.GetTaskLine(id) == doing and (force or hasNext)
end

function TaskMediator.OnGetNpcTaskState(person)
    for _, quest in pairs(quests) do
        if quest.data_1 == person then return quest.state end
    end
    return -1
end
function TaskMediator.OpenNpcPanel(person) OpenWindow("NPCWindowUI", person) end

-- Nobody travels for a quest yet but on foot.
function TaskMediator.CheckTransferComp() return false end
function TaskMediator.CheckCanFlyType() return -1 end
function TaskMediator.SceneInstanceEnter(...) OpenWindow("DuplicateWindowUI", ...) end

-- Tasks of the day, by their ids.
DailyDataManager = {tasks = {}}
function DailyDataManager.GetDailyTaskDataById(id) return DailyDataManager.tasks[id] end
