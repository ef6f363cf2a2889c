-- The pet on a stage that a drag turns, its meals, and the buffs on the player.
local buffs = require("LuaLogic/Data/Buffs")

local mostBuffs, pixels, giftWindow = 3, 512, 275
local rows, stage, texture

local function part(path) return gameObject.transform:Child(0):FindChild(path).gameObject end
local function label(path) return part("Care/" .. path):Get("Label") end
local function load(path) return Core.ResourceManager.Instance:LoadBundle("ResFile/" .. path, true, true) end

local function showCare()
    local pet, level = Companion.row, Companion.level
    label("Name").text = pet.name
    label("Level").text = LanguageMnager.Format(81138, level)
    label("About").text = LanguageMnager.Format(97133, Companion.Strength(level))
    label("Feed/Text").text = level < pet.levels and LanguageMnager.Format(97134, pet.meal * level) or LanguageMnager.Get(97135)
    part("Care/Feed"):Get("Button").interactable = level < pet.levels
end

local function showBlessings()
    local count = 0
    for id, buff in pairs(buffs) do
        if Blessings.Has(id) and count < mostBuffs then
            count = count + 1
            FillRow(rows[count], buff.icon, buff.name, buff.about)
        end
    end
    for i, row in ipairs(rows) do row:SetActive(i <= count) end
    part("Blessings/None"):SetActive(count == 0)
end

local function markTab(chosen)
    for tab = 1, 2 do
        local light = tab == chosen and 1 or 0.7
        part("Tabs/Tab" .. tab):Get("Image").color = Core.Color(light, light, light, 1)
    end
end

local function buildStage()
    stage, texture = Core.SceneObject.Instantiate(load("Model/Pet/Stage")), Core.RenderTexture.Create(pixels, pixels)
    Core.SceneObject.Instantiate(load(Companion.row.model), stage.transform)
    local control = stage:Get("FittingCameraControl")
    control.m_camera.targetTexture = texture
    part("Portrait/Picture"):Get("RawImage").texture = texture
    control:SetCamera(50, 0, 40, 16, 26, stage.transform.position + Core.Vector3(0, 0.4, 0), Core.Vector3(14, 215, 0))
    local mouse = part("Portrait/Picture"):Get("ActivityMouse")
    mouse.funcOffset = function(x, y) control:RotateCamera(x, y) end
    mouse.funcScrollWheel = function(ticks) control:ScrollMouse(-ticks) end
end

function Awake()
    WriteTexts(gameObject, {
        ["Frame/Title/Text"] = 89864, ["Frame/Tabs/Tab1/Text"] = 97130,
        ["Frame/Tabs/Tab2/Text"] = 97131, ["Frame/Blessings/None"] = 97132,
    })
    rows = RowsOf(part("Blessings/Row"), mostBuffs, 1)
    local function onClick(button, action)
        part(button):Get("Button"):AddListener(function()
            Hear("click")
            action()
        end)
    end
    onClick("Close", function() CloseWindow(uiNameIdx) end)
    for tab = 1, 2 do onClick("Tabs/Tab" .. tab, function() markTab(tab) end) end
    local feed = part("Care/Feed")
    feed:Get("Button"):AddListener(function()
        Hear("click")
        Companion.Feed()
        feed:Get("PetItemUI"):beginTimer(1)
    end)
end

function OnShow()
    if Core.UIMgr.Instance:GetUIStateEx(giftWindow) then CloseWindow(giftWindow) end
    PopUp(part(""))
    if not stage then buildStage() end
    Companion.listeners.Window, Blessings.listeners.Window = showCare, showBlessings
    markTab(1)
    showCare()
    showBlessings()
    UiLoadCompelte()
end

function OnHide()
    Companion.listeners.Window, Blessings.listeners.Window = nil, nil
    if not stage then return end
    local mouse = part("Portrait/Picture"):Get("ActivityMouse")
    mouse.funcOffset, mouse.funcScrollWheel = nil, nil
    Core.SceneObject.Destroy(stage)
    Core.SceneObject.Destroy(texture)
    stage, texture = nil, nil
end
