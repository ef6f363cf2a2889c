-- The client asks here for whatever the game's tables hold, by the names of this file's functions.
-- The features define them, in LuaLogic/Query.
local Features = require("LuaLogic/Define/Features")
local Query = require("LuaLogic/Manager/other_data/Query")

for _, path in ipairs(Features.Modules("queries", "LuaLogic/Query")) do Features.Try(require, path) end
for name, query in pairs(Query.all) do _ENV[name] = query end
