/*
 * Drives the debugging aids as a tester would, with keys, typed lines and taps, and judges many of
 * them by the GM commands that reach the server. Commands() drains the server's journal, so each
 * check sees what came since the one before, and OpenPage() brings up a tab whose page the test
 * then calls directly. The remaining tests read the camera's place, the posted figures, the
 * sampled points or the scene itself.
 */
#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <vector>

#include "audio/SoundManager.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "data/player/PlayerInfoMgr.h"
#include "debug/cameras/EditorCameraControl.h"
#include "debug/cameras/SamplerPoint.h"
#include "debug/gm/GMBuyItemPanel.h"
#include "debug/gm/GMManager.h"
#include "debug/gm/GMPanelManager.h"
#include "debug/gm/GMPanelUI.h"
#include "debug/gm/GMRedSelectPanel.h"
#include "debug/gm/GMSuitPanel.h"
#include "debug/stats/FpsUpdate.h"
#include "debug/stats/TestLogInfo.h"
#include "engine/base/Text.h"
#include "engine/gui/Gui.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "engine/system/Input.h"
#include "session/Global.h"
#include "tests/support/ClientTest.h"
#include "ui/framework/windows/UIMgr.h"

namespace game {
namespace {

using engine::Input;
using engine::SceneObject;
using engine::Vector3;

constexpr int kConsole = UINameEnum::GMPopPanel;
constexpr int kPanel = 1070;

struct DebugToolsTest : ClientTest {
    DebugToolsTest() : ClientTest(Stage::InGame) { Server("life off"); }

    /// The GM commands that the server has got since the last call, as in "am 1,ks,".
    std::string Commands() {
        RunFrames(3);
        const std::string journal = Server("journal MsgGMCommand");
        // Asking without a message name starts the journal afresh, which limits the next call to
        // newer commands.
        Server("journal");
        std::string commands;
        for (const std::string_view entry : engine::Split(journal, ';')) {
            const auto pieces = engine::Split(entry, '"');
            // The command stands between the last two quotes of an entry, so it is the last piece
            // but one. An entry with fewer than two quotes has at most two pieces and is passed
            // over.
            if (pieces.size() > 2) commands += std::string(pieces[pieces.size() - 2]) + ",";
        }
        return commands;
    }

    // Returns the page's component, so that tests can call its handlers without going through its
    // widgets. The panel gets a second to open before the tab is tapped.
    template <class Page>
    static Page& OpenPage(const std::string& tab) {
        GMManager::Instance().CheckUIState();
        RunSeconds(1);
        Tap(kPanel, "Frame/Tabs/" + tab);
        return *Find(kPanel, "Frame/" + tab).Get<Page>();
    }
};

TEST_F(DebugToolsTest, TheConsoleSendsEachPartAndRunsClientCommands) {
    // Joins the arguments with plus signs to make an empty one visible: the two blanks in "Go 1
    // 2" give "1++2".
    RunScript("AddCommand('Go', function(...) heard = table.concat({...}, '+') end)");
    // With Left Ctrl held, Return leaves the console shut; alone it opens it.
    Press({"Left Ctrl", "Return"});
    EXPECT_FALSE(IsShown(kConsole));
    Press({"Return"});
    // A bar separates parts that are sent one by one. Their blanks are kept, as in " ks", and
    // empty parts are dropped. Lines with an exclamation mark reach the server as well, even when
    // the client can't use their arguments, as with x, nan or 1e30.
    const struct {
        const char* line;
        const char* commands;
    } cases[] = {{"am 1| ks", "am 1, ks,"},
                 {"|am 1||", "am 1,"},
                 {"|", ""},
                 {"open GMPanel ", "open GMPanel ,"},
                 {"!Go 1  2", "!Go 1  2,"},
                 {"!setsound 2", "!setsound 2,"},
                 {"!setsound x", "!setsound x,"},
                 {"!go 1", "!go 1,"},
                 {"!go nan 1", "!go nan 1,"},
                 {"!go 1e30 -1e30", "!go 1e30 -1e30,"},
                 {"!gip", "!gip,"},
                 {"!", "!,"}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.line);
        Type(c.line);
        Press({"Return"});
        EXPECT_EQ(Commands(), c.commands);
        // The history holds the line as it was typed, with its bars, and not the parts that were
        // sent.
        EXPECT_EQ(GMPanelUI::Instance->m_vCommandList.back(), c.line);
        // The next case types straight away, so the field has to keep the focus after Return.
        EXPECT_TRUE(GMPanelUI::Instance->IsFocused());
    }
    EXPECT_EQ(Eval("heard"), "1++2");
    // The later "!setsound x" must leave the 2 in place.
    EXPECT_EQ(SoundManager::Instance().SoundPathType, 2);

