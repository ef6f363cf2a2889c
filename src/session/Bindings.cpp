#include "session/Bindings.h"

#include <memory>
#include <utility>

#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "net/messages/MsgPacket.h"
#include "net/web/HttpEvent.h"
#include "render/post/CameraCapture.h"
#include "render/post/FastSwitchRadialBlur.h"
#include "render/post/RadialBlur.h"
#include "script/lua/LuaComponent.h"
#include "session/GameMain.h"
#include "session/Global.h"
#include "session/ScreenOrientationListener.h"
#include "session/StoryManager.h"
#include "session/WaitPanelUI.h"

namespace game {

using engine::Describe;

namespace {

template <auto Record>
using RecordOf = std::remove_reference_t<decltype(**Record)>;

/// The session's records are never null; nil stands for an empty one.
template <auto Record>
void SetRecord(GameMain&, std::shared_ptr<RecordOf<Record>> record) {
    *Record = record ? std::move(record) : std::make_shared<RecordOf<Record>>();
}

using Titles = KeptTable<&GameMain::arrGhostTitleUI>;

void DescribeConnection(Describe<GameMain>& session) {
    session.StaticProperty<&GameMain::Instance>("Instance")
        .StaticProperty<&GameMain::kAttempts>("kAttempts")
        .StaticProperty<&GameMain::mainThreadId>("mainThreadId")
        .StaticProperty<&GameMain::IsFirstEnterGameFage>("IsFirstEnterGameFage")
        .StaticProperty<&GameMain::IsFirstEnterInGameUI>("IsFirstEnterInGameUI")
        .StaticProperty<&GameMain::m_CrossServerIp>("m_CrossServerIp")
        .StaticProperty<&GameMain::m_CrossServerName>("m_CrossServerName")
        .StaticProperty<&GameMain::m_CrossServerPort>("m_CrossServerPort")
        .StaticProperty<&GameMain::m_ChangeServer>("m_ChangeServer")
        .StaticProperty<&GameMain::m_GotoLoginServer>("m_GotoLoginServer")
        .StaticProperty<&GameMain::m_CreatePlayer>("m_CreatePlayer")
        .Property<&GameMain::mLoginSvrInfo, &SetRecord<&GameMain::mLoginSvrInfo>>("mLoginSvrInfo")
        .Property<&GameMain::mLoginCharInfo, &SetRecord<&GameMain::mLoginCharInfo>>(
            "mLoginCharInfo")
        .Property<&GameMain::mLoginSvrAid>("mLoginSvrAid")
        .Property<&GameMain::mLoginSvrToken>("mLoginSvrToken")
        .Property<&GameMain::mSceneId>("mSceneId")
        .Property<&GameMain::mSceneType>("mSceneType")
        .Property<&GameMain::reconnectCount>("reconnectCount")
        .Property<&GameMain::answeredCount>("answeredCount")
        .Property<&GameMain::mJumpCloseSocket>("mJumpCloseSocket")
        .Property<&GameMain::backCSFlag>("backCSFlag")
        .Property<&GameMain::mCurSocketCloseAndNeedReLoad>("mCurSocketCloseAndNeedReLoad")
        .Property<&GameMain::okActionFunc>("okActionFunc")
        .Property<&GameMain::IsFirstStartGameFage>("IsFirstStartGameFage")
        .Property<&GameMain::mGameQuit>("mGameQuit")
        .Method<&GameMain::SetCharInfo>("SetCharInfo")
        .Method<&GameMain::HandleMessage_MC_Login>("HandleMessage_MC_Login")
        .Method<&GameMain::onEvent>("onEvent")
        .Method<&GameMain::Reconnect>("Reconnect")
        .Method<&GameMain::OpenNorPopPanel>("OpenNorPopPanel")
        .Method<&GameMain::ClearNotInGameUI>("ClearNotInGameUI")
        .Method<&GameMain::CrossServer>("CrossServer")
        .Method<&GameMain::DelayStartConnect>("DelayStartConnect")
        .Method<&GameMain::BackToCS>("BackToCS")
        .Method<&GameMain::BackToLogin>("BackToLogin")
        .Method<&GameMain::OnAccoutSwitch>("OnAccoutSwitch")
        .Method<&GameMain::clearAll>("clearAll", false)
        .Method<&GameMain::DelTitleRootGo>("DelTitleRootGo")
        .Method<&GameMain::UpDataGameRoleInfo>("UpDataGameRoleInfo")
        .Method<&GameMain::OnPlayerInfoChange>("OnPlayerInfoChange")
        .Method<&GameMain::CheckHandSwitch>("CheckHandSwitch")
        .Method<&GameMain::HandSwitchComp>("HandSwitchComp")
        .Method<&GameMain::OnMapLoaded>("OnMapLoaded")
        .Method<&GameMain::CheckInGameUI>("CheckInGameUI");
}

void DescribeServices(Describe<GameMain>& session) {
    session.StaticProperty<&GameMain::dirArr>("dirArr")
        .StaticProperty<&GameMain::fUIScale>("fUIScale")
        .StaticProperty<&GameMain::IsMainThread>("IsMainThread")
        .StaticProperty<&GameMain::autoAttackState>("autoAttackState")
        .Property<&GameMain::mFontAnimInfo>("mFontAnimInfo")
        .Property<&Titles::Get, &Titles::Set>("arrGhostTitleUI")
        .Property<&GameMain::mSysSetAutoEatFlag>("mSysSetAutoEatFlag")
        .Property<&GameMain::mLastLuaGCTime>("mLastLuaGCTime")
        .Property<&GameMain::uiRootTransform>("uiRootTransform")
        .Property<&GameMain::TitleRootTransform>("TitleRootTransform")
        .Property<&GameMain::FreeChange>("FreeChange")
        .Property<&GameMain::autoShiqu>("autoShiqu")
        .Property<&GameMain::mPlayerAutoGuaji>("mPlayerAutoGuaji")
        .Property<&GameMain::isShowTestModelId>("isShowTestModelId")
        .Property<&GameMain::isShowTestModel>("isShowTestModel")
        .Property<&GameMain::openMainCamera>("openMainCamera")
        .Property<&GameMain::blurMat>("blurMat")
        .Property<&GameMain::m_BlurRenderTexture>("m_BlurRenderTexture")
        .Property<&GameMain::mScreenCapture>("mScreenCapture")
        .Property<&GameMain::blurMatPath>("blurMatPath")
        .Property<&GameMain::blurRenderTexture>("blurRenderTexture")
        .Method<&GameMain::getFontPrefabByType>("getFontPrefabByType")
        .Method<&GameMain::GetFontAnimInfoByType>("GetFontAnimInfoByType")
        .Method<&GameMain::InitFontAnimInfo>("InitFontAnimInfo")
        .Method<&GameMain::caculateDir>("caculateDir")
        .Method<&GameMain::UpdateTitleHead>("UpdateTitleHead")
        .Method<&GameMain::OnLowMemory>("OnLowMemory")
        .Method<&GameMain::ExitPopPanel>("ExitPopPanel")
        .Method<&GameMain::QuitGame>("QuitGame")
        .Method<&GameMain::getSysSetAutoEatFlag>("getSysSetAutoEatFlag")
        .Method<&GameMain::setSysSetAutoEatFlag>("setSysSetAutoEatFlag")
        .Method<&GameMain::Press_OpenMainUI>("Press_OpenMainUI")
        .Method<&GameMain::OnMainUILoaded>("OnMainUILoaded")
        .Method<&GameMain::changeCameraBlur>("changeCameraBlur")
        .Method<&GameMain::GetLoginUIState>("GetLoginUIState")
        .Method<&GameMain::CheckNewApk>("CheckNewApk")
        .Method<&GameMain::GetUpApkDesc>("GetUpApkDesc")
        .Method<&GameMain::OpenURL>("OpenURL")
        .Method<&GameMain::GetRewards>("GetRewards")
        .Method<&GameMain::GetDowningState>("GetDowningState")
        .Method<&GameMain::GetDownTrouble>("GetDownTrouble")
        .Method<&GameMain::SetDowningState>("SetDowningState")
        .Method<&GameMain::HttpOpenURL>("HttpOpenURL")
        .Method<&GameMain::TestLogCalc>("TestLogCalc");
}

}  // namespace

void DescribeSession() {
    Describe<PlatformConfig>("PlatformConfig")
        .Open()
        .Enumerator("OP_SELEC_SERVICE", PlatformConfig::OP_SELEC_SERVICE)
        .Enumerator("OP_CREATE_ROLE", PlatformConfig::OP_CREATE_ROLE)
        .Enumerator("OP_ENTER_GAME", PlatformConfig::OP_ENTER_GAME)
        .Enumerator("OP_ROLE_LEVEL_CHANGE", PlatformConfig::OP_ROLE_LEVEL_CHANGE)
        .Enumerator("OP_EXIT_GAME", PlatformConfig::OP_EXIT_GAME);
    Describe<FontAnimInfo>("FontAnimInfo")
        .Field<&FontAnimInfo::fontPrefab>("fontPrefab")
        .Field<&FontAnimInfo::delayTime>("delayTime")
        .Field<&FontAnimInfo::minVec>("minVec")
        .Field<&FontAnimInfo::maxVec>("maxVec")
        .Field<&FontAnimInfo::fontPath>("fontPath");

    Describe<GameMain> session("GameMain");
    DescribeConnection(session);
    DescribeServices(session);

    Describe<Global>("Global")
        .StaticProperty<&Global::Instance>("Instance")
        .StaticProperty<&Global::IsDestroy>("IsDestroy")
        .Property<&Global::PreLoadContainer>("PreLoadContainer")
        .Property<&Global::Camera_Game_Root>("Camera_Game_Root")
        .Property<&Global::Camera_Game>("Camera_Game")
        .Property<&Global::MainCamera>("MainCamera")
        .Property<&Global::HasMainCamera>("HasMainCamera")
        .Property<&Global::CameraCapture>("CameraCapture")
        .Property<&Global::MapRoot>("MapRoot")
        .Property<&Global::GhostMgrObj>("GhostMgrObj")
        .Property<&Global::MotionBlur>("MotionBlur")
        .Property<&Global::SwitchRadialBlur>("SwitchRadialBlur")
        .Method<&Global::SetWorldCameraState>("SetWorldCameraState")
        .Method<&Global::OnCameraUpdate>("OnCameraUpdate");
    Describe<ScreenOrientationListener>("ScreenOrientationListener");
    Describe<WaitPanelUI>("WaitPanelUI").Extends<BaseUI>();
    engine::Describe<StoryManager>("StoryManager")
        .Static<&StoryManager::Init>("Init")
        .Static<&StoryManager::check>("check")
        .Static<&StoryManager::save>("save")
        .Static<&StoryManager::Clear>("Clear")
        .Static<&StoryManager::checkIsInMap>("checkIsInMap")
        .Static<&StoryManager::checkIsPlayerInRegion>("checkIsPlayerInRegion")
        .Static<&StoryManager::checkIsPlayerTalkedToNPC>("checkIsPlayerTalkedToNPC")
        .Static<&StoryManager::checkIsPlayerFinishedQuest>("checkIsPlayerFinishedQuest");
}

}  // namespace game
