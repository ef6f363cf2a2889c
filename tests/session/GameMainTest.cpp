#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "core/Doors.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventMgr.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/GameStateMgr.h"
#include "core/frame/Updater.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/system/Device.h"
#include "engine/system/Input.h"
#include "net/NetDoors.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/MessageFields.h"
#include "net/messages/NetMsgEventManager.h"
#include "net/socket/NetManager.h"
#include "session/GameMain.h"
#include "session/Global.h"
#include "session/SessionDoors.h"
#include "session/SessionWindows.h"
#include "session/WaitClock.h"
#include "tests/net/Account.h"
#include "tests/net/ServerProcess.h"

namespace game {
namespace {

using Notes = std::vector<std::string>;

/// Texts by their numbers.
class NumberTexts : public Texts {
public:
    std::string Get(int id) const override { return std::to_string(id); }
};

/// Notes what is asked for: "show 357 2 86213 5 True", with the objects and actions left out.
class NotedWindows : public Windows {
public:
    explicit NotedWindows(Notes& notes) : notes_(notes) {}
    void Show(int window, int mode, const engine::ValueList& parameters) override {
        std::string note = fmt::format("show {} {}", window, mode);
        for (const engine::Value& parameter : parameters) {
            if (parameter.Is<engine::Handle<engine::Object>>()) continue;
            if (const auto* action = parameter.If<engine::Action>()) {
                ok = *action;
            } else {
                note += " " + parameter.Text();
            }
        }
        notes_.push_back(note);
        shown.insert(window);
    }
    void Close(int window) override {
        if (shown.erase(window) > 0) notes_.push_back(fmt::format("close {}", window));
    }
    bool IsShown(int window) const override { return shown.contains(window); }
    bool CloseLast() override { return std::exchange(hasLast, false); }
    void AddNotice(float delay, int type, const std::string& text) override {
        notes_.push_back(fmt::format("notice {} {} {}", delay, type, text));
    }

    std::set<int> shown;
    engine::Action ok;  // of the last window that has one
    bool hasLast = false;

private:
    Notes& notes_;
};

class NotedPlatform : public Platform {
public:
    explicit NotedPlatform(Notes& notes) : notes_(notes) {}
    void SwitchAccount() override { notes_.push_back("another account"); }
    void AskToExit() override { notes_.push_back("exit?"); }
    void Report(PlatformConfig what) override {
        notes_.push_back(fmt::format("report {}", static_cast<int>(what)));
    }

private:
    Notes& notes_;
};

/// The session on its connection, the local server, and a player who is led by what the login
/// window, the loading window and the scripts do.
class Stay : public testing::Test {
public:
    Stay() {
        NetDoors::getDataForLua = decltype(NetDoors::getDataForLua)::To<&AskForKeys>();
        Doors::texts = std::make_unique<const NumberTexts>();
        SessionDoors::windows = std::make_unique<NotedWindows>(notes_);
        SessionDoors::platform = std::make_unique<NotedPlatform>(notes_);
        NetMsgEventManager::Instance().RegistEvent(MC_Login, "test", onMessage_);
        GameStateMgr::setState(GameState::Login);
        Session::mLoginSvrInfo->serverIp = "127.0.0.1";
        Session::mLoginSvrInfo->serverPort = server_.Port("game");
        Frames();
    }
    ~Stay() override {
        NetMsgEventManager::Instance().RemoveEvent(MC_Login, "test", onMessage_);
        engine::DestroyNow(object_.get());
        engine::FreeBuried();
        SessionDoors::windows = std::make_unique<Windows>();
        SessionDoors::platform = std::make_unique<Platform>();
        WaitClock::Stop();
        Session::m_ChangeServer = false;
    }

