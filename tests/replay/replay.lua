-- Timers, background jobs and web requests start one another by chance, and write down when they
-- come. With the fixed clock they leave the same log in every run.
server("web hot delay 0.4")
lua("web = '" .. server("web") .. "'")
lua([=[
    count = {timer = 0, pooled = 0, job = 0, request = 0}

    local steps = {}
    local function note(kind, text)
        count[kind] = count[kind] + 1
        Core.Debuger.PrintLog(("%s %.3f %s"):format(kind, os.clock(), text), false, false)
        local names = {}
        for name in pairs(steps) do names[#names + 1] = name end
        steps[names[math.random(#names)]]()
    end

    local number = 0
    local function key()
        number = number + 1
        return "step" .. number
    end

    function steps.timer()
        local seconds = Core.MathManager.Random(0, 30) / 100
        Core.TimeMgr.Instance:AddTimeInterval(key(), Core.TimerStruct(seconds, false,
            function(name, left) note("timer", name .. " " .. left) end, -1))
    end
    function steps.pooled()
        local name = key()
        Core.TimersManager.Instance:AddTimer(name, math.random() / 3, function() note("pooled", name) end)
    end
    local addresses = {web .. "/hello", web .. "/hot/InternalRes/Text.velt3d"}
    function steps.job()
        local address = math.random(2)
        Core.Errands.Instance:Send(addresses[address], function(answer)
            note("job", address .. ": " .. #answer .. " bytes")
        end)
    end
    function steps.request()
        local address = math.random(2)
        local request = Core.WebRequest.Get(addresses[address])
        Core.Coroutine_Runner.Instance:YieldAndCallback(request, function()
            note("request", address .. ": " .. #request.text .. " bytes")
        end)
    end

    Core.SceneObject.Find("GameMain"):Add("TimersManager")
    for _, step in pairs(steps) do
        for _ = 1, 3 do step() end
    end
]=])

wait(20)
for kind, times in pairs(lua("return count")) do
    log(kind .. " " .. times)
    assert(times > 20, kind)
end
