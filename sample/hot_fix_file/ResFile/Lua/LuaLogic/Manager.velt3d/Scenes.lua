-- What happens in single scenes, beside what all of them have in common.
local maps = require("LuaLogic/Data/Maps")

-- By scene: a table with OnFunc(scene), called when the player has arrived, and Dispose(), called when
-- the way leads on. Most scenes need none.
SceneExtensions = {}

function DoInstanceExt(scene) return SceneExtensions[scene] end

MapMediator = {}

-- Scenes that lie between two others and are only passed through.
function MapMediator.IsMediationMap(scene) return maps[scene] ~= nil and maps[scene].isPassage == true end
-- The whole game comes with the package.
function MapMediator.CheckExistSceneRes(scene) return maps[scene] ~= nil end