    Type("!rse");  // destroys the console in the middle of its line
    Press({"Return"});
    // The command still arrives although its own console is gone by then.
    EXPECT_EQ(Commands(), "!rse,");
}

// Return belongs to the field that has the focus. Here it sends the chat line, which the journal
// proves, and the console stays shut.
TEST_F(DebugToolsTest, ReturnInAnotherTextFieldOpensNoConsole) {
    RunScript("OpenWindow('ChatWindowUI')");
    RunSeconds(1);
    UIMgr::Instance()
        .GetUI(UINameEnum::ChatWindowUI)
        ->Owner()
        .GetInChildren<engine::InputField>()
        ->Focus();
    Type("hello");
    Press({"Return"});
    RunFrames(3);
    EXPECT_FALSE(IsShown(kConsole));
    EXPECT_NE(Server("journal MsgChatRequest").find("hello"), std::string::npos);
}

TEST_F(DebugToolsTest, AWantedTotalIsOnlyEverRaised) {
    OpenPage<GMChildPanelBase>("Base");
    auto& panel = *Find(kPanel, "Frame").Get<GMPanelManager>();
    // Brings the money to exactly 1000 whatever it was before, as the cases count from there.
    Server(fmt::format("give money {}", 1000 - PlayerInfoMgr::Instance().mMoney()));
    RunFrames(3);
    // Just the missing difference is asked for: 5000 typed at 1000 sends "am 4000". For 800
    // nothing is sent and the field returns to the real total, while abc and 0 stay as typed.
    const struct {
        const char* typed;
        const char* commands;
        const char* shown;
    } cases[] = {
        {"800", "", "1000"}, {"abc", "", "abc"}, {"0", "", "0"}, {"5000", "am 4000,", "5000"}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.typed);
        panel.m_inputMoney->Focus();
        panel.m_inputMoney->SetContent(c.typed);
        Press({"Return"});
        EXPECT_EQ(Commands(), c.commands);
        EXPECT_EQ(panel.m_inputMoney->Content(), c.shown);
    }
    Server("give bound 999999999");
    RunFrames(3);
    // Commands() gathers the outcome of all four calls, and together they may send one command.
    for (const int index : {-1, 1, 2, 3}) panel.OnAddIcon(index);
    EXPECT_EQ(Commands(), "ai 3 5000000,");
}

