#include "ui/screens/login/LoadUI.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>
#include <string_view>
#include <utility>

#include "audio/SoundManager.h"
#include "combat/commands/ActionFacade.h"
#include "control/camera/FbxCameraAnimation.h"
#include "control/player/PlayerDeriveFacade.h"
#include "core/config/AppConst.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/GameStateMgr.h"
#include "core/time/TimeMgr.h"
#include "core/util/Debuger.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/Engine.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/draw/assets/Texture.h"
#include "engine/draw/frame/Drawing.h"
#include "engine/system/Preferences.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/controls/ControlEvent.h"
#include "render/post/FastSwitchRadialBlur.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "script/queries/LanguageMnager.h"
#include "script/queries/Query.h"
#include "session/GameMain.h"
#include "session/Global.h"
#include "ui/framework/GlobalTools.h"
#include "ui/framework/notice/NotifyMgr.h"
#include "ui/framework/windows/SpriteManager.h"
#include "ui/framework/windows/UIMgr.h"
#include "update/chain/ResPreLoadStep.h"
#include "world/map/GameMapManager.h"
#include "world/map/GameSceneManager.h"

namespace game {

namespace {

using Event = EventNameDefine;

constexpr float kUnits = 10;
constexpr float kStallSeconds = 10;
constexpr float kNoticeDelay = 1;
constexpr int kStallText = 88009;
constexpr int kLoginMusic = 90022;

constexpr char kImageTimer[] = "CheckTimeTexture";
constexpr float kImageSeconds = 2;

constexpr int kEntranceSceneType = 2;  // its arrival has an effect of its own

/// True when the old scene stays visible until the new one is there.
bool IsFastSwitch() { return GameMapManager::getSwitchSceneMode() == SwitchSceneMode::FastSwitch; }

int SceneId() { return GameSceneManager::Instance().SceneId(); }

template <class... A>
std::string AskText(const char* query, const A&... arguments) {
    const auto answer = Query(query, arguments...);
    return answer ? answer->GetString(0).value_or("") : "";
}

/// Returns a line for each load flag.
std::string LoadFlagLines() {
    std::string lines;
    for (int number = 0; number < GameMapManager::GetLoadMapTotalStep(); ++number) {
        const auto step = static_cast<LoadStep>(number);
        lines += fmt::format("{}:{}\n", NameOf(step),
                             GameMapManager::GetLoadMapStep(step) ? "True" : "False");
    }
    return lines;
}

/// The middle of an image, as much as a widget of another shape can show without distorting it.
engine::Rect PartToFill(const engine::Texture& image, const engine::RawImage& widget) {
    const engine::Vector2 size = widget.Rectangle().Size();
    const float wider = size.x * static_cast<float>(image.Height()) /
                        std::max(size.y * static_cast<float>(image.Width()), 1.0f);
    const float width = std::min(wider, 1.0f);
    const float height = std::min(1 / std::max(wider, 0.01f), 1.0f);
    return {(1 - width) / 2, (1 - height) / 2, width, height};
}

template <class T>
void Find(const engine::Transform& window, std::string_view path, engine::Handle<T>& part) {
    if (!part) part = ComponentAt<T>(window, path);
}

}  // namespace

void LoadUI::OnAwake() {
    BaseUI::OnAwake();
    instance_ = this;
}

// ---- opening ----

void LoadUI::FindParts() {
    const engine::Transform& window = GetTransform();
    Find(window, "", loadBgImage);
    Find(window, "DescText", descText);
    Find(window, "Ratetext", ratetext);
    Find(window, "verBg", verBg);
    Find(window, "progress/ImageBG", imageBG);
}

void LoadUI::ShowSwitchMode() {
    isFast_ = IsFastSwitch();
    const bool hasBar = !isFast_ && !AppConst::IS_SH;
    if (loadBgImage) loadBgImage->SetEnabled(!isFast_);
    if (descText) descText->Owner().SetActive(!isFast_);
    if (verBg) verBg->Owner().SetActive(!isFast_);
    if (mImageRectProgress) mImageRectProgress->SetActive(hasBar);
    if (ratetext) ratetext->Owner().SetActive(hasBar);
    if (imageBG) imageBG->Owner().SetActive(hasBar);
    if (FastSwitchRadialBlur* blur = isFast_ ? Global::Instance().SwitchRadialBlur() : nullptr) {
        blur->Show(kStallSeconds);
    }
}

void LoadUI::OnShow(const engine::Args& param) {
    BaseUI::OnShow(param);
    FindParts();
    ShowSwitchMode();
    m_bBackToCS_ = false;
    m_beginTime_ = engine::Time::UnscaledGame();
    // When it is shown again while open, sounds are off because of it and not by the settings.
    if (!tagCanPlaySound_) tagCanPlaySound_ = SoundManager::Instance().CanPlayScene;
    SoundManager::Instance().RefSoundSet(false);
    GameMapManager::compResLoad = false;
    fRunStep_ = laststep_ = 0;
    fAllPos_ = static_cast<float>(GameMapManager::GetLoadMapTotalStep()) * kUnits;

    if (param && !param->empty()) {
        curSceneId_ = param->front().Number<std::int16_t>();
    } else if (GameMain::mLoginCharInfo) {
        curSceneId_ = GameMain::mLoginCharInfo->sceneid;  // from the login: where the character is
    }
    UpdateBgImage();
    UpdateDescText();
    setImageSizeDelta(0);

    GameMain* session = GameMain::Instance();
    if (session != nullptr) session->mJumpCloseSocket = false;
    GameStateMgr::setState(GameState::Loading);
    if (session != nullptr) session->mCurSocketCloseAndNeedReLoad = false;
    EventManager& bus = EventManager::Instance();
    bus.SendEvent(Event::EVENT_CHANGED_AUTO_ATTACK_RANGE_POWER, std::string("1.0"));
    bus.SendEvent(Event::EVENT_SCENE_CHANGED);
    bus.SendEvent(Event::EVENT_BEGIN_CHANGE_SCENE);
}

// ---- the image and the tip ----

void LoadUI::SetTexture2D() {
    ReleaseImage();
    const std::string name = AskText("get_loading_images", std::int32_t{curSceneId_});
    if (name.empty() || !loadBgImage) return;
    strRamdomLoadingImages_ = name;
    loadBgImage->SetTexture(SpriteManager::Instance().GetTexture2D(name));
    FitImage();
}

void LoadUI::FitImage() {
    const engine::Texture* image = loadBgImage ? loadBgImage->GetTexture() : nullptr;
    if (image != nullptr) loadBgImage->SetUvRect(PartToFill(*image, *loadBgImage));
}

void LoadUI::ReleaseImage() {
    if (strRamdomLoadingImages_.empty()) return;
    UIMgr::Instance().ReleaseImages(uiNameIdx(), {std::exchange(strRamdomLoadingImages_, {})});
}

void LoadUI::UpdateBgImage() {
    SetTexture2D();
    if (!AppConst::IS_SH) return;
    TimeMgr::Instance().AddTimeInterval(
        kImageTimer,
        TimerStruct::Every(kImageSeconds, TimeInterval::To<&LoadUI::CheckTimeTexture>(this)));
}

void LoadUI::CheckTimeTexture(const std::string& /*name*/, float /*time*/) { SetTexture2D(); }

void LoadUI::UpdateDescText() {
    const auto answer = Query("GetLoadingTip");
    if (answer && descText) descText->SetContent(answer->GetString(0).value_or(""));
}

std::string LoadUI::GetLoadUIBG() { return AskText("get_ramdom_loading_images"); }

void LoadUI::setImageSizeDelta(float rate) {
    if (mImageRectProgress) mImageRectProgress->GetTransform().SetLocalScale({rate, 1, 1});
}

void LoadUI::ShowRate(float rate) {
    if (!AppConst::IS_SH && ratetext) {
        ratetext->SetContent(fmt::format("{}%", static_cast<int>(rate * 100)));
    }
    setImageSizeDelta(rate);
}

// ---- each frame ----

void LoadUI::OnUpdate() {
    BaseUI::OnUpdate();
    FitImage();
    if (m_bBackToCS_) return;
    const float now = engine::Time::UnscaledGame();  // a pause in the background is no stall
    if (fRunStep_ != laststep_) {
        laststep_ = fRunStep_;
        m_beginTime_ = now;
    } else if (now - m_beginTime_ > kStallSeconds) {
        return BackToServer();
    }

    // Another enter message may have started the load anew, up to the very last frame.
    if (isFast_ && GameMapManager::getSwitchSceneMode() == SwitchSceneMode::NormalSwitch)
        ShowSwitchMode();
    const float loaded = static_cast<float>(GameMapManager::GetLoadMapCurStep()) * kUnits;
    if (GameMapManager::compResLoad) {
        if (loaded == fAllPos_) return EnterGame();
        GameMapManager::compResLoad = false;
        fRunStep_ = fAllPos_ - kUnits;
    }

    if (loaded <= fRunStep_) return;
    const int frameRate = engine::Engine::FrameLimit();
    const float unitsPerSecond =
        (isFast_ ? 3 : 1.5f) * static_cast<float>(frameRate < 1 ? 60 : frameRate);
    // After a long frame the bar must not pass a flag that is still missing.
    fRunStep_ = std::min(fRunStep_ + unitsPerSecond * engine::Time::Frame(), loaded);
    ShowRate(fRunStep_ / fAllPos_);
    if (fRunStep_ == fAllPos_) CheckEnterGame();
}

void LoadUI::BackToServer() {
    Debuger::LogErrorFormat("LoadUI back to login, scene:{0}, {1}%\n{2}", curSceneId_, laststep_,
                            LoadFlagLines());
    engine::Preferences::SetInt("NeedToCharSel", 1);
    // Nothing loads any more: windows may open again, and the notice is seen.
    GameStateMgr::setState(GameState::Login);
    if (GameMain* session = GameMain::Instance()) session->BackToCS();
    NotifyMgr::Instance().AddNotifyDelay(
        kNoticeDelay, NotifyType::Function,
        std::make_shared<engine::ValueList>(engine::ValueList{LanguageMnager::Get(kStallText)}));
    m_bBackToCS_ = true;
}

// ---- entering ----

void LoadUI::CheckEnterGame() {
    engine::Log::Info(fmt::format("----->CheckEnterGame, {}", engine::Time::FrameCount()));
    GameMain* session = GameMain::Instance();
    if (session != nullptr) session->UpDataGameRoleInfo(PlatformConfig::OP_ENTER_GAME, 1);
    if (!GameMapManager::hasSvrData) Debuger::LogError("服务器数据还没有收全");
    GameMapManager::Instance()->mLoadMapFinish = true;
    if (const auto music = Query("getMapsSoundsID", SceneId())) {
        SoundManager::Instance().AddBgm(music->GetInt(0));
    }
    if (PlayerInfoMgr::Instance().mPlayer() != nullptr) OnSceneChangeComplete();
    SoundManager::Instance().DelBgm(kLoginMusic, 0);
    if (!IsFastSwitch()) ResPreLoadStep::Instance().UnloadLoginRes();
    engine::Drawing::WarmUp();  // this window still covers the frame
    GameMapManager::compResLoad = true;
}

void LoadUI::OnSceneChangeComplete() {
    ResLoadDataManager::Instance().ClearBundle(false, false);
    if (const std::string name = AskText("gdMapNameShowImage"); !name.empty()) {
        NotifyMgr::Instance().AddNotify(
            NotifyType::MapName, std::make_shared<engine::ValueList>(engine::ValueList{name}));
    }
    if (curSceneId_ == -1) {
        curSceneId_ = static_cast<std::int16_t>(SceneId());
    }
    if (GameMain* session = GameMain::Instance()) {
        session->autoShiqu = QueryBool("onGetMapShiquState");
    }
    if (!QueryBool("onGetMapGuaJiState")) return;
    ActionFacade::Super_StopCmd(/*allCmd=*/true);
    ActionFacade::ChangeGuajiState(true, /*clearCmd=*/false, /*notify=*/false, /*force=*/false,
                                   nullptr);
}

void LoadUI::EnterGame() {
    try {
        OpenGame();
    } catch (const std::exception& e) {
        Debuger::LogError(e);  // whatever fails, the window goes
    }
    if (IsShow()) Hide();  // the HUD may have hidden it
}

void LoadUI::OpenGame() {
    GameStateMgr::setState(GameState::InGame);
    UIMgr& windows = UIMgr::Instance();
    if (!windows.GetUIStateEx(UINameEnum::InGameUI)) {
        windows.PushUIEx(UINameEnum::InGameUI, UIWindowShowMode::HideOther,
                         std::make_shared<engine::ValueList>());
    }
    EventConnLua& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetInt(SceneId());
    bus.SendEvent(Event::EVENT_CLIENT_MAP_LOADED);
}

void LoadUI::OnHide() {
    if (FastSwitchRadialBlur* blur = Global::Instance().SwitchRadialBlur()) blur->Hide();
    SoundManager& sound = SoundManager::Instance();
    // A voice message that was being recorded may have given the sounds back meanwhile.
    if (const auto before = std::exchange(tagCanPlaySound_, {}))
        sound.RefSoundSet(*before || sound.CanPlayScene);
    BaseUI::OnHide();
    TimeMgr::Instance().RmvTimeInterval(kImageTimer);
    if (!AppConst::IS_SH && ratetext) ratetext->SetContent("0%");
    setImageSizeDelta(1);
    if (PlayerDeriveFacade::GetGhostExistState()) PlayEntrance();
    ReleaseImage();
    // Closed before the end of the load, it leads back to the login: nobody else would end this
    // state, in which no window opens.
    if (GameStateMgr::getState() == GameState::Loading) GameStateMgr::setState(GameState::Login);
}

void LoadUI::PlayEntrance() {
    const auto type = Query("onGetMapType", SceneId());
    if (!type) return;
    if (type->GetInt(0) != kEntranceSceneType)
        return PlayerDeriveFacade::PlayEnterInstanceEffectOnMyself();
    PlayerDeriveFacade::PlayEnterSceneEffectOnMyself();
    const FbxCameraAnimation* animation = FbxCameraAnimation::Instance();
    if (animation != nullptr && !animation->GetFbxCameraAnimationName(SceneId()).empty())
        UIMgr::Instance().ShowFade(0, 0, 0.5f);
}

}  // namespace game
