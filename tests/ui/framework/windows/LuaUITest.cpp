#include "core/events/EventNameDefine.h"
#include "core/time/TimeMgr.h"
#include "resource/bundles/ResourceManager.h"
#include "tests/ui/framework/Windows.h"
#include "ui/framework/windows/LuaUI.h"
#include "ui/framework/windows/OverloadedLua.h"
#include "ui/framework/windows/UIController.h"

namespace game {
namespace {

constexpr const char* kPanel = R"({
    "components": [
        {"class": "LuaComponent", "filePath": "LuaLogic/Panel.lua"},
        {"class": "LuaUI",
         "LuaPreSetField": [{"name": "title", "value": "Tea"}],
         "LuaGetComp": [{"name": "pot", "go": {"$object": "Pot"}}, {"name": "lost", "go": null}],
         "LuaGetCompList": [{"name": "cups", "list": [{"$object": "A"}, {"$object": "B"}]}],
         "LuaGetStaticTextList": [
            {"text": {"$object": "A", "$component": "Label"}, "languageKey": 7},
            {"text": {"$object": "B", "$component": "Label"}, "languageKey": 0},
            {"text": {"$object": "B", "$component": "Label"}, "languageKey": 9}]}
    ],
    "children": [{"name": "Pot"}, {"name": "A", "components": [{"class": "Label"}]},
                 {"name": "B", "components": [{"class": "Label"}]}]
})";
constexpr const char* kPanelScript = R"(
found = title .. " " .. pot.name .. " " .. #cups .. cups[2].name .. " " .. tostring(lost)
for place, entry in pairs(l_staticTextList) do found = found .. " " .. place .. ":" .. entry.languageKey end
function InitStaticText(self)
    for _, entry in pairs(self.l_staticTextList) do entry.text.text = "text " .. entry.languageKey end
end
function OnCurrentIdxChanged(page) _G.heard = _G.heard .. "page " .. page .. GetCurIdx() end
function OnClick(name) _G.heard = _G.heard .. "click " .. name end
function OnShow() UiLoadCompelte() end
)";

struct LuaUITest : WindowsTest {
    LuaUITest()
        : WindowsTest({{"hot_fix_file/ResFile/W15.json", kPanel},
                       {kScripts + "Panel.lua", kPanelScript}}) {}
};

TEST_F(LuaUITest, AModuleGetsWhatTheTemplateLists) {
    windows.PushUIEx(15, UIWindowShowMode::NoNeedBack);
    BaseUI* window = windows.GetUI(15);
    ASSERT_NE(window, nullptr);
    const std::string found = window->LuaMoudle()->Get("found").Text();
    EXPECT_EQ(found.substr(0, 14), "Tea Pot 2B nil");
    EXPECT_NE(found.find(" 1:7"), std::string::npos);
    EXPECT_NE(found.find(" 3:9"), std::string::npos) << "places stay those of the template";
    EXPECT_EQ(found.size(), 22u);
    EXPECT_EQ(window->GetTransform().FindChild("B")->Owner().Get<engine::Label>()->Content(),
              "text 9");
    EXPECT_TRUE(windows.CheckPanelInit(15));

    window->SetCurPanelIdx(4);
    window->Owner().SendMessage("OnClick", std::array{engine::Value("Pot")});
    EXPECT_EQ(Heard(), "page 44click Pot");
}

TEST_F(LuaUITest, PanelsWithoutANumberEachFollowAReload) {
    const auto* pattern =
        ResourceManager::Instance().LoadBundle<engine::SceneObject>("ResFile/W15", true, true);
    std::vector<engine::Label*> labels;
    for (int i = 0; i < 2; ++i) {
        engine::SceneObject& panel = engine::Instantiate(*pattern);
        panel.Get<LuaUI>()->Show({});
        labels.push_back(panel.GetTransform().FindChild("B")->Owner().Get<engine::Label>());
        labels.back()->SetContent("");
    }
    EventConnLua::Instance().SendEvent(EventNameDefine::EVENT_REFRESH_LUA_SCRIPTS);
    for (const engine::Label* label : labels) EXPECT_EQ(label->Content(), "text 9");
}

TEST_F(WindowsTest, ScriptsThatAreReloadedAreTakenOver) {
    windows.PushUIEx(10, UIWindowShowMode::NoNeedBack);
    Heard();
    Repack({{kScripts + "W10.lua",
             "function OnShow(p) _G.heard = _G.heard .. 'new' .. (p and p[1] or '') end"},
            {"hot_fix_file/ResFile/W10.json",
             R"({"components": [{"class": "LuaComponent", "filePath": "LuaLogic/W10.lua"},
                            {"class": "LuaUI"}], "children": [{"name": "Lamp"}]})"}});
    auto& reload = OverloadedLua::Instance();
    reload.AddParam(&windows.GetUI(10)->Owner(), List({"x"}));
    windows.PushUIEx(11, UIWindowShowMode::NoNeedBack);
    windows.PopUIEx(11);
    reload.Overloader();
    ASSERT_EQ(Shown(), "10 ");
    EXPECT_NE(windows.GetUI(10)->GetTransform().FindChild("Lamp"), nullptr);
    EXPECT_EQ(windows.GetUI(11), nullptr) << "closed ones are made anew when they are needed";
    const std::string heard = Heard();
    EXPECT_EQ(heard.substr(heard.size() - 4), "newx");
}

TEST_F(WindowsTest, ACountdownGrowsWhileItRuns) {
    windows.PushUIEx(10, UIWindowShowMode::NoNeedBack);
    UIController& controller = UIController::Instance();
    const std::string timer = UIController::GetUIKillCountDownName(10);
    const auto left = [&] {
        RunFrames();
        return std::lround(TimeMgr::Instance().GetTime(timer));
    };
    for (const long seconds : {5, 7, 9}) {
        controller.SetControllerData(*windows.GetUI(10));
        EXPECT_EQ(left(), seconds);
    }
    // Scripts may set one of their own.
    RunScript(R"(
        local control = Core.UIControllerData()
        control.BaseUI, control.UIType = Core.UIMgr.Instance:GetUI(10), Core.UIPanelActiveType.CountDown
        control.UIData = Core.DataPacket():SetFloat(6):SetFloat(3)
        Core.UIController.Instance:AddControllerData(control)
    )");
    EXPECT_EQ(left(), 9);
    RunSeconds(9.4f);
    EXPECT_EQ(windows.GetUI(10), nullptr);
    EXPECT_FALSE(TimeMgr::Instance().CheckHasTimeInterval(timer));
}

}  // namespace
}  // namespace game