TEST_F(DebugToolsTest, TheItemSearchReadsTheCatalogue) {
    auto& page = OpenPage<GMBuyItemPanel>("Items");
    // An entry is a name, a hyphen and an id. Two of these can't be read that way: Two-Handed Axe
    // has a hyphen too many, and the id of Old Axe is no number. So "Axe" occurs in three names
    // but finds 7 alone.
    page.strContent = "<-Iron Axe-7-><-Two-Handed Axe-8-><-斧-9-><-Old Axe-x-><-Pelt-17->";
    EXPECT_EQ(page.FindItemList("Axe"), std::vector{7});
    // The key is compared with ids as well, and a part is enough: 7 also finds 17.
    EXPECT_EQ(page.FindItemList("7"), (std::vector{7, 17}));
    // Brackets that would break a regular expression find nothing and raise no error.
    EXPECT_EQ(page.FindItemList("(("), std::vector<int>());
    page.OnEndEidtKey("7");
    // Also a single character, but one outside ASCII, where one character can be a whole word. The
    // row it brings is named after the item's id.
    page.OnEndEidtKey("斧");
    RunSeconds(0.2f);
    ASSERT_EQ(page.m_tranContent->ChildCount(), 1u) << "a single ASCII character is not searched";
    EXPECT_EQ(page.m_tranContent->Child(0)->Owner().Name(), "9");

    // Adds 150 matches, more than the list takes: it stops at 99. The wait that follows gives it
    // time to fill.
    for (int id = 100; id < 250; ++id) page.strContent += fmt::format("<-Gem-{}->", id);
    page.OnEndEidtKey("Gem");
    RunSeconds(3.2f);
    EXPECT_EQ(page.m_tranContent->ChildCount(), 99u);
    EXPECT_EQ(page.m_tranContent->Owner().Get<engine::RectTransform>()->Size().x, 2500);

    const std::string icon = "Frame/Items/View/Content/101/BagItemIconPrefab";
    Tap(kPanel, icon);
    RunSeconds(0.4f);
    Tap(kPanel, icon);
    EXPECT_EQ(Commands(), "") << "too slow for a double click";
    // The two slow taps have still chosen item 101, so Give asks for one of it.
    Tap(kPanel, "Frame/Items/Give");
    EXPECT_EQ(Commands(), "ai 101 1,");
}

TEST_F(DebugToolsTest, RedDotsAreDumpedAndSaved) {
    // Replaces the script's lookup with tables of the test. The second tree contains itself twice,
    // so a dump without a limit would never end, and a third tree doesn't exist.
    RunScript(R"(
        local trees = {{tick = 5, childs = {[3] = {}}}, {childs = {}}}
        trees[2].childs = {trees[2], trees[2]}
        function RedNodeManager.GetSelectRedLayerTick(id) return trees[id] end)");
    auto& page = OpenPage<GMRedSelectPanel>("RedDots");
    page.AddEndEidtRedSelectGM("1");
    // A child's braces stand ten blanks further in than its parent's, and a missing tick is
    // written as Nil.
    const std::string dump =
        "     {\n"
        "          tick = 5\n"
        "          [3] = \n"
        "               {\n"
        "                    tick = Nil\n"
        "               }\n"
        "     }\n";
    EXPECT_EQ(page.m_textRedLayer->Content(), dump);
    page.Save();
    // The file is named after the id that was looked up, and its lines end in the Windows manner,
    // unlike those on the screen.
    EXPECT_EQ(engine::ReadFile(engine::Device::PersistentPath() + "/红点查询/1.txt")->View(),
              engine::Replaced(dump, "\n", "\r\n"));

    page.AddEndEidtRedSelectGM("2");  // contains itself
    // The endless tree is cut at 1000 units of text.
    EXPECT_EQ(page.m_textRedLayer->Units().size(), 1000u);
    page.AddEndEidtRedSelectGM("3");
    EXPECT_EQ(page.m_textRedLayer->Content(), "Lua缺少数据");
}

TEST_F(DebugToolsTest, OneKitIsSentAtATime) {
    auto& page = OpenPage<GMSuitPanel>("Kits");
    // Each command in the list ends with a comma. Counting also empties the journal, so a second
    // call starts from zero.
    const auto sent = [this] { return std::ranges::count(Commands(), ','); };
    page.OnClickHorse();
    page.OnClickPet();
    // These are the horse kit's alone. Had the click on the pet kit counted during the wait, its
    // 17 would make 56.
    EXPECT_EQ(sent(), 39);
    RunSeconds(3);
    page.OnClickPet();
    Tap(kPanel, "Frame/Tabs/Base");  // ends the wait
    Tap(kPanel, "Frame/Tabs/Kits");
    page.OnClickWingMat();
    // The pet kit's 17 and the wing material's 4. The second kit needed no pause, because leaving
    // the tab had cleared the wait.
    EXPECT_EQ(sent(), 17 + 4);

    page.OnClickMakeRole();
    EXPECT_EQ(sent(), 31);
    // Clicks again about 1 s and 4 s after the first time. The whole stretch may add a single
    // command, so none of the 31 is sent twice.
    for (const float seconds : {1.0f, 3.0f}) {
        RunSeconds(seconds);
        page.OnClickMakeRole();
    }
    RunSeconds(1.2f);
    EXPECT_EQ(Commands(), "oke 90,");
    EXPECT_EQ(PlayerInfoMgr::Instance().getLvl(), 300);
}

