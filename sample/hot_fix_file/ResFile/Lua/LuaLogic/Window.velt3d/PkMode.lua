-- Whom the player fights beside monsters. The server decides, and the window shows what it has said.
local function part(path) return gameObject.transform:FindChild(path).gameObject end

local function choose(mode)
    Hear("click")
    PkModes.Choose(mode)
    CloseWindow(uiNameIdx)
end

function Awake()
    for _, mode in ipairs(PkModes.list) do
        local button = part("Frame/" .. mode.name)
        button:Get("Button"):AddListener(function() choose(mode) end)
        local function label(name) return button.transform:FindChild(name).gameObject:Get("Label") end
        WriteBoth(label("Text"), label("Note"), LanguageMnager.Get(mode.text), LanguageMnager.Get(mode.note), -18)
    end
    part("Frame/Close"):Get("Button"):AddListener(function() CloseWindow(uiNameIdx) end)
end

function OnShow()
    WriteTexts(gameObject, {["Frame/Title/Text"] = 97150})
    for _, mode in ipairs(PkModes.list) do
        part("Frame/" .. mode.name .. "/Chosen"):SetActive(mode == PkModes.Current())
    end
    PopUp(part("Frame"))
    UiLoadCompelte()
end
