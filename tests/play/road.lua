-- One road through everything: a tap on an object from a bundled template, its script function, a
-- routine, a web answer, and back.
include("lib/player.lua").enterGame()  -- the middle of the HUD lets taps through

lua([[
    local pointer = Core.ResourceManager.Instance:LoadBundle("ResFile/Effect/UI/Pointer", true, false)
    local bell = Core.SceneObject.Instantiate(pointer)
    bell.name = "Bell"
    local area = bell:Add("TapArea")
    area.area = Core.Rect(540, 260, 200, 200)
    area.onTap = function()
        local request = Core.WebRequest.Get(webAddress .. "/hello")
        Core.Coroutine_Runner.Instance:YieldAndCallback(request, function()
            answer = request.text
        end)
    end
]])
lua("webAddress = '" .. server("web") .. "'")

tap("Bell")
waitfor(function() return lua("return answer") end, 5)
assert(lua("return answer") == "hello", "the web service greets back")
log("the bell was answered: " .. lua("return answer"))