TEST_F(DebugToolsTest, GMKeysOrderSkillsAndModels) {
    std::string orders;
    EventConnLua::Instance().RegistEvent(
        EventNameDefine::EVENT_GM_ORDER_TO_PANEL, "test",
        EventConnLuaHandler::Closure([&](const DataPacket::Pointer& packet) {
            orders += fmt::format("{}:{} ", packet->GetInt(0), packet->GetInt(1));
        }));
    // If this were heard, the orders below would hold a fourth entry.
    Press({"J", "5"});  // the mode is off
    Press({"Right Ctrl", "F"});
    RunSeconds(0.6f);
    // The digits don't map straight to orders: 1 gives 8, 5 gives 4 and 0 stays 0.
    for (const char* digit : {"1", "5", "0"}) {
        Press({"J", digit});
        RunSeconds(0.2f);
    }
    EXPECT_EQ(orders, "0:8 0:4 0:0 ");

    // The held letter and the kind of digit key both matter: under P, the 7 of the main row gives
    // 7 and the keypad's 9 gives 18.
    for (const auto& [keys, model] :
         {std::pair<std::vector<std::string>, int>{{"H", "Keypad 1"}, 10},
          {{"H", "Keypad 2"}, 33},
          {{"P", "Keypad 9"}, 18},
          {{"P", "7"}, 7}}) {
        // Empties the journal, so that a model from the round before can't satisfy the check.
        Server("journal");
        Press(keys);
        RunFrames(3);
        const std::string journal = Server("journal MsgFuncDataOperatorRequest");
        // The comma after the number keeps 7 from being found in a longer number such as 78.
        EXPECT_NE(journal.find(fmt::format("datax\":{},", model)), std::string::npos) << journal;
    }
}

TEST_F(DebugToolsTest, TheFreeCameraFollowsKeysWheelAndRightButton) {
    SceneObject& rig = *Global::Instance().Camera_Game_Root();
    engine::Transform& place = rig.GetTransform();
    rig.Add<EditorCameraControl>();

    // The drag goes 200 to the right and 100 down. At 0.035 degrees each, that makes a turn of 7
    // and a tilt of 3.5. The move after the release must add nothing.
    Input::PostButton(1, true, {400, 400});
    Input::PostMouse({600, 300});  // to the right and down
    Input::PostButton(1, false, {600, 300});
    Input::PostMouse({0, 0});
    RunFrames(3);
    EXPECT_LT(glm::distance(place.EulerDegrees(), Vector3(3.5f, 7, 0)), 1e-3f);

    Vector3 before = place.Position();
    // The key repeats ten times before a frame runs, and every repeat has to count: the way to the
    // right is 0.3 * 12.75 = 3.825.
    for (int repeat = 0; repeat < 10; ++repeat) Input::PostKey("D", true);
    Input::PostKey("D", false);
    RunFrames(3);
    EXPECT_LT(glm::distance(place.Position(), before + place.Right() * 0.3f * 12.75f), 1e-3f);

    before = place.Position();
    Input::PostKey("Left Shift", true);
    Input::PostKey("W", true);
    // Keys and wheel act in the same frames and together move the camera 1.5 straight ahead, along
    // the direction that the drag has left it in.
    Input::PostWheel(1);
    RunFrames(3);
    EXPECT_LT(glm::distance(place.Position(), before + place.Forward() * 1.5f), 1e-3f);
}

