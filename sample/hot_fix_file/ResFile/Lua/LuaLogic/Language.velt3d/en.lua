-- The game's texts in English, by their ids: a file for each feature, in LuaLogic/Language/en.
-- {0}, {1} ... are filled in by whoever shows them.
return require("LuaLogic/Define/Features").Merge("texts", "LuaLogic/Language/en")
