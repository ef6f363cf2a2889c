-- Fills the gallery as a game's script would. Callbacks write into the global `Heard`.
_G.Heard = ""
function _G.Note(...) _G.Heard = Heard .. table.concat({...}, " ") .. ";" end
function _G.Part(path) return gameObject.transform:FindChild(path).gameObject end

local function record(name, icon)
    local value = {{componentName = "Text", componentType = "Text", componentValue = name}}
    value[2] = icon and {componentName = "Icon", componentType = "Image", componentValue = icon}
    return {action = Note, param = name, value = value}
end

_G.TreeData = {
    {record("Hunts"), {record("Boars", "arrow_right"), record("Wolves", "num_a_2"), record("Crows", "num_a_3")}},
    {record("Errands"), {record("Only one")}},
    {record("Duels")},
}

function _G.BuildMenu(counts)
    local menu = Core.MenuScroll.Get(Part("Menu"))
    menu:ClearData()
    menu:SetMainMenuData(#counts, counts, function(main)
        Note("main", main)
        menu:SetSecondMenuData(main, counts[main], function(...) Note("second", ...) end,
            {"One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight"})
    end, {"Weapons", "Potions", "Maps"})
end

_G.Fills = 0
function FillLayer(item, slot, index, layer)
    _G.Fills = Fills + 1
    if layer == 1 then item:Get("Label").text = "#" .. index end
end

-- A number from a point straight ahead of the world's camera.
function _G.Fly(fontType, text, direction)
    local eye, target = Core.Global.Instance.MainCamera.transform, Part("Target").transform
    target.position = eye.position + eye.forward * 10
    Part("Flying/Number"):Get("FlyNumber"):initFlyNumber(fontType, text, target, direction)
end

function Start()
    Core.DoubleScroll.Get(Part("Tree")):SetData(TreeData, 3, "Target")

    Core.MenuScroll.Get(Part("Menu")):SetCommonBasicData(true, "", 210, 400, 56, 210, 44, 4, 2)
    BuildMenu {3, 8, 0}

    CopiesOf(Part("Layers/Content/Backs/Back"), 12)
    CopiesOf(Part("Layers/Content/Labels/Label"), 12)
    local grid = Part("Layers/Content"):Get("GridScrollUpgrade")
    grid:SetGridNum(101)
    grid:InitList()
    CopiesOf(Part("Pages/Content/First/Content/Row"), 10)

    Core.ImageNum.Get(Part("Numbers/Left")):Ref("0123456789", "a", Core.LineType.Left)
    Core.ImageNum.Get(Part("Numbers/Middle")):Ref("12/30", "a", Core.LineType.Middle)
    Core.ImageNum.Get(Part("Numbers/Right")):Ref("1 <7>", "a", Core.LineType.Right)
    Part("Progress"):Get("UIProgress").Value = 2.5
    Core.PlayFrameAnimation.Get(Part("Movers/Flips")):InitAnim(1, 8, 10, Core.PLAYMODE.DEFAULT)

    for _, name in ipairs {"A", "B", "C"} do
        Part("Choices/" .. name):Get("ActivityButton").action = function(button) Note(button.name) end
    end
    local dropDown = Part("DropDown"):Get("DropDownComp")
    dropDown.OnValueChanged = function() Note(dropDown.value.name) end
end
