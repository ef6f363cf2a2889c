-- A page of the settings. Each of its toggles and sliders is called like the option that it changes.
local isFilling = false  -- the controls report changes by scripts, too

function Awake()
    for _, object in ipairs(controls) do
        local control = object:Get("Toggle") or object:Get("Slider")
        control:AddListener(function(value)
            if isFilling then return end
            if value == true or value == false then Hear("click") end
            SystemSettingsManager.options[object.name].set(value)
        end)
    end
end

function OnShow()
    isFilling = true
    for _, object in ipairs(controls) do
        local value = SystemSettingsManager.options[object.name].get()
        if object:Get("Toggle") then object:Get("Toggle").isOn = value else object:Get("Slider").value = value end
    end
    isFilling = false
    UiLoadCompelte()
end

-- The only button leads back to the characters.
function OnClick()
    Hear("click")
    AskPlayer(LanguageMnager.Get(95579), function() Core.GameMain.Instance:BackToCS() end)
end