    void Frames(int count = 1) {
        while (count-- > 0) {
            engine::Time::NextFrame();
            engine::Lockstep::SettleAll();
            engine::Input::NextFrame();
            engine::World::RunStarts();
            Updater::Instance().OnUpdate();
            EventMgr::Instance().OnUpdate();
            engine::World::RunFrame();
            engine::Routines::RunFrame();
        }
    }
    void Seconds(float seconds) { Frames(static_cast<int>(seconds * 64)); }

    float SecondsUntilNote() {
        const float start = engine::Time::Game();
        for (int i = 0; notes_.empty() && i < 64 * 20; ++i) Frames();
        return engine::Time::Game() - start;
    }

    void OnMessage(MsgPacket& packet) {
        const bool isLogin = GameStateMgr::getState() == GameState::Login;
        if (packet.msgID == MsgConfirmEncrypt::Id && isLogin) {
            net_.m_bEncrypt = true;
            Send(MsgEnterServerRequest{.aid = Session::mLoginSvrAid,
                                       .token = Session::mLoginSvrToken});
        } else if (packet.msgID == MsgEnterServerResponse::Id && isLogin) {
            const auto entered = Pop<MsgEnterServerResponse>(packet);
            if (entered.PlayerList.empty()) {
                Send(MsgCreatePlayerRequest{.PlayerName = "Ann", .career = 1, .gender = 1});
            } else {
                Send(MsgEnterGameRequest{.pid = entered.PlayerList[0].pid});
            }
        } else if (packet.msgID == MsgCreatePlayerResponse::Id) {
            const std::int64_t pid = Pop<MsgCreatePlayerResponse>(packet).pid;
            session_.SetCharInfo(pid, 1, "Ann", 1, 1, 1, 1, 0, 0, 0, 0, 0, 0, "");
            Send(MsgEnterGameRequest{.pid = pid});
        } else if (packet.msgID == MsgPlayerEnterGameNotify::Id) {
            notes_.push_back("in");
            GameStateMgr::setState(GameState::InGame);
            SessionDoors::windows->Close(SessionWindows::kWait);
            WaitClock::Stop();  // as the popup does when it closes
        }
    }
    void Enter() {
        const Account account = Account::LogIn(server_);
        Session::mLoginSvrAid = account.id;
        Session::mLoginSvrToken = account.token;
        net_.StartConnect("127.0.0.1", server_.Port("game"));
        Frames(10);
        ASSERT_EQ(Take(), Notes{"in"});
    }

    Notes Take() { return std::exchange(notes_, {}); }
    void Raise(int event) {
        EventMgr::Instance().SendEvent(event);
        Frames();
    }
    std::string Faults() {
        const std::string status = server_.Ask("status");
        return status.substr(status.find("faults"));
    }

