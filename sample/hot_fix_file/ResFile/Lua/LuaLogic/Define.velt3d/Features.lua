-- The features of the game, in the order in which they start. A feature is a line here, and a file
-- with its name for each kind that the line lists:
--
--     logic    LuaLogic/Manager/NAME.lua       runs at the start: state, mediators, message handlers
--     queries  LuaLogic/Query/NAME.lua         answers the client's data queries
--     texts    LuaLogic/Language/en/NAME.lua   returns texts by id
--     windows  LuaLogic/Data/Windows/NAME.lua  returns rows of the window table by id
local features = {
    {"Client", "queries texts"},
    {"Login", "texts windows"},
    {"Reconnect", "logic"},
    {"SwitchedOn", "logic"},
    {"Crossing", "logic"},
    {"Notices", "queries"},
    {"Player", "logic"},
    {"Actors", "queries texts"},
    {"Items", "logic queries texts windows"},
    {"Potions", "logic"},
    {"Skills", "logic queries"},
    {"Fights", "logic queries texts"},
    {"Tasks", "logic queries texts"},
    {"Dialogue", "logic"},
    {"Places", "queries"},
    {"AutoBattle", "logic queries texts"},
    {"Team", "logic"},
    {"Shops", "logic"},
    {"Settings", "logic texts windows"},
    {"Performance", "logic"},
    {"Targets", "logic"},
    {"Others", "logic queries texts"},
    {"Windows", "logic queries texts"},
    {"News", "logic"},
    {"Hud", "texts windows"},
    {"Character", "texts windows"},
    {"Chat", "logic texts"},
    {"Voice", "logic texts"},
    {"Downloads", "logic texts windows"},
    {"NewPackage", "logic texts windows"},
    {"Ranks", "logic texts windows"},
    {"Scenes", "logic queries texts"},
    {"Stories", "logic queries texts windows"},
    {"Panels", "texts windows"},
    {"Dungeons", "logic"},
    {"Companion", "logic"},
    {"Effects", "queries"},
    {"Sounds", "queries"},
    {"World", "logic"},
    {"GameMaster", "logic texts windows"},
}

local Features = {}

-- Returns the paths of the features' modules of one kind, which lie in the folder.
function Features.Modules(kind, folder)
    local paths = {}
    for _, feature in ipairs(features) do
        if feature[2]:find(kind, 1, true) then paths[#paths + 1] = folder .. "/" .. feature[1] end
    end
    return paths
end

-- Calls a function. An error is logged, so that a mistake in one feature costs that feature alone.
function Features.Try(call, ...)
    local worked, problem = pcall(call, ...)
    if not worked then Core.Debuger.LogError(problem) end
end

local function addRows(rows, path)
    local added = require(path)
    if type(added) ~= "table" then error(path .. " returns no table") end
    for id, row in pairs(added) do
        if rows[id] == nil then
            rows[id] = row
        else
            Core.Debuger.LogError(("%s: the id %s is taken"):format(path, id))
        end
    end
end

-- Returns one table with the rows of all those modules. They are not cached, so a reload of the
-- caller reads them again.
function Features.Merge(kind, folder)
    local rows = {}
    for _, path in ipairs(Features.Modules(kind, folder)) do
        Features.Try(addRows, rows, path)
        package.loaded[path] = nil
    end
    return rows
end

return Features
