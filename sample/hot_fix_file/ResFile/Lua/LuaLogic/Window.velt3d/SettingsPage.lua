-- A page of the settings. Each of its toggles and sliders is called like the option that it changes.
local isFilling = false  -- the controls report changes by scripts, too

-- Some sliders say what their value means.
local function showCaption(object, value)
    local caption = SystemSettingsManager.options[object.name].caption
    if caption then object.transform:FindChild("Text").gameObject:Get("Label").text = caption(value) end
end

function Awake()
    for _, object in ipairs(controls) do
        local control = object:Get("Toggle") or object:Get("Slider")
        control:AddListener(function(value)
            if isFilling then return end
            if value == true or value == false then Hear("click") end
            SystemSettingsManager.options[object.name].set(value)
            showCaption(object, value)
        end)
        -- The one of a group that is on already does not change, and is a choice all the same.
        if object:Get("Toggle") and object:Get("Toggle").group then
            Core.EventTriggerListener.Get(object).onClick = function()
                SystemSettingsManager.options[object.name].set(true)
            end
        end
    end
end

function OnShow()
    isFilling = true
    for _, object in ipairs(controls) do
        local value = SystemSettingsManager.options[object.name].get()
        if object:Get("Toggle") then object:Get("Toggle").isOn = value else object:Get("Slider").value = value end
        showCaption(object, value)
    end
    isFilling = false
    if travel then travel:Get("Label").text = LanguageMnager.Get(Crossing.IsAway() and 95581 or 95580) end
    UiLoadCompelte()
end

-- One button leads to the cross server and home, the other back to the characters.
function OnClick(button)
    Hear("click")
    if button == "Travel" then return Crossing.Travel() end
    AskPlayer(LanguageMnager.Get(95579), 95555, function() Core.GameMain.Instance:BackToCS() end)
end