    Notes notes_;
    ServerProcess server_;
    engine::Handle<engine::SceneObject> object_ = &engine::SceneObject::Create("GameMain");
    Global& global_ = object_->Add<Global>();
    NetManager& net_ = object_->Add<NetManager>();
    GameMain& session_ = object_->Add<GameMain>();
    NetMsgEventHandler onMessage_ =
        NetMsgEventHandler::Closure([this](MsgPacket& packet) { OnMessage(packet); });
};

const std::string kAttempt = "show 50 3 9";

TEST_F(Stay, ComesBackToTheGameAfterACut) {
    session_.reconnectCount = 3;  // of a stay that ended otherwise
    Enter();
    for (int i = 0; i < 3; ++i) {  // each time it works it may fail again
        server_.Ask("cut");
        Frames(12);
        EXPECT_EQ(Take(), (Notes{kAttempt, "in", "close 50"}));
        EXPECT_EQ(session_.reconnectCount, 0);
        EXPECT_TRUE(session_.mCurSocketCloseAndNeedReLoad);
    }
    Seconds(20);  // and no time-out is left over
    EXPECT_EQ(Take(), Notes{});
    EXPECT_TRUE(net_.isNetWorking());
    EXPECT_EQ(Faults(), "faults=0 first=");
}

TEST_F(Stay, FiveAttemptsThenTheWayBack) {
    Enter();
    server_.Ask("refuse on");
    server_.Ask("cut");
    Frames(3);
    for (int attempt = 1; attempt <= 5; ++attempt) {
        SCOPED_TRACE(attempt);
        EXPECT_EQ(Take(), Notes{kAttempt});
        EXPECT_EQ(session_.reconnectCount, attempt);
        EXPECT_NEAR(SecondsUntilNote(), 9, 0.1);
    }
    EXPECT_EQ(Take(), (Notes{"close 50", "show 357 2 86213 5 True"}));
    EXPECT_EQ(session_.reconnectCount, 0);
    Seconds(20);
    EXPECT_EQ(Take(), Notes{});
    static_cast<NotedWindows&>(*SessionDoors::windows).ok();
    EXPECT_EQ(Take(), Notes{"another account"});

    // The server is back for the third attempt of the next time.
    server_.Ask("refuse off");
    GameStateMgr::setState(GameState::Login);
    Enter();
    server_.Ask("refuse on");
    server_.Ask("cut");
    Seconds(17);
    server_.Ask("refuse off");
    EXPECT_EQ(Take(), (Notes{kAttempt, kAttempt}));
    Seconds(2);
    EXPECT_EQ(Take(), (Notes{kAttempt, "in", "close 50"}));
    EXPECT_EQ(session_.reconnectCount, 0);
}

TEST_F(Stay, OutsideThePlayALostConnectionIsTold) {
    constexpr int kClosed = EventNameDefine::EVENT_SOCKET_CLOSE;
    constexpr int kTimeOut = EventNameDefine::EVENT_SOCKET_CONNECTION_TIME_OUT;
    const struct {
        const char* name;
        int event;
        GameState state;
        bool isOwn;  // this client has closed the connection itself
        bool isPreparing;
        Notes notes;
    } cases[] = {
        {"login", kClosed, GameState::Login, false, false, {"show 357 2 86213 5"}},
        {"story", kClosed, GameState::GameStory, false, false, {"show 357 2 86213 5"}},
        {"loading",
         kClosed,
         GameState::Loading,
         false,
         false,
         {"another account", "notice 1 4 88005"}},
        {"own close", kClosed, GameState::InGame, true, false, {}},
        {"time-out", kTimeOut, GameState::Login, false, false, {"show 357 2 86213 5 False"}},
        {"time-out before the login",
         kTimeOut,
         GameState::Login,
         false,
         true,
         {"show 357 2 88005 5"}},
    };
    auto& windows = static_cast<NotedWindows&>(*SessionDoors::windows);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        GameStateMgr::setState(c.state);
        session_.mJumpCloseSocket = c.isOwn;
        if (c.isPreparing) windows.shown.insert(SessionWindows::kPrepare);
        Raise(c.event);
        EXPECT_EQ(Take(), c.notes);
        EXPECT_FALSE(session_.mJumpCloseSocket);
        windows.shown.clear();
    }
}

TEST_F(Stay, ARefusalEndsTheAttempts) {
    Enter();
    Session::mLoginSvrToken = 1;
    server_.Ask("cut");
    Seconds(30);
    EXPECT_EQ(Take(), (Notes{kAttempt, "close 50", "show 357 2 86213 5 False"}));
    EXPECT_FALSE(net_.isNetWorking());
}

TEST_F(Stay, AKickLeadsToTheLogin) {
    Enter();
    server_.Ask("send MsgBeKicked");
    Frames();
    server_.Ask("cut");
    Frames(12);
    EXPECT_EQ(Take(), Notes{"show 51 1 89833 5"}) << "and no way back past whoever came instead";
    EXPECT_FALSE(net_.isNetWorking());
    static_cast<NotedWindows&>(*SessionDoors::windows).ok();
    Seconds(0.9f);
    EXPECT_EQ(Take(), Notes{});
    Seconds(0.2f);
    EXPECT_EQ(Take(), Notes{"another account"});
}

TEST_F(Stay, GoesToACrossServerAndHome) {
    Enter();
    session_.CrossServer("127.0.0.1", static_cast<std::int16_t>(server_.Port("cross")), "Fair");
    Frames(10);
    EXPECT_TRUE(net_.isNetWorking());
    EXPECT_TRUE(net_.m_bEncrypt);
    EXPECT_EQ(net_.GetSocketIPAndPort(), server_.Ask("cross"));

    session_.BackToCS();
    Frames(10);
    EXPECT_EQ(net_.GetSocketIPAndPort(), server_.Ask("game"));
    EXPECT_EQ(Take(), Notes{"show 50 2 999.9"});
    // The scripts choose the character again.
    session_.backCSFlag = false;
    Send(MsgEnterGameRequest{.pid = Session::mLoginCharInfo->pid});
    Frames(3);
    EXPECT_EQ(Take(), (Notes{"in", "close 50"}));
    EXPECT_EQ(Faults(), "faults=0 first=");
}

TEST_F(Stay, AnotherAccountStartsAtTheLogin) {
    Enter();
    SessionDoors::windows->Show(SessionWindows::kInGame, 1, {});
    int goodbyes = 0;
    const auto count = EventConnLuaHandler::Closure([&](const DataPacket::Pointer& packet) {
        EXPECT_EQ(packet, nullptr);
        ++goodbyes;
    });
    EventConnLua::Instance().RegistEvent(EventNameDefine::EVENT_LOGOUT_GAME, "test", count);
    session_.OnAccoutSwitch();
    Seconds(1.1f);
    EXPECT_EQ(Take(), (Notes{"show 2 1", "close 2", "show 1 1 2"}));
    EXPECT_EQ(goodbyes, 1);
    EXPECT_FALSE(net_.isNetWorking());
    EventConnLua::Instance().RemoveEvent(EventNameDefine::EVENT_LOGOUT_GAME, "test", count);
}

TEST_F(Stay, ThePlatformHearsOfEachStepOnce) {
    const auto changeLevel = [](int kind, int level) {
        EventConnLua& bus = EventConnLua::Instance();
        bus.PopDataPacket()->SetInt(kind).SetInt(level - 1).SetInt(level);
        bus.SendEvent(EventNameDefine::EVENT_PLAYER_INFO_CHANGED);
    };
    GameMain::IsFirstEnterGameFage = true;
    session_.UpDataGameRoleInfo(PlatformConfig::OP_ENTER_GAME, 1);
    session_.UpDataGameRoleInfo(PlatformConfig::OP_ENTER_GAME, 1);
    changeLevel(11, 8);  // nobody plays yet
    GameStateMgr::setState(GameState::InGame);
    changeLevel(6, 8);
    changeLevel(11, 9);
    EXPECT_EQ(Take(), (Notes{"report 2", "report 3"}));
    EXPECT_EQ(Session::mLoginCharInfo->level, 9);
}

TEST_F(Stay, KeysOpenAndCloseWindows) {
    auto& windows = static_cast<NotedWindows&>(*SessionDoors::windows);
    const auto press = [this](std::vector<const char*> keys) {
        for (const char* key : keys) engine::Input::PostKey(key, true);
        Frames();
        for (const char* key : keys) engine::Input::PostKey(key, false);
        Frames();
        return Take();
    };
    EXPECT_EQ(press({"Escape"}), Notes{"exit?"});
    windows.hasLast = true;
    EXPECT_EQ(press({"Escape"}), Notes{});
    EXPECT_EQ(press({"Left Ctrl", "Return"}), Notes{});
    EXPECT_EQ(press({"Return"}), Notes{"show 52 2"});

    session_.ExitPopPanel();
    session_.ExitPopPanel();
    EXPECT_EQ(Take(), (Notes{"show 51 2 89832 2", "close 51"}));
}

TEST_F(Stay, ScriptsClearUpEveryTenMinutes) {
    Notes queries;
    SessionDoors::scriptData = decltype(SessionDoors::scriptData)::Closure(
        [&](const std::string& query) -> DataPacket::Pointer {
            queries.push_back(query);
            return nullptr;
        });
    session_.mLastLuaGCTime = DateTime::Now() + -599.5;
    Frames();
    EXPECT_EQ(queries, Notes{});
    Seconds(1);
    EXPECT_EQ(queries, Notes{"LuaGC"});
    engine::Device::Override("memory", "short");
    EXPECT_EQ(queries, (Notes{"LuaGC", "OnLowMemory"}));
    SessionDoors::scriptData = nullptr;
}

TEST_F(Stay, TitlesLowerOnTheScreenComeLater) {
    engine::SceneObject& root = engine::SceneObject::Create("titles");
    for (const float height : {2.0f, 5.0f, 3.0f}) {
        engine::SceneObject& title =
            engine::SceneObject::Create(fmt::format("{}", height), &root.GetTransform());
        title.GetTransform().SetPosition({0, height, 0});
        session_.arrGhostTitleUI.emplace_back(&title.GetTransform());
    }
    Seconds(0.2f);
    std::string order;
    for (std::size_t i = 0; i < 3; ++i) order += root.GetTransform().Child(i)->Owner().Name();
    EXPECT_EQ(order, "532");
    engine::DestroyNow(&root);
    Seconds(0.2f);
    EXPECT_TRUE(session_.arrGhostTitleUI.empty());
}

/// Whatever shows a text has a field for its font.
class SomeText : public engine::Component {
public:
    engine::Handle<engine::SceneObject> font;
};

TEST(BattleFonts, ComeFromThePackageWithTheirFont) {
    static const bool isDescribed =
        (engine::Describe<SomeText>("SomeText").Field<&SomeText::font>("font"), true);
    ASSERT_TRUE(isDescribed);
    engine::SceneObject& number = engine::SceneObject::CreateTemplate("number");
    engine::SceneObject::Create("Text", &number.GetTransform()).Add<SomeText>();
    engine::SceneObject& font = engine::SceneObject::CreateTemplate("font");
    SessionDoors::loadBundle = decltype(SessionDoors::loadBundle)::Closure(
        [&](const std::string& path, bool, bool) -> engine::Object* {
            if (path == "ResFile/Font/battlecity") return &font;
            return path == "ResFile/BattleFont_Crt" ? &number : nullptr;
        });
    engine::SceneObject& root = engine::SceneObject::Create("GameMain");
    const GameMain& session = root.Add<GameMain>();
    engine::World::RunStarts();

    const engine::SceneObject* critical =
        session.getFontPrefabByType(static_cast<int>(FontType::Critical));
    ASSERT_NE(critical, nullptr);
    EXPECT_FALSE(critical->ActiveInHierarchy());
    EXPECT_EQ(critical->GetInChildren<SomeText>(true)->font, &font);
    EXPECT_EQ(session.getFontPrefabByType(static_cast<int>(FontType::Miss)), nullptr);

    SessionDoors::loadBundle = nullptr;
    for (engine::Object* made : {&root, &number, &font}) engine::DestroyNow(made);
    engine::DestroyNow(engine::SceneObject::Find("PreLoadContainer"));
    engine::FreeBuried();
}

TEST_F(Stay, DirectionsTurnClockwiseFromForward) {
    const struct {
        std::size_t step;
        engine::Vector3 way;
    } cases[] = {{0, {0, 0, 1}}, {9, {1, 0, 0}}, {18, {0, 0, -1}}, {27, {-1, 0, 0}}};
    ASSERT_EQ(GameMain::dirArr.size(), 36u);
    for (const auto& c : cases) {
        EXPECT_LT(glm::distance(GameMain::dirArr[c.step], c.way), 1e-6f) << c.step;
    }
}

}  // namespace
}  // namespace game
