/*
 * Drives the connection component against a local server process and checks pings, login, loss
 * reports, server switching, the time limit per frame and who gets a message in which order. The
 * Online fixture advances the game by frames; arriving messages reach OnMessage, which answers
 * with the next login step, while EventNotes collects connection events. Tests steer the server
 * with text orders and the device with overrides. Clock, game state, session fields and delegates
 * belong to the process, so changes to them reach beyond one test.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <array>
#include <stdexcept>
#include <string>
#include <vector>

#include "core/events/EventMgr.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/GameStateMgr.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/lua/Describe.h"
#include "engine/scene/World.h"
#include "engine/system/Device.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/MessageFields.h"
#include "net/messages/MessageText.h"
#include "net/messages/NetMsgEventManager.h"
#include "net/messages/WorldMessages.h"
#include "net/socket/CSymmetricEncrypt.h"
#include "net/socket/Connection.h"
#include "net/socket/NetManager.h"
#include "net/socket/NetWorkUtils.h"
#include "net/socket/Session.h"
#include "tests/net/Account.h"
#include "tests/net/ServerProcess.h"

namespace game {
namespace {

using Names = std::vector<std::string>;

/// Notes the events of the connection.
class EventNotes : public engine::Component {
public:
    // The first argument is the event's number, which is all that the tests count.
    void onEvent(const engine::Args& event) { events.push_back(event->front().Number<int>()); }
    std::vector<int> events;
};

/// The connection on a scene object, the local server, and a player who logs in by herself.
class Online : public testing::Test {
public:
    Online() {
        // The constructor runs for every test, but the static keeps the type from being described
        // more than once.
        static const bool isDescribed = [] {
            engine::Describe<EventNotes>("EventNotes").Method<&EventNotes::onEvent>("onEvent");
            return true;
        }();
        EXPECT_TRUE(isDescribed);
        DefineSessionKeys();
        Session::crossToken.Set([] { return 0; });
        for (const int event : kEvents) {
            EventMgr::Instance().RegistEventListener(event, object_.get());
        }
        for (const std::uint8_t category : {MC_Login, MC_World}) {
            NetMsgEventManager::Instance().RegistEvent(category, "test", onMessage_);
        }
    }
    ~Online() override {
        for (const std::uint8_t category : {MC_Login, MC_World}) {
            NetMsgEventManager::Instance().RemoveEvent(category, "test", onMessage_);
        }
        for (const int event : kEvents) {
            EventMgr::Instance().RemoveEventListener(event, object_.get());
        }
        // Listeners and handlers are removed first, while the object and onMessage_ still exist.
        // The object is then destroyed at once, before the server, which as the first member goes
        // last.
        engine::DestroyNow(object_.get());
        engine::DeletePending();
        Session::m_ChangeServer = false;
    }

    void Frames(int count = 1) {
        while (count-- > 0) {
            // The clock moves first and network traffic settles next, so that what the server sent
            // is there when the components run. Queued events go out last, which is why some tests
            // add frames before counting them.
            engine::Time::NextFrame();
            engine::Lockstep::SettleAll();
            engine::World::RunStarts();
            engine::World::RunFrame();
            engine::Routines::RunFrame();
            EventMgr::Instance().OnUpdate();
        }
    }
    // A frame lasts 1/64 second on the fixed clock, so Seconds(0.2f) makes 12 frames.
    void Seconds(float seconds) { Frames(static_cast<int>(seconds * 64)); }
    void Connect() {
        net_.StartConnect("127.0.0.1", server_.Port("game"));
        // This one frame is enough to connect and handle the server's greeting.
        Frames();
    }

    void LogIn() { account_ = Account::LogIn(server_); }

    /// Notes each message, and takes the next step on the way into the game.
    void OnMessage(MsgPacket& packet) {
        const std::string text = MessageText(packet);
        // The text starts with the message's name; without a space, find gives npos and the whole
        // text is kept.
        messages_.push_back(text.substr(0, text.find(' ')));
        if (packet.msgCate != MC_Login) return;
        if (packet.msgID == MsgConfirmEncrypt::Id) {
            // Set before the first request goes out, so that it already applies to that request.
            net_.m_bEncrypt = true;
            // Without LogIn the token is 0 and the exchange stops after the greeting, which leaves
            // the line open but idle.
            if (account_.token == 0) return;
            Send(MsgEnterServerRequest{.aid = account_.id, .token = account_.token});
        } else if (packet.msgID == MsgEnterServerResponse::Id) {
            const auto entered = Pop<MsgEnterServerResponse>(packet);
            // A new account has no character and creates one first; on later connections the same
            // account goes straight in with its first character.
            if (entered.PlayerList.empty()) {
                Send(MsgCreatePlayerRequest{.PlayerName = "Ann", .career = 1, .gender = 1});
            } else {
                Send(MsgEnterGameRequest{.pid = entered.PlayerList[0].pid});
            }
        } else if (packet.msgID == MsgCreatePlayerResponse::Id) {
            Send(MsgEnterGameRequest{.pid = Pop<MsgCreatePlayerResponse>(packet).pid});
        }
    }

    int Count(int event) { return static_cast<int>(std::ranges::count(notes_.events, event)); }
    int Closes() { return Count(EventNameDefine::EVENT_SOCKET_CLOSE); }
    std::string Faults() {
        // The status is cut from "faults" on, so "faults=0 first=" means that the server had
        // nothing to object to.
        const std::string status = server_.Ask("status");
        return status.substr(status.find("faults"));
    }

    static constexpr std::array kEvents = {EventNameDefine::EVENT_SOCKET_CLOSE,
                                           EventNameDefine::EVENT_UPDATE_MSG};

    ServerProcess server_;
    // Declared before the two components, since both references are obtained from this object.
    engine::Handle<engine::SceneObject> object_ = &engine::SceneObject::Create("GameMain");
    NetManager& net_ = object_->Add<NetManager>();
    EventNotes& notes_ = object_->Add<EventNotes>();
    NetMsgEventHandler onMessage_ =
        NetMsgEventHandler::Closure([this](MsgPacket& packet) { OnMessage(packet); });
    Names messages_;
    Account account_;
};

TEST_F(Online, PingsAndGivesUpASilentServer) {
    EXPECT_EQ(net_.GetSocketIPAndPort(), "");
    Connect();
    EXPECT_EQ(messages_, Names{"MsgConfirmEncrypt"});
    EXPECT_EQ(Count(EventNameDefine::EVENT_UPDATE_MSG), 1);
    Seconds(21);
    // Pings go out every five seconds, so 21 seconds bring the four answers of 5, 10, 15 and 20.
    EXPECT_EQ(messages_, (Names{"MsgConfirmEncrypt", "MsgPong", "MsgPong", "MsgPong", "MsgPong"}));
    // A ping is a bare header, so four of them are everything that was sent.
    EXPECT_EQ(net_.m_nSendDataAll, 4 * MsgDef::s_new_msg_head_len);

    server_.Ask("pongs off");
    // While a map loads, silence does not end the line; the 16 seconds still count, so the first
    // frame in InGame closes it.
    GameStateMgr::setState(GameState::Loading);
    Seconds(16);
    EXPECT_TRUE(net_.isNetWorking());
    GameStateMgr::setState(GameState::InGame);
    Frames();
    EXPECT_FALSE(net_.isNetWorking());
    EXPECT_EQ(Closes(), 1);
    EXPECT_EQ(Faults(), "faults=0 first=");
}

TEST_F(Online, ADoubtfulLineIsCheckedAtOnce) {
    // One second more than the 15 after which a silent line is given up, so surviving it means
    // more than a late timeout.
    constexpr float kStays = 16;
    // After a long sleep or a change of network the line gets about 3 seconds to answer instead of
    // 15; a sleep of one second is no reason to check. With answers delayed by 3.2 seconds and 6
    // seconds before the sleep, the ping sent at 5 is answered at 8.2, within the 3 seconds after
    // the sleep. That answer must not count, and the one to the new ping comes too late.
    const struct {
        const char* name;
        const char* order;
        float before;                                // seconds between the order and the change
        std::pair<const char*, const char*> change;  // of the device
        GameState state;
        float lasts;  // seconds
    } cases[] = {
        {"a sleep", "pongs on", 0, {"sleep", "60"}, GameState::InGame, kStays},
        {"a hitch on a dead line", "pongs off", 0, {"sleep", "1"}, GameState::InGame, 15},
        {"a sleep, and a dead line", "pongs off", 0, {"sleep", "60"}, GameState::InGame, 3},
        {"only an older ping is answered", "delay 3.2", 6, {"sleep", "60"}, GameState::InGame, 3},
        {"while a map loads", "pongs off", 0, {"sleep", "60"}, GameState::Loading, kStays},
        {"another network", "pongs on", 0, {"network", "mobile"}, GameState::InGame, kStays},
        {"no network", "pongs off", 0, {"network", "none"}, GameState::InGame, 3.5f},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        GameStateMgr::setState(c.state);
        // The start is fixed to "lan", so that "mobile" and "none" are real changes.
        engine::Device::Override("network", "lan");
        Connect();
        messages_.clear();
        while (messages_.empty()) Frames();  // until the first pong
        notes_.events.clear();
        server_.Ask(c.order);
        Seconds(c.before);
        // Taken after the waiting time, so that lasts is measured from the change of the device.
        const float start = engine::Time::Game();
        const auto seconds = [start] { return engine::Time::Game() - start; };
        engine::Device::Override(c.change.first, c.change.second);
        while (net_.isNetWorking() && seconds() < kStays) Frames();
        EXPECT_NEAR(seconds(), c.lasts, 0.6f);
        // The loss is seen before its event has gone out; two more frames let it arrive.
        Frames(2);
        EXPECT_EQ(Closes(), c.lasts < kStays ? 1 : 0);
        // The server is the same for all cases, so both orders are undone before the next
        // connection.
        for (const char* order : {"pongs on", "delay 0"}) server_.Ask(order);
    }
    engine::Device::Override("network", "");
}

TEST_F(Online, PingsThatTheServerHasLeftOutDoNotEndTheLine) {
    // Missing answers must not be charged to later pings. One case leaves out the answer to one
    // ping and changes the network at once; the other leaves out two and lets 6 seconds pass, time
    // for a ping that is answered again.
    const struct {
        int leftOut;
        float later;  // seconds until the device changes its network
    } cases[] = {{1, 0}, {2, 6}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.leftOut);
        engine::Device::Override("network", "lan");
        Connect();
        messages_.clear();
        while (messages_.empty()) Frames();  // until the first pong
        server_.Ask("pongs off");
        // 5.2 or 10.2 seconds: the 0.2 takes the silence just past the last ping that is to stay
        // unanswered.
        Seconds(static_cast<float>(c.leftOut) * 5 + 0.2f);
        server_.Ask("pongs on");
        Seconds(c.later);
        engine::Device::Override("network", "mobile");
        // Longer than the 3 seconds in which a failed check would have ended the line.
        Seconds(4);
        EXPECT_TRUE(net_.isNetWorking());
    }
    engine::Device::Override("network", "");
}

TEST_F(Online, EveryConnectionLostDuringTheLoginIsReportedOnce) {
    server_.Ask("life off");  // so that each way into the game takes the same bytes
    LogIn();
    Connect();
    Frames(10);
    const Names way = {"MsgConfirmEncrypt", "MsgEnterServerResponse", "MsgCreatePlayerResponse",
                       "MsgEnterGameResponse", "MsgPlayerEnterGameNotify"};
    EXPECT_EQ(messages_, way);
    // The first login includes creating a character, so its bytes are no measure for the cuts
    // below.
    const std::int32_t first = net_.m_nGetDataAll;
    Connect();  // again: the character is there now
    Frames(10);
    const std::int32_t whole = net_.m_nGetDataAll - first;
    // Guards the loop: with a tiny total it would cut hardly anywhere and still pass.
    ASSERT_GT(whole, 200);

    // Steps of three bytes put the cut before the first byte, inside headers and inside payloads,
    // up to just short of the complete login.
    for (std::int32_t after = 0; after < whole; after += 3) {
        SCOPED_TRACE(after);
        notes_.events.clear();
        // What the server says first waits until the cut is ordered.
        server_.Ask("delay 0.02");
        Connect();
        server_.Ask("delay 0");
        server_.Ask("cut " + std::to_string(after));
        const std::int32_t before = net_.m_nGetDataAll;
        for (int i = 0; i < 20 && net_.isNetWorking(); ++i) Frames();
        EXPECT_FALSE(net_.isNetWorking());
        // Every byte sent before the cut has been read and counted, and none beyond it.
        EXPECT_EQ(net_.m_nGetDataAll - before, after);
        Frames(2);
        EXPECT_EQ(Closes(), 1);
    }
    EXPECT_EQ(Faults(), "faults=0 first=");
}

TEST_F(Online, OnlyALostConnectionIsReported) {
    // An end caused on this side, by closing or reconnecting, raises no event. An end from the
    // server, or a close because of bad data, raises exactly one.
    const struct {
        const char* name;
        void (*end)(Online&);
        int closes;
    } cases[] = {
        {"closed here", [](Online& o) { o.net_.ClearConnect(); }, 0},
        {"replaced", [](Online& o) { o.Connect(); }, 0},
        {"garbage", [](Online& o) { o.server_.Ask("garbage 303030303030"); }, 1},
        {"last words, then the end",
         [](Online& o) {
             o.messages_.clear();
             o.server_.Ask("send 300 MsgSyncFloatNoticeNotify");
             o.server_.Ask("cut 1000000");
             o.Frames();
             o.server_.Ask("cut");
             o.Frames();
             // The messages sent before the end must all be handled, although the connection is
             // gone behind them.
             EXPECT_EQ(o.messages_.size(), 300u);
         },
         1},
        {"a key that does not exist",
         [](Online& o) {
             engine::LogCapture log;
             o.server_.Ask(R"(send MsgConfirmEncrypt {"EncryptID": 2, "KeyID": 999})");
             o.Frames();
             // The unknown key leaves one line in the log, and the connection is given up as if it
             // had been lost.
             EXPECT_EQ(log.Take().size(), 1u);
         },
         1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Connect();
        ASSERT_TRUE(net_.isNetWorking());
        notes_.events.clear();
        c.end(*this);
        Frames(3);
        EXPECT_EQ(Closes(), c.closes);
    }
    // A connection that never came about cannot be lost, so neither a refusal nor an unknown host
    // raises an event, even after 20 seconds.
    server_.Ask("refuse on");
    notes_.events.clear();
    Connect();
    Seconds(20);
    EXPECT_FALSE(net_.isNetWorking());
    EXPECT_EQ(notes_.events, std::vector<int>{});
    engine::LogCapture log;
    // The top-level name "invalid" is reserved and never resolves; unlike the refusal, the failed
    // lookup is expected to leave one log line.
    net_.StartConnect("no.such.host.invalid", 1);
    Seconds(20);
    EXPECT_FALSE(net_.isNetWorking());
    EXPECT_EQ(notes_.events, std::vector<int>{});
    EXPECT_EQ(log.Take().size(), 1u);
}

TEST_F(Online, ASwitchOfServersSendsItsOwnFirstMessage) {
    Session::m_ChangeServer = true;
    // The cast makes a port above 32767 negative, 40000 becoming -25536, and the connection must
    // still find it.
    net_.StartConnect("127.0.0.1", static_cast<std::int16_t>(server_.Port("cross")));
    Frames(4);
    // No token is set, so OnMessage sends nothing; the second answer is due to the message that
    // the component sends by itself.
    EXPECT_EQ(messages_, (Names{"MsgConfirmEncrypt", "MsgEnterCrossGameExResponse"}));
    // An ordinary connection raises this event once, as the ping test shows; a switch of servers
    // must not.
    EXPECT_EQ(Count(EventNameDefine::EVENT_UPDATE_MSG), 0);

    // The way home waits until the scripts let it go on.
    LogIn();
    Session::mLoginSvrInfo->serverIp = "127.0.0.1";
    Session::mLoginSvrInfo->serverPort = server_.Port("game");
    messages_.clear();
    Connect();
    Frames(4);
    // Connected and four frames on, the switch is still pending, since m_GotoLoginServer has not
    // been set yet.
    EXPECT_TRUE(Session::m_ChangeServer);
    Session::m_GotoLoginServer = true;
    Frames(4);
    EXPECT_FALSE(Session::m_ChangeServer);
    EXPECT_EQ(Faults(), "faults=0 first=");
}

TEST_F(Online, ABurstIsSpreadOverFrames) {
    Connect();
    messages_.clear();
    server_.Ask("send 50 MsgSyncFloatNoticeNotify");
    // Time and traffic move without running the component, so the whole burst is waiting when the
    // loop starts.
    engine::Time::NextFrame();
    engine::Lockstep::SettleAll();
    engine::Time::Start();  // with the fixed clock a frame has all the time it needs
    net_.MaxTimePerFrame = 0;
    for (std::size_t frame = 1; frame <= 50; ++frame) {
        // With no time allowed, a frame still handles one message, so the burst shrinks steadily
        // and never stalls.
        net_.OnFrame();
        EXPECT_EQ(messages_.size(), frame);
    }
    // Back to the fixed clock, on which Seconds and the later tests rely.
    engine::Time::Start(1.0f / 64);
}

TEST_F(Online, AMessageGoesToScriptsFirst) {
    Connect();
    Names roads;
    // One key made of category and id serves both lists, the one for scripts and the one that
    // keeps messages from native handlers.
    const std::int32_t key = NetWorkUtils::LuaMakeId(MC_World, MsgSyncFloatNoticeNotify::Id);
    LuaComponent::GetData = decltype(LuaComponent::GetData)::Closure([&](std::int32_t given) {
        EXPECT_EQ(given, key);
        roads.push_back(fmt::format("scripts {}", NetWorkUtils::Pop_int16()));
    });
    NetManager::m_NetworkFunc = decltype(NetManager::m_NetworkFunc)::Closure(
        [&](std::uint8_t, const std::shared_ptr<MsgPacket>& packet) {
            roads.push_back(fmt::format("hook {}", packet->PopShort()));
        });
    const NetMsgEventHandler native = NetMsgEventHandler::Closure(
        [&](MsgPacket& packet) { roads.push_back(fmt::format("native {}", packet.PopShort())); });
    NetMsgEventManager::Instance().RegistEvent(MC_World, "native", native);

    // The numbers show who shares a read position. Scripts take 5 from the packet and the hook
    // goes on with 6; without scripts the hook gets 5. Native handlers start at the beginning
    // again and read 5 in either case. Keeping a message from them does not affect the hook.
    const struct {
        const char* name;
        bool toScripts;
        bool keptFromNative;
        Names roads;
    } cases[] = {
        {"native only", false, false, {"hook 5", "native 5"}},
        {"all", true, false, {"scripts 5", "hook 6", "native 5"}},
        {"scripts only", true, true, {"scripts 5", "hook 6"}},
        {"the hook alone", false, true, {"hook 5"}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        if (c.toScripts) NetWorkUtils::AddLuaMsgId(key);
        if (c.keptFromNative) NetWorkUtils::AddIgnoreCSMsgId(key);
        server_.Ask(R"(send MsgSyncFloatNoticeNotify {"type": 5, "prorioty": 6})");
        Frames();
        EXPECT_EQ(std::exchange(roads, {}), c.roads);
        NetWorkUtils::RemoveLuaMsgId(key);
        NetWorkUtils::RemoveIgnoreCSMsgId(key);
    }
    // The closures refer to locals of this test, so none of them may remain set after it.
    NetMsgEventManager::Instance().RemoveEvent(MC_World, "native", native);
    NetManager::m_NetworkFunc = nullptr;
    LuaComponent::GetData = nullptr;
}

TEST_F(Online, AMessageAtWhichAScriptFailsReachesTheOthers) {
    Connect();
    messages_.clear();
    NetWorkUtils::AddLuaMsgId(NetWorkUtils::LuaMakeId(MC_World, MsgSyncFloatNoticeNotify::Id));
    int hooked = 0;
    LuaComponent::GetData = decltype(LuaComponent::GetData)::Closure(
        [](std::int32_t) { throw std::runtime_error("as asked"); });
    NetManager::m_NetworkFunc = decltype(NetManager::m_NetworkFunc)::Closure(
        [&](std::uint8_t, const std::shared_ptr<MsgPacket>&) {
            // Counted before the throw, so that a 1 proves the hook ran although the script had
            // failed before it.
            ++hooked;
            throw std::runtime_error("as asked");
        });
    server_.Ask("send MsgSyncFloatNoticeNotify");
    Frames();
    EXPECT_EQ(hooked, 1);
    // The native handler is the last in line and still gets the message after both failures.
    EXPECT_EQ(messages_, Names{"MsgSyncFloatNoticeNotify"});
}

}  // namespace
}  // namespace game
