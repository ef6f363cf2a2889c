-- One road through everything: a tap on an object from a bundled template, its script function, a
-- routine, a web answer, and back.
local function starting() return find("UIRoot/StartupProgressPanel(Clone)") end
waitfor(starting)
waitfor(function() return not starting() end)
lua("Core.SceneObject.Find('UIRoot'):SetActive(false)")  -- the login would cover the bell

lua("Core.SceneObject.Find('UIRoot'):SetActive(false)")  -- the login would take the tap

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