TEST_F(DebugToolsTest, FiguresAreSummedAndPostedOnce) {
    TestLogInfo::AddTestLog(TestLogType::EventManager, "a", 2.5, 1);
    // Same type and name as before, so the two are added up: 2.5 + 1.5 = 4 for the time and 1 + 2
    // = 3 for the count.
    TestLogInfo::AddTestLog(TestLogType::EventManager, "a", 1.5, 2);
    // A type outside the named ones is posted under its number, and without the event's name.
    TestLogInfo::AddTestLog(static_cast<TestLogType>(7), "a", 0.25, 1);
    TestLogInfo::TestLogCycleSend();
    // The first call has used up the sums, so this one posts nothing and the log holds two
    // entries, not four.
    TestLogInfo::TestLogCycleSend();
    RunFrames(3);
    EXPECT_EQ(TakeErrors().size(), 1u);
    const std::string log = Server("timings");
    EXPECT_EQ(std::ranges::count(log, ';'), 2);
    for (const char* figure :
         {R"("type:EventManager","data3":"eventName|EvtMgr:a","data4":"costTime:4|useCnt:3")",
          R"("type:7","data4":"costTime:0.25|useCnt:1")"}) {
        EXPECT_NE(log.find(figure), std::string::npos) << log;
    }
}

struct DebugAidsTest : ClientTest {};

TEST_F(DebugAidsTest, MovedSpheresWriteTheirPointsBack) {
    SamplerPoint& sampler = SamplerPoint::getIns();
    // Dropped, because sampling is still off; the list later starts with {1, 0, 0}.
    sampler.AppendPoint({9, 9, 9});  // not enabled yet
    sampler.enableSamplePoint = true;
    sampler.AppendPoint({1, 0, 0});
    sampler.AppendPoint({2, 0, 0});
    sampler.Update();
    // The first Update() has made a sphere for each point, numbered from 0. The next one takes the
    // moved sphere's place over into the second point.
    SceneObject::Find("SamperPoint1")->GetTransform().SetPosition({5, 6, 7});
    sampler.Update();
    EXPECT_EQ(sampler.points, (std::vector<Vector3>{{1, 0, 0}, {5, 6, 7}}));
    EXPECT_EQ(sampler.GetPointViewAt(2), nullptr);
    // Turning the view off removes the spheres but keeps the points.
    sampler.viewPoint = false;
    sampler.Update();
    EXPECT_EQ(SceneObject::Find("SamperPoint0"), nullptr);
    EXPECT_EQ(sampler.Count(), 2);
}

TEST_F(DebugAidsTest, AGuiButtonIsThereWhileItIsAskedFor) {
    struct Tool : engine::Component {
        // The button has no object in the tool's hands: it exists because it is asked for in each
        // frame, and the call returns true once after a tap.
        void OnFrame() override { clicks += engine::Gui::Button({20, 20, 200, 50}, "go") ? 1 : 0; }
        int clicks = 0;
    };
    Tool& tool = SceneObject::Create().Add<Tool>();
    // The button has to be on the screen before it can be tapped.
    RunFrames(2);
    Tap("Gui/Button");
    RunFrames(2);
    EXPECT_EQ(tool.clicks, 1);
    tool.SetEnabled(false);
    // A disabled tool no longer asks, so the button is hidden. Its object can still be found.
    RunFrames();
    EXPECT_FALSE(SceneObject::Find("Gui/Button")->ActiveInHierarchy());
}

// A verdict falls with the sixth sample of a round, and the next round starts without the old
// samples. 16.9 is too low and 17.0 is not, so the middle round stays silent between two alarms.
TEST(LowFpsWatch, JudgesEachRoundOfSixSamples) {
    LowFpsWatch watch;
    std::string verdicts;
    for (const float fps : {16.9f, 17.0f, 12.0f}) {
        for (int i = 0; i < 6; ++i) verdicts += watch.AddSample(fps) ? '!' : '.';
    }
    EXPECT_EQ(verdicts, ".....!...........!");
}

}  // namespace
}  // namespace game
