-- Checks that what is shown can be hit and read on every shape of screen: local fits = include("lib/screens.lua")
local faultsOf = include("lib/sizes.lua")
local screens = {{"1280x720"}, {"1600x720", notch = 0.05}, {"1680x720"}, {"1024x768"}, {"1800x600"}}

-- With `isShot` it takes screenshots of the narrowest and the widest screen.
return function(name, isShot)
    local all = {}
    for _, screen in ipairs(screens) do
        local size, notch = screen[1], screen.notch or 0
        device("cutout", ("0 %s 0 0"):format(notch))
        device("size", size)
        wait(0.1)
        if isShot and (size == "1024x768" or size == "1800x600") then shot(name .. "-" .. size) end
        for _, fault in ipairs(faultsOf(notch)) do all[#all + 1] = ("%s at %s: %s"):format(name, size, fault) end
    end
    assert(#all == 0, table.concat(all, "\n"))
end
