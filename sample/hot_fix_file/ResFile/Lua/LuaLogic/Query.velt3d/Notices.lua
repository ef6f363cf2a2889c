-- Queries for notices and other texts.
local Query = require("LuaLogic/Manager/other_data/Query")
local notices = require("LuaLogic/Data/Notices")

local define, value = Query.define, Query.value

define("getNotification", "int -> int string", function(id)
    local notice = notices[id]
    if notice then return notice.kind, notice.text end
end)
define("GetLanguageText", "string -> string", function(key)
    return LanguageMnager.Get(tonumber(key) or 0)
end)
value("GetNeedLineFeed", "bool", function() return false end)

-- Words that nobody wants to read are covered with stars.
local ugly = {"slughead", "mudlicker"}
define("getFilterMask", "string -> string", function(text)
    for _, word in ipairs(ugly) do
        text = text:gsub(word, ("*"):rep(#word))
    end
    return text
end)

-- Amounts on buttons stay short.
define("GetCoinNumValue", "long -> string", function(amount)
    if amount < 100000 then return tostring(amount) end
    if amount < 10000000 then return amount // 1000 .. "k" end
    return amount // 1000000 .. "M"
end)
define("GetExReward", "int int -> bool", function() return true end)
