-- One road through everything: a tap on an object from a bundled template, its script function, a
-- routine, a web answer, and back.
include("lib/player.lua").enterGame()  -- the middle of the HUD lets taps through

lua([[
    local bundle = Core.Bundle.OpenFile(Core.Device.DataPath() .. "/InternalRes/Bell.velt3d")
    local bell = Core.SceneObject.Instantiate(bundle:Load("Bell"))
    bell:Get("TapArea").onTap = function()
        local request = Core.WebRequest.Get(webAddress .. "/hello")
        Core.Coroutine_Runner.Instance:YieldAndCallback(request, function()
            answer = request.text
        end)
    end
]])
lua("webAddress = '" .. server("web") .. "'")

tap("Bell(Clone)")
waitfor(function() return lua("return answer") end, 5)
assert(lua("return answer") == "hello", "the web service greets back")
log("the bell was answered: " .. lua("return answer"))
