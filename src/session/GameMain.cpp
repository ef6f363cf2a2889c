#include "session/GameMain.h"

#include <unistd.h>

#include <exception>
#include <utility>

#include "core/Doors.h"
#include "core/config/AppConst.h"
#include "core/config/SystemDefine.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventMgr.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/GameStateMgr.h"
#include "core/time/TimeMgr.h"
#include "core/util/Debuger.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Device.h"
#include "engine/system/Preferences.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/MessageFields.h"
#include "net/messages/NetMsgEventManager.h"
#include "net/socket/NetManager.h"
#include "net/web/HttpManager.h"
#include "net/web/HttpMsgUtils.h"
#include "session/Global.h"
#include "session/SessionDoors.h"
#include "session/SessionWindows.h"
#include "session/WaitClock.h"

namespace game {

namespace {

constexpr const char* kOwner = "GameMain";

constexpr std::int32_t kAttempts = 5;
constexpr float kAttemptSeconds = 9;
constexpr float kWayHomeSeconds = 999.9f;

constexpr int kLostText = 86213;
constexpr int kLostWhileLoadingText = 88005;
constexpr int kKickedText = 89833;

// Tracking points: whether the way home from a cross server has worked.
constexpr std::int32_t kHomePoint = 250;
constexpr std::int32_t kNotHomePoint = 251;

engine::Routine CallAfter(float seconds, engine::Action action) {
    co_await engine::Wait::Seconds(seconds);
    action();
}

/// The handlers that come after this one read from the same place.
std::int32_t NextInt(MsgPacket& packet) {
    const int at = packet.BufIndex();
    const std::int32_t value = packet.PopInt();
    packet.SetBufIndex(at);
    return value;
}

/// Also when the session has ended meanwhile.
void CallLater(float seconds, engine::Action action) {
    Global::Instance().StartRoutine(CallAfter(seconds, std::move(action)));
}

}  // namespace

// ---- life ----

void GameMain::OnCreated() {
    instance_ = this;
    isOpen = true;
    mainThreadId = gettid();
    const auto rootOf = [](const char* path) {
        engine::SceneObject* root = engine::SceneObject::Find(path);
        return root != nullptr ? &root->GetTransform() : nullptr;
    };
    uiRootTransform = rootOf("UIRoot");
    TitleRootTransform = rootOf("UIRoot/titleRoot");
    InitFontAnimInfo();
    engine::Device::NeverSleep();
    engine::Device::LowMemory().Add(engine::Action::To<&GameMain::OnLowMemory>(this));
}

void GameMain::OnStarted() {
    arrGhostTitleUI.clear();
    caculateDir();
    LoadFontObjects();
    for (const int event :
         {EventNameDefine::EVENT_SOCKET_CLOSE, EventNameDefine::EVENT_SOCKET_CONNECTION_TIME_OUT}) {
        EventMgr::Instance().RegistEventListener(event, &Owner());
    }
    NetMsgEventManager::Instance().RegistEvent(
        MC_Login, kOwner, NetMsgEventHandler::To<&GameMain::HandleMessage_MC_Login>(this));
    StartRoutine(UpdateTitleHead());
    mSysSetAutoEatFlag = engine::Preferences::GetInt("SysSetAutoEatFlag");
    EventConnLua& bus = EventConnLua::Instance();
    bus.RegistEvent(EventNameDefine::EVENT_PLAYER_INFO_CHANGED, kOwner,
                    EventConnLuaHandler::To<&GameMain::OnPlayerInfoChange>(this));
    bus.RegistEvent(EventNameDefine::EVENT_CLIENT_MAP_LOADED, kOwner,
                    EventConnLuaHandler::To<&GameMain::OnMapLoaded>(this));
}

void GameMain::OnDestroyed() {
    mGameQuit = true;
    isOpen = false;
    StopRoutines();
    for (const int event :
         {EventNameDefine::EVENT_SOCKET_CLOSE, EventNameDefine::EVENT_SOCKET_CONNECTION_TIME_OUT}) {
        EventMgr::Instance().RemoveEventListener(event, &Owner());
    }
    NetMsgEventManager::Instance().RemoveEvent(
        MC_Login, kOwner, NetMsgEventHandler::To<&GameMain::HandleMessage_MC_Login>(this));
    EventConnLua& bus = EventConnLua::Instance();
    bus.RemoveEvent(EventNameDefine::EVENT_PLAYER_INFO_CHANGED, kOwner,
                    EventConnLuaHandler::To<&GameMain::OnPlayerInfoChange>(this));
    bus.RemoveEvent(EventNameDefine::EVENT_CLIENT_MAP_LOADED, kOwner,
                    EventConnLuaHandler::To<&GameMain::OnMapLoaded>(this));
    UpDataGameRoleInfo(PlatformConfig::OP_EXIT_GAME, 1);
}

void GameMain::OnQuit() { SessionDoors::quit(); }

// ---- messages of the login ----

void GameMain::HandleMessage_MC_Login(MsgPacket& netParam) {
    const bool isReconnect = GameStateMgr::getState() == GameState::Reconnect;
    switch (netParam.msgID) {
        case MsgEnterServerResponse::Id: {
            if (!backCSFlag && !isReconnect) break;
            const bool isIn = NextInt(netParam) == 0;
            if (backCSFlag) {
                HttpMsgUtils::BuryingPointMsg(isIn ? kHomePoint : kNotHomePoint, 0, 1);
            } else if (isIn) {
                reconnectCount = 0;
                Send(MsgEnterGameRequest{.pid = mLoginCharInfo->pid});
            } else {
                Refuse();
            }
            break;
        }
        case MsgEnterGameResponse::Id:
            if (NextInt(netParam) == 0) {
                Enter();
            } else {
                Refuse();
            }
            break;
        case MsgBeKicked::Id: {
            mJumpCloseSocket = true;  // the server closes now, and this is why
            const auto leave = engine::Action::Closure([session = engine::Handle(this)] {
                CallLater(1, engine::Action::To<&GameMain::BackToLogin>(session.get()));
            });
            SessionDoors::windows->Show(
                SessionWindows::kNotice, SessionWindows::kHideOthers,
                {Doors::texts->Get(kKickedText), SessionWindows::kOnlyOk, &Owner(), leave});
            break;
        }
        case MsgConfirmEncrypt::Id:
            mJumpCloseSocket = false;  // whatever closes from now on is this connection
            if (backCSFlag || isReconnect) ConfirmEncrypt();
            break;
        default:
            break;
    }
}

void GameMain::Enter() {
    reconnectCount = 0;
    SessionDoors::surroundings->OnEntered();
    SessionDoors::windows->Kill(SessionWindows::kCharacters);
    SessionDoors::surroundings->ReadSeenStories();
    SessionDoors::windows->EndLoginScene();
}

void GameMain::Refuse() {
    CloseConnection();
    OpenNorPopPanel();
    reconnectCount = 0;
}

void GameMain::ConfirmEncrypt() {
    if (NetManager* connection = NetManager::Instance()) connection->m_bEncrypt = true;
    // A cross server lets the character in by another message, which the connection sends.
    const bool isAtHome = m_CrossServerIp == mLoginSvrInfo->serverIp &&
                          m_CrossServerPort == mLoginSvrInfo->serverPort;
    if (m_ChangeServer && !isAtHome) return;
    Send(MsgEnterServerRequest{.aid = mLoginSvrAid,
                               .channelId = HttpMsgUtils::GetChannelId(),
                               .deviceId = AppConst::GetdeviceUniqueId(),
                               .token = mLoginSvrToken});
}

// ---- a lost connection ----

void GameMain::onEvent(const engine::Args& param) {
    const std::optional<int> event = EventMgr::IdOf(param);
    if (event == EventNameDefine::EVENT_SOCKET_CLOSE) OnConnectionClosed();
    if (event == EventNameDefine::EVENT_SOCKET_CONNECTION_TIME_OUT) OnTimeOut();
}

void GameMain::OnConnectionClosed() {
    if (std::exchange(mJumpCloseSocket, false)) return;
    CloseWait();
    switch (GameStateMgr::getState()) {
        case GameState::InGame:
            Reconnect();
            ++reconnectCount;
            break;
        case GameState::Loading:
            BackToLogin();
            SessionDoors::windows->AddNotice(1, SessionWindows::kFunctionNotice,
                                             Doors::texts->Get(kLostWhileLoadingText));
            break;
        default:
            okActionFunc = engine::Action::To<&GameMain::BackToLogin>(this);
            SessionDoors::windows->Show(
                SessionWindows::kConnectionLost, SessionWindows::kNoNeedBack,
                {Doors::texts->Get(kLostText), SessionWindows::kOnlyOk, &Owner(), okActionFunc});
            break;
    }
}

void GameMain::OnTimeOut() {
    if (GameStateMgr::getState() != GameState::Reconnect) {
        OpenNorPopPanel();
        SessionDoors::surroundings->StopFightingAlone();
    } else if (reconnectCount >= kAttempts) {
        OpenNorPopPanel();
        reconnectCount = 0;
    } else {
        Reconnect();
        ++reconnectCount;
    }
}

void GameMain::Reconnect() {
    Debuger::Log("reconnect count ", reconnectCount);
    mCurSocketCloseAndNeedReLoad = true;
    clearAll();
    // Only now: the timers that ran have ended with the stay.
    ShowWait(SessionWindows::kNoNeedBackHideOthers, kAttemptSeconds);
    mJumpCloseSocket = true;
    GameStateMgr::setState(GameState::Reconnect);
    if (m_ChangeServer) {
        Connect(m_CrossServerIp, m_CrossServerPort);
    } else {
        Connect(mLoginSvrInfo->serverIp, mLoginSvrInfo->serverPort);
    }
}

void GameMain::OpenNorPopPanel() {
    ClearNotInGameUI();
    CloseWait();
    Windows& windows = *SessionDoors::windows;
    if (windows.IsShown(SessionWindows::kPrepare)) {
        windows.Show(SessionWindows::kConnectionLost, SessionWindows::kNoNeedBack,
                     {Doors::texts->Get(kLostWhileLoadingText), SessionWindows::kOnlyOk});
        return;
    }
    okActionFunc = engine::Action::To<&GameMain::BackToLogin>(this);
    const bool isGivenUp = reconnectCount >= kAttempts;
    windows.Show(
        SessionWindows::kConnectionLost, SessionWindows::kNoNeedBack,
        {Doors::texts->Get(kLostText), SessionWindows::kOnlyOk, &Owner(), okActionFunc, isGivenUp});
}

void GameMain::ClearNotInGameUI() { SessionDoors::windows->ClearStack({SessionWindows::kInGame}); }

void GameMain::ShowWait(int mode, float seconds) {
    SessionDoors::windows->Show(SessionWindows::kWait, mode, {seconds});
    WaitClock::Start(seconds);  // whether or not the window can open now
}

void GameMain::CloseWait() {
    SessionDoors::windows->Close(SessionWindows::kWait);
    WaitClock::Stop();
}

void GameMain::Connect(const std::string& ip, std::uint16_t port) {
    NetManager* connection = NetManager::Instance();
    if (connection == nullptr) return;
    try {
        connection->StartConnect(ip, port);
    } catch (const std::exception& e) {
        Debuger::LogError(e);  // the wait for the server ends this attempt, too
    }
}

void GameMain::CloseConnection() {
    if (NetManager* connection = NetManager::Instance()) connection->ClearConnect();
}

// ---- other servers, other accounts ----

void GameMain::CrossServer(const std::string& serverIp, std::int32_t serverPort,
                           const std::string& serverName) {
    m_CrossServerIp = serverIp;
    m_CrossServerPort = static_cast<std::uint16_t>(serverPort);  // some callers keep it signed
    m_CrossServerName = serverName;
    m_ChangeServer = true;
    mJumpCloseSocket = true;
    clearAll();
    SessionDoors::surroundings->ClearWorldData();
    StartRoutine(DelayStartConnect(m_CrossServerIp, m_CrossServerPort));
}

engine::Routine GameMain::DelayStartConnect(std::string ip, std::int32_t port) {
    co_await engine::Wait::NextFrame();
    backCSFlag = true;
    Connect(ip, static_cast<std::uint16_t>(port));
}

void GameMain::BackToCS() {
    IsFirstEnterGameFage = true;
    m_ChangeServer = false;
    clearAll();
    mJumpCloseSocket = true;
    ShowWait(SessionWindows::kNoNeedBack, kWayHomeSeconds);
    StartRoutine(DelayStartConnect(mLoginSvrInfo->serverIp, mLoginSvrInfo->serverPort));
    ForgetScene();
}

void GameMain::BackToLogin() { SessionDoors::platform->SwitchAccount(); }

void GameMain::OnAccoutSwitch() {
    Windows& windows = *SessionDoors::windows;
    if (windows.IsShown(SessionWindows::kInGame)) windows.Close(SessionWindows::kInGame);
    CallLater(1, engine::Action::To<&GameMain::SwitchNow>(this));
}

void GameMain::SwitchNow() {
    IsFirstStartGameFage = false;
    IsFirstEnterGameFage = true;
    SessionDoors::surroundings->StopCommands();
    clearAll();
    m_ChangeServer = false;
    mJumpCloseSocket = true;
    SessionDoors::windows->Show(SessionWindows::kLogin, SessionWindows::kHideOthers,
                                {SessionWindows::kLoginStep});
    ForgetScene();
}

void GameMain::ForgetScene() {
    Surroundings& surroundings = *SessionDoors::surroundings;
    surroundings.SetSceneId(0);
    surroundings.RestartLoading();
    surroundings.MuteScene(true);
}

void GameMain::clearAll(bool /*flag*/) {
    Surroundings& surroundings = *SessionDoors::surroundings;
    surroundings.ClearActors();
    surroundings.ClearArtifacts();
    surroundings.ClearMap();
    TimeMgr::Instance().clear();
    SessionDoors::windows->ClearNotices();
    surroundings.ClearMounts();
    surroundings.ClearPlayerData();
    surroundings.UnloadSounds();
    IsFirstEnterInGameUI = true;
    DelTitleRootGo();
    surroundings.SetSceneId(0);
    CloseConnection();
    EventConnLua::Instance().SendEvent(EventNameDefine::EVENT_LOGOUT_GAME);
}

void GameMain::DelTitleRootGo() { SessionDoors::surroundings->FreeHeadTitles(); }

// ---- who plays, and where ----

void GameMain::SetCharInfo(std::int64_t pid, std::int16_t lvl, const std::string& name,
                           std::int16_t gender, std::int16_t mclass, std::int16_t sid,
                           std::int16_t sceneid, std::int16_t state, std::int16_t lefttime,
                           std::int32_t cloth, std::int32_t weapon, std::int32_t winds,
                           std::int32_t weapon2, const std::string& /*systemset*/) {
    mLoginCharInfo = std::make_shared<PlayerInfo>(PlayerInfo{.pid = pid,
                                                             .level = lvl,
                                                             .PlayerName = name,
                                                             .Gender = gender,
                                                             .mclass = mclass,
                                                             .sid = sid,
                                                             .sceneid = sceneid,
                                                             .state = state,
                                                             .lefttime = lefttime,
                                                             .cloth = cloth,
                                                             .weapon = weapon,
                                                             .wings = winds,
                                                             .weapon2 = weapon2});
}

int GameMain::mSceneId() const { return SessionDoors::surroundings->SceneId(); }
int GameMain::mSceneType() const { return SessionDoors::surroundings->SceneType(); }

void GameMain::UpDataGameRoleInfo(PlatformConfig config, std::int32_t level) {
    if (config == PlatformConfig::OP_ENTER_GAME) {
        if (!std::exchange(IsFirstEnterGameFage, false)) return;
        CheckHandSwitch();
    }
    if (config == PlatformConfig::OP_ROLE_LEVEL_CHANGE) {
        mLoginCharInfo->level = static_cast<std::int16_t>(level);
    }
    SessionDoors::platform->Report(config);
}

void GameMain::OnPlayerInfoChange(const DataPacket::Pointer& param) {
    constexpr std::int32_t kLevelChange = 11;
    const GameState state = GameStateMgr::getState();
    if (!param || param->GetInt(0) != kLevelChange) return;
    if (state != GameState::InGame && state != GameState::GameStory) return;
    UpDataGameRoleInfo(PlatformConfig::OP_ROLE_LEVEL_CHANGE, param->GetInt(2));
}

void GameMain::CheckHandSwitch() {
    constexpr int kCompanySdk = 1;
    if (SessionDoors::platform->Number() != kCompanySdk || !SystemDefine::IS_VELT_IPHONE) return;
    HttpMsgUtils::CheckHandSwitch();
    HttpManager::Instance().AddCallBack(HttpManager::CallBack::To<&GameMain::HandSwitchComp>(this));
}

void GameMain::HandSwitchComp(const std::shared_ptr<HttpEvent>& evt) {
    if (!evt || evt->m_type != HttpEventType::HET_CpSwitching) return;
    const engine::WebAnswer& answer = evt->m_www->Answer();
    if (!answer.error.empty() && !AppConst::IsNetworkReachable()) return;
    if (!answer.bytes.empty()) {
        AppConst::CpSwitchVal = engine::ParseInt(answer.bytes).value_or(0);
    }
}

void GameMain::OnMapLoaded(const DataPacket::Pointer&) { StartRoutine(CheckInGameUI()); }

engine::Routine GameMain::CheckInGameUI() {
    while (!SessionDoors::windows->IsShown(SessionWindows::kInGame)) {
        co_await engine::Wait::NextFrame();
    }
    SessionDoors::surroundings->MuteScene(false);
    EventConnLua& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetInt(mSceneId());
    bus.SendEvent(EventNameDefine::EVENT_SCENE_LOAD_COMPELTE);
    SessionDoors::mapLoaded();
}

}  // namespace game
