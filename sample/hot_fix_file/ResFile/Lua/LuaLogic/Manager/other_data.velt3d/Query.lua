-- Makes the functions by which the client asks for data. Their arguments come in a packet, and the
-- answer goes into the client's shared packet; both keep the exact kind of each value. A signature
-- tells the kinds:
--
--     define("getUIData", "int -> int string", function(id) return layer, path end)
--
-- "whole" takes an int as well as a long. A first result of nil is no answer.
-- The code that unpacks and packs is generated once for each signature.
local getters = {
    int = "GetInt", uint = "GetUInt", long = "GetLong", float = "GetFloat", bool = "GetBool",
    string = "GetString", sceneObject = "GetGo", object = "GetObject"
}
local setters = {
    int = "SetInt", long = "SetLong", float = "SetFloat", bool = "SetBool", string = "SetString",
    sceneObject = "SetGo", object = "SetObject"
}

local makers = {}

local function makerOf(signature)
    if makers[signature] then return makers[signature] end
    local takes, gives = signature:match("^(.-)%s*%->%s*(.*)$")
    local read, names, write = {}, {}, {}
    for kind in takes:gmatch("%a+") do
        local at = #read
        -- The getter of a kind that was not written gives 0.
        read[at + 1] = kind == "whole" and ("arguments:GetInt(%d) + arguments:GetLong(%d)"):format(at, at)
            or ("arguments:%s(%d)"):format(getters[kind], at) .. (kind == "string" and " or ''" or "")
    end
    for kind in gives:gmatch("%a+") do
        local name = "v" .. #names + 1
        names[#names + 1] = name
        write[#write + 1] = ("answer:%s(%s)"):format(setters[kind], name)
    end
    local text = [[
        local GameDataLoad, find = ...
        return function(arguments)
            ]] .. (#names > 0 and "local " .. table.concat(names, ", ") .. " = " or "") ..
            "find(" .. table.concat(read, ", ") .. [[)
            ]] .. (#names > 0 and "if v1 == nil then return nil end" or "") .. [[

            local answer = GameDataLoad.Data
            ]] .. table.concat(write, "\n") .. [[

            return answer
        end]]
    makers[signature] = assert(load(text, "query " .. signature))
    return makers[signature]
end

-- While `onTimed` is set, it gets the name and the milliseconds of every query.
local Query = {all = {}}

function Query.define(name, signature, find)
    local ask = makerOf(signature)(Core.GameDataLoad, find)
    Query.all[name] = function(arguments)
        local onTimed = Query.onTimed
        if not onTimed then return ask(arguments) end
        local start = os.clock()
        local answer = ask(arguments)
        onTimed(name, (os.clock() - start) * 1000)
        return answer
    end
end

-- One column of a table, by the id of its row. Rows without it give no answer.
function Query.column(name, kind, rows, field)
    Query.define(name, "int -> " .. kind, function(id) return rows[id] and rows[id][field] end)
end

-- A query without arguments.
function Query.value(name, kind, read) Query.define(name, "-> " .. kind, read) end

return Query
