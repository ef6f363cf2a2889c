#pragma once

#include <string>

#include "tests/ui/framework/Windows.h"

namespace game {

/// The frames 20 and 21, like the sample's, and the map frame 32, all with the child panels 10 to
/// 14. Their tabs are the Lua table `tabs`, with rows of {panels, name, state}.
struct FramesTest : WindowsTest {
    static constexpr char kFrame[] = R"({"like": {"$asset": "ResFile/UI/Part/TabWindow"}})";
    static constexpr char kMapFrame[] = R"({
"like": {"$asset": "ResFile/UI/Part/Window"},
"layer": "UI",
"components": [{"class": "BaseUI_MapFrame",
    "PanelParent": {"$object": "Frame/Views", "$component": "Transform"},
    "viewnameText": {"$object": "Frame/Flip/Name", "$component": "Image"},
    "worldName": {"$asset": "ResFile/UI/lettering/mapname_reeds"},
    "nowName": {"$asset": "ResFile/UI/lettering/mapname_lanternfall"}}],
"children": [{"name": "Frame", "children": [
    {"name": "Views", "rect": {"anchor": "fill", "at": [0, 30], "size": [-68, -180]}},
    {"name": "Close", "components": [{"class": "Button", "onClick": [
        {"target": {"$object": "", "$component": "BaseUI_MapFrame"}, "method": "pressCloseMenu"}]}]},
    {"name": "Flip", "like": {"$asset": "ResFile/UI/Part/CalmButton"},
     "rect": {"anchor": "bottom", "at": [0, 72], "size": [340, 76]},
     "components": [{"class": "Button", "onClick": [
        {"target": {"$object": "", "$component": "BaseUI_MapFrame"}, "method": "pressBtn"}]}],
     "children": [{"name": "Name", "rect": {"size": [300, 60]},
                   "components": [{"class": "Image", "preserveAspect": true, "takesPointer": false}]}]}
]}]})";

    static constexpr char kTabQueries[] = R"(
local function answer() return Core.GameDataLoad.Data end
function getUIContainerCountData() return answer():SetInt(#tabs) end
function getUIContainerData(arguments)
    local tab = tabs[arguments:GetInt(1)]
    if tab[1] then return answer():SetString(tab[1]):SetString(tab[2]):SetInt(tab[3]):SetString("icon_bag") end
end
function GetBaseUIWindowFrameState(arguments)
    local state = tabs[arguments:GetInt(1)][3]
    if state then return answer():SetInt(state) end
end
function getUIChildData(arguments)
    local id = arguments:GetInt(0)
    if id < 40 then return answer():SetString("W" .. id) end
end
)";

    explicit FramesTest(Files more = {}, bool isDrawn = false)
        : WindowsTest(WithFrames(std::move(more)), isDrawn) {
        OverrideQueries(kTabQueries);
    }

    static Files WithFrames(Files files) {
        files.emplace_back("hot_fix_file/ResFile/W20.json", kFrame);
        files.emplace_back("hot_fix_file/ResFile/W21.json", kFrame);
        files.emplace_back("hot_fix_file/ResFile/W32.json", kMapFrame);
        return files;
    }

    template <class Frame>
    Frame& Open(int index, engine::ValueList parameters = {}) {
        windows.Open(index, UIWindowShowMode::NoNeedBack, std::move(parameters));
        return *engine::Handle(dynamic_cast<Frame*>(windows.GetUI(index)));
    }
};

}  // namespace game
