-- Returns the function that calls one member: with good arguments, then with each bad value in the
-- place of each of them, then with bad numbers in all places at once.
local classList, hints = ...
local recipes = hints.objects
local pack, unpack = table.pack, table.unpack

local classes, derived = {}, {}
for _, class in ipairs(classList) do
    classes[class.name] = class
    if class.base then
        derived[class.base] = derived[class.base] or {}
        table.insert(derived[class.base], class.name)
    end
end

---- objects and good values ----

local created = {}  -- scene objects, to be destroyed after the member's calls

local function widget(parent)
    local object = parent:Ex_CreateGameObject("Widget", {"RectTransform"})
    object.transform:SetParent(parent.transform, false)
    return object
end

local function add(name)
    local object = widget(Core.SceneObject.Find("UIRoot"))
    created[#created + 1] = object
    widget(object)
    widget(object)
    return object:Add(name)
end

local function destroyCreated()
    while #created > 0 do pcall(Core.SceneObject.DestroyNow, table.remove(created)) end
end

local plain = {boolean = true, integer = 1, number = 1, string = "a b", any = 1}
local make

local function good(type)
    type = type:gsub("%?$", "")
    local element = type:match("^{(.*)}$")
    if element then return {(good(element)), (good(element))} end
    if type == "table" then return {} end
    if type == "function" then return function() end end
    if plain[type] then return plain[type] end
    return classes[type] and classes[type].enumerators[1] or (make(type))
end

local function goodArguments(member)
    local arguments = {n = #member.parameters}
    for i, type in ipairs(member.parameters) do arguments[i] = good(type) end
    for i, value in pairs(hints.arguments[member.class .. "." .. member.name] or {}) do
        arguments[i] = value
    end
    return arguments
end

local function invoke(member, target, arguments)
    if member.kind == "new" then return target(unpack(arguments, 1, arguments.n)) end
    if member.kind == "static" then return target[member.name](unpack(arguments, 1, arguments.n)) end
    if member.kind == "method" then
        return target[member.name](target, unpack(arguments, 1, arguments.n))
    end
    if arguments.n == 0 then return target[member.name] end
    target[member.name] = arguments[1]
end

local function find(name)
    if recipes[name] then return recipes[name](make, add) end
    local class = classes[name]
    if not class then return nil end
    if Core[name].Instance then return Core[name].Instance end
    if class.isComponent then return add(name) end
    for _, member in ipairs(class.members) do
        if member.kind == "new" or member.kind == "static" and member.result == name then
            local worked, object = pcall(invoke, member, Core[name], goodArguments(member))
            if worked and object then return object end
        end
    end
    for _, child in ipairs(derived[name] or {}) do
        local object = make(child)
        if object then return object end
    end
end

local making = {}  -- against classes that are made from their own kind

-- Returns an object of the class, or nil and the reason.
function make(name)
    if making[name] then return nil end
    making[name] = true
    local worked, object = pcall(find, name)
    making[name] = nil
    if worked then return object end
    return nil, object
end

---- bad values ----

local huge = math.huge
local numbers = {
    {"0", 0}, {"-1", -1}, {"99", 99}, {"2^31 - 1", 0x7FFFFFFF}, {"-2^31", -0x80000000},
    {"math.maxinteger", math.maxinteger}, {"math.huge", huge}, {"-math.huge", -huge},
}

local function destroyed()
    local object = make("SceneObject")
    Core.SceneObject.DestroyNow(object)
    return object
end

-- Each is a name and the value, or a function that makes it.
local others = {
    {"nil"}, {"NaN", 0 / 0}, {"false", false}, {'""', ""}, {'"\\xFF\\0{9}<"', "\xFF\0{9}<"},
    {"{}", function() return {} end},
    {"{NaN, -1, {}}", function() return {0 / 0, -1, {}} end},
    {"{2^31 - 1, -1, 0}", function() return {0x7FFFFFFF, -1, 0} end},
    {"a function that fails", function() return function() error("as asked") end end},
    {"a packet", function() return Core.DataPacket() end},
    {"a destroyed object", destroyed},
}

-- Returns a vector, colour or rectangle with that number in all its parts, or nil for other types.
local function filled(type, number)
    local parts = ({Vector2 = 2, Vector3 = 3, Vector4 = 4, Color = 4, Rect = 4})[type]
    return parts and Core[type](unpack({number, number, number, number}, 1, parts))
end

local function withNumber(type, number)
    local element = type:match("^{(.*)}$")
    if element then return {withNumber(element, number), withNumber(element, number)} end
    return filled(type, number) or number
end

---- the calls ----

return function(member, announce, fail, frame)
    local title = member.class .. "." .. member.name
    local hasReceiver = member.kind == "method" or member.kind == "property"
    local target, reason = Core[member.class], nil
    announce(title .. ", while an object is made")
    if hasReceiver then target, reason = make(member.class) end
    if not target then
        -- A record that only templates fill is out of the reach of scripts.
        if member.kind == "method" and target == nil then
            fail(("%s: no object; see tests/bindings/objects.lua %s"):format(title, reason or ""))
        end
        return
    end

    -- A singleton's property gets its value back, so that later members meet a working client.
    local first = target
    local isWritable = member.kind:find("property") and #member.parameters > 0
    local wasRead, original = pcall(function() return isWritable and first[member.name] end)

    local arguments, accepted = goodArguments(member), 0
    local function try(label, replace)
        announce(("%s(%s)"):format(title, label))
        local given = pack(unpack(arguments, 1, arguments.n))
        replace(given)
        if not pcall(invoke, member, target, given) then return end
        -- The objects keep what the call did to them until a frame has seen it.
        local previous = target
        target = hasReceiver and make(member.class) or target
        arguments = goodArguments(member)
        -- Now and then in any case: the local server takes only so many web requests at once.
        accepted = accepted + 1
        if isWritable and rawequal(previous, target) or accepted % 16 == 0 then frame() end
    end

    try("good arguments", function() end)
    for i, kind in ipairs(member.parameters) do
        for _, bad in ipairs(others) do
            try(("#%d = %s"):format(i, bad[1]), function(given)
                given[i] = bad[2]
                if type(bad[2]) == "function" then given[i] = bad[2]() end
            end)
        end
        for _, bad in ipairs(numbers) do
            try(("#%d = %s"):format(i, bad[1]), function(given)
                given[i] = withNumber(kind, bad[2])
            end)
        end
        if hasReceiver then
            try(("#%d = self"):format(i), function(given) given[i] = target end)
        end
        if kind == "function" then
            try(("#%d = a function that calls again"):format(i), function(given)
                local receiver, calls = target, 0
                given[i] = function()
                    calls = calls + 1
                    if calls < 300 then invoke(member, receiver, given) end  -- more than Lua allows in each other
                end
            end)
            try(("#%d = a function that destroys the objects"):format(i), function(given)
                given[i] = function() destroyCreated() end
            end)
        end
    end
    for _, bad in ipairs(#member.parameters > 1 and numbers or {}) do
        try("all numbers = " .. bad[1], function(given)
            for i, kind in ipairs(member.parameters) do
                if kind == "integer" or kind == "number" or filled(kind, 0) then
                    given[i] = withNumber(kind, bad[2])
                end
            end
        end)
    end

    announce(title .. ", in the frame after the calls")
    if isWritable or not member.kind:find("property") then frame() end
    announce(title .. ", while the objects are destroyed")
    if isWritable and wasRead then pcall(invoke, member, first, {original, n = 1}) end
    destroyCreated()
end
