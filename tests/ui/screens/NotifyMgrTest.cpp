#include "core/events/EventConnLua.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/GameStateMgr.h"
#include "tests/support/ClientTest.h"
#include "ui/framework/notice/NotifyMgr.h"
#include "ui/framework/windows/UINameEnum.h"

namespace game {
namespace {

struct NotifyMgrTest : ClientTest {
    NotifyMgr& notices = NotifyMgr::Instance();
};

TEST_F(NotifyMgrTest, NoticesDuringLoadingAndStoriesAreShownAfterwards) {
    GameStateMgr::setState(GameState::Loading);
    NotifyMgr::Tell("one");
    notices.AddNotify(NotifyType::TempPropChanged, List({"no channel"}));
    NotifyMgr::Tell("two");
    notices.AddNotify(NotifyType::Function, List({nullptr}));
    notices.ShowWaitNotify();  // a script that is too early
    EXPECT_EQ(Notices(), "");

    for (const GameState state : {GameState::Loading, GameState::GameStory}) {
        GameStateMgr::setState(state);
        NotifyMgr::Tell("one");
        NotifyMgr::Tell("two");
        GameStateMgr::setState(GameState::InGame);
        EXPECT_EQ(Notices(), "one;two;");
    }
}

TEST_F(NotifyMgrTest, ADelayCountsFrames) {
    const struct {
        float delay;
        int frames;
    } cases[] = {{1, 10}, {0.5f, 6}, {-1, 1}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.delay);
        notices.AddNotifyDelay(c.delay, NotifyType::Function, List({"late"}));
        // Only what is due in the one frame is heard.
        notices.SetIgnoreType(4, true);
        RunFrames(c.frames - 1);
        notices.SetIgnoreType(4, false);
        RunFrames();
        notices.SetIgnoreType(4, true);
        EXPECT_EQ(Notices(), "late;");
    }
}

TEST_F(NotifyMgrTest, AnIgnoredTypeIsDroppedUntilTheSessionEnds) {
    notices.SetIgnoreType(4, true);
    EXPECT_TRUE(notices.CheckIgnoreType(4));
    NotifyMgr::Tell("unheard");
    notices.clear();
    NotifyMgr::Tell("heard");
    EXPECT_EQ(Notices(), "heard;");
}

TEST_F(NotifyMgrTest, ScriptsRaiseNoticesByEvent) {
    EventConnLua& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetInt(4).SetString("from a script").SetInt(99);
    bus.SendEvent(EventNameDefine::EVENT_SEND_NOTIFY_MESSAGE);
    bus.PopDataPacket()->SetInt(4);
    bus.SendEvent(EventNameDefine::EVENT_SEND_NOTIFY_MESSAGE);
    bus.PopDataPacket()->SetFloat(0.3f).SetInt(4).SetString("and later");
    bus.SendEvent(EventNameDefine::EVENT_SEND_DELAY_NOTIFY_MESSAGE);
    EXPECT_EQ(Notices(), "from a script;and later;");
}

TEST_F(NotifyMgrTest, AGraveErrorOpensAWindow) {
    const auto none = List({});
    notices.ShowWindowOrNotify({1, "small"}, NotifyType::Function, 0, 0, none);
    EXPECT_FALSE(IsShown(UINameEnum::NorPopPanel));
    notices.ShowWindowOrNotify({4, "grave"}, NotifyType::Function, 0, 0, none);
    EXPECT_TRUE(IsShown(UINameEnum::NorPopPanel));
    EXPECT_EQ(Notices(), "small;");
}

}  // namespace
}  // namespace game
