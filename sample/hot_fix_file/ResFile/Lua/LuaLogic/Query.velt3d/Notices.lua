-- Queries for notices and other texts.
local Query = require("LuaLogic/Manager/other_data/Query")
local notices = require("LuaLogic/Data/Notices")

local define, value = Query.define, Query.value

define("getNotification", "int -> int string", function(id)
    local notice = notices[id] or notices[1]
    return notice.kind or 4, notice.text
end)
-- The server sends the id of a text, or the text itself; the client asks for a text of its own.
local own = {["{0}级以上"] = "{0} and above"}
define("GetLanguageText", "string -> string", function(key)
    local id = key:match("^%d%d?%d?%d?%d?%d?$")
    return id and LanguageMnager.Get(tonumber(id)) or own[key] or key
end)
value("GetNeedLineFeed", "bool", function() return false end)

-- Words that nobody wants to read are covered with stars, also in capitals (of A to Z).
local ugly = {"slughead", "mudlicker"}
define("getFilterMask", "string -> string", function(text)
    for _, word in ipairs(ugly) do
        local pattern = word:gsub("%p", "%%%0"):gsub("%a", function(letter)
            return "[" .. letter:upper() .. letter:lower() .. "]"
        end)
        text = text:gsub(pattern, ("*"):rep(utf8.len(word)))
    end
    return text
end)

define("GetCoinNumValue", "long -> string", function(amount) return PlayerMediator.ShortAmount(amount) end)
define("GetExReward", "int int -> bool", function() return true end)
