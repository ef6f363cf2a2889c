#include "core/config/AppConst.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/time/TimerManager.h"
#include "session/SessionDoors.h"
#include "tests/engine/Frame.h"
#include "tests/ui/screens/Screens.h"
#include "ui/screens/ScreenDoors.h"
#include "ui/screens/login/AnnouncementScript.h"
#include "ui/screens/login/LoadUI.h"
#include "ui/screens/login/LogoPanelUI.h"
#include "ui/screens/login/XieyiScript.h"
#include "ui/screens/panels/KeyBoardPopPanel.h"

namespace game {
namespace {

struct PanelsTest : ScreenTest {
    ~PanelsTest() override {
        AppConst::AnnounceList.clear();
        engine::DestroyNow(handle.get());
    }
    engine::SceneObject& object = engine::SceneObject::Create("Panel");
    const engine::Handle<engine::SceneObject> handle{&object};
};

TEST_F(PanelsTest, AnnouncementsAreListedInTheirTime) {
    TimerManager::Instance().SetAmsTime(1000);
    const auto add = [](std::uint32_t from, std::uint32_t to, const char* title) {
        AppConst::AnnounceList.push_back(
            std::make_shared<AnnounceItem>(AnnounceItem{.start_time = from,
                                                        .end_time = to,
                                                        .announce_title = title,
                                                        .announce_content = "a b"}));
    };
    add(0, 999, "over");
    add(1000, 2000, "begins now");
    add(1001, 2000, "to come");
    add(0, 1000, "ends now");

    auto& panel = object.Add<AnnouncementScript>();
    const auto part = [&](const char* name) -> engine::SceneObject& {
        return engine::SceneObject::Create(name, &object.GetTransform());
    };
    panel.tranAnnounceContent = &part("column").GetTransform();
    panel.txtAnnounceText = &part("text").Add<engine::Label>();
    engine::SceneObject& entry = part("entry");
    engine::SceneObject::Create("announceName", &entry.GetTransform()).Add<engine::Label>();
    panel.goItemPrf = &entry;

    for (int showing = 0; showing < 2; ++showing) {
        panel.InitPanel(nullptr);
        std::string listed;
        const engine::Transform& column = *panel.tranAnnounceContent;
        for (std::size_t i = 0; i < column.ChildCount(); ++i) {
            listed += column.Child(i)->Owner().GetInChildren<engine::Label>()->Content() + ";";
        }
        EXPECT_EQ(listed, "begins now;ends now;");
        EXPECT_EQ(panel.txtAnnounceText->Content(), "a\u00A0b");
    }
}

TEST_F(PanelsTest, ALongDocumentIsCutIntoBlocksBetweenLetters) {
    auto& panel = object.Add<XieyiScript>();
    panel.tranTxtContent =
        &engine::SceneObject::Create("column", &object.GetTransform()).Add<engine::RectTransform>();
    engine::SceneObject& block = engine::SceneObject::Create("block", &object.GetTransform());
    block.Add<engine::RectTransform>();
    block.Add<engine::Label>();
    panel.goTxtPref = &block;
    const struct {
        std::string text;
        std::string units;  // of the blocks that are shown
    } cases[] = {{std::string(7601, 'a'), "7600 1 "},
                 {std::string(7600, 'a'), "7600 "},
                 {std::string(7599, 'a') + "\U0001F3EE", "7599 2 "}};
    int number = 0;
    for (const auto& c : cases) {
        const Package package(
            {{"Resources/Text/xieyi.txt", c.text}, {"Resources/Text/Yinsi.txt", c.text}});
        panel.InitPanel(List({nullptr, number++ % 2 + 1}));
        std::string units;
        const engine::Transform& column = panel.tranTxtContent->GetTransform();
        for (std::size_t i = 0; i < column.ChildCount(); ++i) {
            const engine::SceneObject& shown = column.Child(i)->Owner();
            if (!shown.ActiveSelf()) continue;
            units += std::to_string(shown.Get<engine::Label>()->Units().size()) + " ";
        }
        EXPECT_EQ(units, c.units);
    }
}

TEST_F(PanelsTest, LogosFadeInAndOutInTurn) {
    auto& panel = object.Add<LogoPanelUI>();
    engine::SceneObject& list = engine::SceneObject::Create("logos", &object.GetTransform());
    for (const char* name : {"first", "second", "third"}) {
        engine::SceneObject& logo = engine::SceneObject::Create(name, &list.GetTransform());
        logo.Add<engine::RectTransform>();
        logo.Add<engine::Image>();
        logo.SetActive(false);
    }
    panel.tranBulletList = &list.GetTransform();
    panel.Show();
    const engine::Handle<LogoPanelUI> shown(&panel);
    std::string seen;  // the logo in the middle of each half second
    for (int half = 0; half < 14 && shown; ++half) {
        engine::RunFrames(7);
        std::string now = "-";
        for (std::size_t i = 0; i < 3 && shown; ++i) {
            if (list.GetTransform().Child(i)->Owner().ActiveSelf()) now = std::to_string(i);
        }
        seen += now;
        engine::RunFrames(8);
    }
    EXPECT_EQ(seen, "00001111122222");
    engine::RunFrames(15);
    EXPECT_FALSE(shown);
}

TEST_F(PanelsTest, TheKeypadTellsItsReceiverOrTheScripts) {
    auto& pad = object.Add<KeyBoardPopPanel>();
    engine::SceneObject::Create("Pad", &object.GetTransform());
    RunScript(R"(
        pressed = ""
        function onKey(number) pressed = pressed .. "script " .. number .. ";" end
        Core.EventConnLua.Instance:RegistEvent(20015, "test", function(packet)
            pressed = pressed .. "event " .. packet:GetInt(0) .. ";"
        end)
    )");
    int sum = 0;
    const auto native = KeyBoardPopPanel::Receiver::Closure([&](int number) { sum += number; });
    pad.Show(List({KeyBoardPopPanel::Boxed(native), engine::Vector2(30, 40)}));
    pad.PressNum(7);
    EXPECT_EQ(object.GetTransform().Child(0)->LocalPosition(), engine::Vector3(30, 40, 0));
    pad.Hide();
    pad.Show(List({RunScript("return onKey")}));
    pad.PressNum(5);
    pad.Hide();
    pad.Show(List({nullptr}));
    pad.PressNum(-1);
    EXPECT_EQ(sum, 7);
    EXPECT_EQ(Eval("pressed"), "script 5;event -1;");
    pad.Show(List({}));
    EXPECT_FALSE(pad.IsShow());
}

/// A scene of which one part never comes.
struct StuckScene : LoadedScene {
    int DoneFlags() const override { return done; }
    void PlayEnterInstanceEffect() override { ++entrances; }
    int done = 12;
    int entrances = 0;
};

TEST_F(PanelsTest, LoadingFollowsTheSceneAndGivesUpWhenNothingMoves) {
    auto owned = std::make_unique<StuckScene>();
    StuckScene& scene = *owned;
    ScreenDoors::scene = std::move(owned);
    auto& window = object.Add<LoadUI>();
    window.ratetext =
        &engine::SceneObject::Create("Ratetext", &object.GetTransform()).Add<engine::Label>();
    const auto run = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            RunFrames();
            window.OnFrame();
        }
    };
    window.Show(List({}));
    EXPECT_EQ(GameStateMgr::getState(), GameState::Loading);
    run(60);
    EXPECT_EQ(window.ratetext->Content(), "92%");  // 12 of 13, and not a step further
    run(9 * 30);
    EXPECT_EQ(GameStateMgr::getState(), GameState::Loading);
    run(2 * 30);
    EXPECT_EQ(GameStateMgr::getState(), GameState::Login);
    EXPECT_EQ(Notices(), "text 88009;");

    struct Place : Surroundings {
        bool HasPlayer() const override { return true; }
    };
    auto surroundings = std::exchange(SessionDoors::surroundings, std::make_unique<Place>());
    const auto hide = EventConnLuaHandler::Closure([&](const auto&) { window.Hide(); });
    EventConnLua::Instance().RegistEvent(EventNameDefine::EVENT_CLIENT_MAP_LOADED, "test", hide);
    scene.done = 13;
    window.Show(List({}));
    run(120);
    EventConnLua::Instance().RemoveEvent(EventNameDefine::EVENT_CLIENT_MAP_LOADED, "test", hide);
    SessionDoors::surroundings = std::move(surroundings);
    EXPECT_EQ(scene.entrances, 1) << "also when the HUD has hidden the window";
    EXPECT_EQ(GameStateMgr::getState(), GameState::InGame);
    EXPECT_FALSE(window.IsShow());
    EXPECT_EQ(Asked(), "");
    ScreenDoors::scene = std::make_unique<LoadedScene>();
}

}  // namespace
}  // namespace game
