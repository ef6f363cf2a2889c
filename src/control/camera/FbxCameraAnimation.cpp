/*
 * Plays a camera animation at a boss or a given object and puts the game back afterwards. `Play`
 * saves the camera and the music, hides windows and waits; `OnFrame` calls `Start` once a target
 * is there, and `Attach` hangs the model on the target and the game camera on the model. Two
 * delayed tasks, `ContinueAnim` and `AnimComplete`, time the end. Every ending, whether by time,
 * abort or a target that never came, passes through `StopAnim`, which has to free the camera
 * before it destroys the model.
 */
#include "control/camera/FbxCameraAnimation.h"

#include <utility>

#include "actor/GhostBase.h"
#include "actor/looks/CharacterExhibition.h"
#include "actor/registry/GhostMgr.h"
#include "audio/SoundManager.h"
#include "control/player/PlayerDeriveFacade.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/GameStateMgr.h"
#include "core/time/DelayedTaskMgr.h"
#include "engine/anim/Clip.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/anim/StateMachine.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/scene/Layers.h"
#include "engine/sound/SoundSource.h"
#include "net/web/HttpMsgUtils.h"
#include "render/effects/SyntaxParser.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/bundles/ResourceManager.h"
#include "script/extensions/VeltExtend.h"
#include "script/queries/Query.h"
#include "session/Global.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UINameEnum.h"
#include "ui/framework/windows/UIRootManager.h"
#include "world/map/GameMapManager.h"
#include "world/map/GameSceneManager.h"

namespace game {

namespace {

using engine::SceneObject;
using engine::Transform;
using engine::Vector3;
using Event = EventNameDefine;

// How long before the clip's end `ContinueAnim` starts the fade, and also how long `AnimComplete`
// waits after that.
constexpr float kFadeSeconds = 0.5f;
constexpr float kLongestWaitSeconds = 5;  // for a boss's model
constexpr float kCutsceneBrightness = 0.3f;
constexpr std::int32_t kAnimationEndPoint = 265;

DataPacket::Pointer CameraDataOf(std::int32_t scene) {
    return Query("getDuplicateSafeAreaToMapCameraData", scene, std::int32_t{0});
}

bool CutsceneHidesWindows() {
    const DataPacket::Pointer data = CameraDataOf(GameSceneManager::Instance().SceneId());
    // Without data for the scene the windows are hidden. With data both cells must be set: "1" and
    // "0" leave the windows visible.
    if (!data || data->nNonius() == 0) return true;
    const auto isSet = [&](std::int16_t cell) {
        const std::string text = data->GetString(cell).value_or("");
        return !text.empty() && text != "0";
    };
    return isSet(5) && isSet(6);
}

void ShowActorLayers(bool isShown) {
    engine::Camera* camera = Global::Instance().MainCamera();
    if (camera == nullptr) return;
    for (const char* layer : {"CharacterModle", "TransparentFX", "SkillEffect"}) {
        const unsigned bit = engine::Layers::Mask(engine::Layers::Number(layer));
        // Touches one bit per layer and leaves the rest of the mask alone: hiding bit 0010 turns
        // 1011 into 1001.
        camera->cullingMask = isShown ? camera->cullingMask | bit : camera->cullingMask & ~bit;
    }
}

/// Such an animation serves bosses of any size.
bool IsCommon(const std::string& name) {
    // Case does not matter, so "Boss_Common" counts as well.
    return engine::Lowered(name).find("common") != std::string::npos;
}

}  // namespace

void FbxCameraAnimation::OnCreated() {
    // The static functions reach the component through this pointer and do nothing while it is
    // empty.
    instance_ = this;
    events_.AddEvent(Event::EVENT_GAME_STATE_CHANGED,
                     EventConnLuaHandler::To<&FbxCameraAnimation::OnStateChanged>(this));
    events_.AddEvent(Event::EVENT_PLAYER_IS_NOT_ALIVE,
                     EventConnLuaHandler::To<&FbxCameraAnimation::OnPlayerDied>(this));
}

void FbxCameraAnimation::OnDestroyed() {
    events_.HandleEvent(false);
    // A task left behind would call into the destroyed component.
    DelayedTaskMgr::Instance().DelTask(task_);
}

void FbxCameraAnimation::PlayFbxCameraAnimation(std::int32_t /*mSceneId*/) {
    if (!instance_) return;
    // The name is that of the current scene, whatever the argument says. An empty name plays
    // nothing, and the null target below lets `findTarget` choose the boss.
    const std::string name =
        instance_->GetFbxCameraAnimationName(GameSceneManager::Instance().SceneId());
    if (!name.empty()) instance_->Play(name, /*isCutscene=*/true, nullptr, "Camera", "");
}

std::string FbxCameraAnimation::GetFbxCameraAnimationName(std::int32_t sceneID) const {
    const DataPacket::Pointer data = CameraDataOf(sceneID);
    return data ? data->GetString(4).value_or("") : "";
}

void FbxCameraAnimation::SetState(std::int32_t state) {
    // Setting the same state again sends no event. The new state is stored first, so `IsAnimating`
    // already answers for it in the packet.
    if (std::exchange(state_, state) == state) return;
    EventConnLua::Instance().PopDataPacket()->SetBool(IsAnimating());
    EventConnLua::Instance().SendEvent(Event::EVENT_STORY_STATE_CHANGED);
}

void FbxCameraAnimation::SetOtherUIVisible(bool isVisible) const {
    UIRootManager::Instance().SetTitleRootState(isVisible);
    const Transform& root = UIRootManager::Instance().mUIRoot().GetTransform();
    for (const char* name :
         {"MapName", "NotifyLv1", "NotifyLv2", "NotifyLv3", "PopWindowUI", "UIEffectMgr"}) {
        if (const Transform* layer = root.FindChild(name)) layer->Owner().SetActive(isVisible);
    }
}

// ---- beginning ----

void FbxCameraAnimation::Play(const std::string& animationName, bool isCutscene,
                              SceneObject* target, const std::string& camNodeName,
                              const std::string& playerAnimName) {
    // The previous animation must be undone before `SaveCamera` runs; otherwise the pose saved as
    // the one to return to would be that of the old animation.
    AbortAny();
    // During loading and at the login there is no scene to show.
    if (GameStateMgr::StateBelowStory() != GameState::InGame) return;
    GameStateMgr::setState(GameState::GameStory);
    animationName_ = animationName;
    isCutscene_ = isCutscene;
    givenTarget_ = target;
    cameraNodeName_ = camNodeName;
    playerAnimation_ = playerAnimName;
    // From here until `Start` has attached the model, `OnFrame` looks for the target and
    // `AbortAny` ends the animation through `StopAnim` directly.
    isStarting_ = true;
    waitedSeconds_ = 0;
    SaveCamera();
    EventManager::Instance().SendEvent(Event::EVENT_CHANGE_ANNOUNCE_PANEL, 0, 1);
    HideTheRest();

    SoundManager& sound = SoundManager::Instance();
    // Saved in both cases, since `Attach` takes the volume of the model's sound from it. Only an
    // animation that is not a cutscene turns the music off.
    saved_.canPlayMusic = sound.CanPlayBGM;
    saved_.musicVolume = sound.BgmVolume;
    if (!isCutscene) sound.RefBgmSet(false);
    // If the target is already there, the state changes now and the next `OnFrame` can start;
    // otherwise `OnFrame` does this later.
    if (findTarget() != nullptr) SetState(kRunning);
}

void FbxCameraAnimation::SaveCamera() {
    if (const SceneObject* rig = Global::Instance().Camera_Game_Root()) {
        saved_.rigPosition = rig->GetTransform().Position();
        saved_.rigAngles = rig->GetTransform().EulerDegrees();
    }
    saved_.camera = Global::Instance().Camera_Game();
    // Without a game camera `Attach` still places the model but moves no camera.
    if (!saved_.camera) return;
    saved_.cameraParent = saved_.camera->GetTransform().Parent();
    saved_.cameraRotation = saved_.camera->GetTransform().Rotation();
}

void FbxCameraAnimation::HideTheRest() const {
    // Only a cutscene asks the scene's data; any other animation hides the windows in every case,
    // and the actors' layers too.
    if (!isCutscene_ || CutsceneHidesWindows()) {
        UIMgr::Instance().PushUIEx(UINameEnum::EmptyWindowUI,
                                   UIWindowShowMode::NoNeedBack_HideOther);
        SetOtherUIVisible(false);
    }
    UIRootManager::Instance().SetTitleRootState(false);
    if (!isCutscene_) ShowActorLayers(false);
}

SceneObject* FbxCameraAnimation::findTarget() const {
    const SceneObject* player = PlayerDeriveFacade::GetGhostGameObject();
    if (player == nullptr) return nullptr;
    // The player is not accepted as a target. If it was given, the search stays empty and the wait
    // runs out.
    if (givenTarget_) return givenTarget_.get() != player ? givenTarget_.get() : nullptr;
    const auto bosses = GhostMgr::Instance().GetGhostsByType(GhostType::GHOST_TYPE_MG);
    auto* boss = bosses.empty() ? nullptr : dynamic_cast<GhostBase*>(bosses.front().get());
    // Only the first boss in the list is considered, and not before its model is loaded.
    return boss != nullptr && boss->IsLoaded ? &boss->Owner() : nullptr;
}

void FbxCameraAnimation::OnFrame() {
    if (!isStarting_) {
        if (HasLostTarget()) BreakAnim();
        return;
    }
    SceneObject* target = findTarget();
    if (target == nullptr) {
        // Only frames without a target add to the wait. Once the sum exceeds five seconds,
        // `StopAnim` gives the windows and the camera back, though nothing was shown.
        waitedSeconds_ += engine::Time::Frame();
        if (waitedSeconds_ > kLongestWaitSeconds) StopAnim();
    } else if (IsAnimating()) {
        Start(*target);
    } else {
        SetState(kRunning);
    }
}

/// An actor that has left the registry is about to be destroyed, and the camera with it.
bool FbxCameraAnimation::HasLostTarget() const {
    if (!model_ || !host_) return false;
    const Ghost* actor = host_->Get<Ghost>();
    // Compares the actor itself and not just its id, so another actor registered under the same id
    // also counts as a loss. A host without a `Ghost` is lost only when it becomes inactive.
    return !host_->ActiveInHierarchy() ||
           (actor != nullptr && GhostMgr::Instance().GetGhost(actor->EID) != actor);
}

void FbxCameraAnimation::Start(SceneObject& target) {
    ResourceManager& resources = ResourceManager::Instance();
    const std::string path = "ResFile/" + animationName_;
    // Remembered before the event below, so that a listener who ends the animation there still
    // gets the bundle unloaded by `StopAnim`.
    bundle_ = resources.GetBundlePath(path + ".velt3d");
    const auto* source = resources.LoadBundle<SceneObject>(path);
    EventConnLua& bus = EventConnLua::Instance();
    if (isCutscene_) bus.SendEvent(Event::EVENT_BOSS_APPEAR);
    if (!isStarting_) return;  // a listener has ended it
    // If nothing was loaded, no model is attached, but the timer below is still set and leads to
    // `StopAnim`.
    if (source != nullptr) Attach(engine::Instantiate(*source), target);
    isStarting_ = false;
    // Cleared only now, because `Attach` reads the name to choose the scale.
    animationName_.clear();

    if (GameMapManager* map = GameMapManager::Instance()) {
        map->UpdateLightmap(/*contrast=*/1, /*saturation=*/1,
                            isCutscene_ ? kCutsceneBrightness : 1);
    }
    // A clip of 6 seconds starts its fade after 5.5 and ends at 6. `BreakAnim` works from this
    // point on, since it needs a pending task.
    task_ = DelayedTaskMgr::Instance().AddTask(
        durationSeconds_ - kFadeSeconds,
        DelayedTaskMgr::OnExecute::To<&FbxCameraAnimation::ContinueAnim>(this), 0);
    bus.SendEvent(Event::EVENT_BOSS_APPEAR_RES_LOADED);
}

void FbxCameraAnimation::Attach(SceneObject& model, SceneObject& target) {
    model_ = &model;
    host_ = &target;
    const auto* player = model.Get<engine::ClipPlayer>();
    // Without a default clip the duration keeps the value that it had.
    if (player != nullptr && player->defaultClip) durationSeconds_ = player->defaultClip->length;
    DressPlayer(model);
    if (auto* renderer = model.Get<engine::MeshRenderer>()) renderer->SetEnabled(false);

    Transform& place = model.GetTransform();
    place.SetParent(&target.GetTransform());
    place.SetLocalPosition(Vector3(0));
    place.SetLocalEulerDegrees(Vector3(0));
    // A common animation cancels the target's own scale: on a boss scaled by 2 it gets 0.5, which
    // makes 1 again. Other animations grow with their target.
    place.SetLocalScale(IsCommon(animationName_) ? 1.0f / target.GetTransform().LocalScale()
                                                 : Vector3(1));

    Transform* node = SyntaxParser::FindBone_old(place, cameraNodeName_, /*includeInactive=*/true,
                                                 /*equalName=*/false);
    // As a child of the node the camera follows the clip without any code per frame. If the node
    // is not found, the camera stays with its old parent.
    if (node != nullptr && saved_.camera) {
        Transform& camera = saved_.camera->GetTransform();
        camera.SetParent(node);
        camera.SetLocalPosition(Vector3(0));
        camera.SetLocalEulerDegrees({0, 180, 0});
        camera.SetLocalScale(Vector3(1));
    }
    if (auto* sound = model.Get<engine::SoundSource>())
        sound->SetVolume(saved_.canPlayMusic ? saved_.musicVolume : 0);
}

void FbxCameraAnimation::DressPlayer(const SceneObject& model) const {
    const Transform* stand = model.GetTransform().FindChild("Player");
    // Needs both an animation name and a child called "Player" in the model; cutscenes started by
    // `PlayFbxCameraAnimation` pass an empty name and skip this.
    if (playerAnimation_.empty() || stand == nullptr) return;
    auto& exhibition = stand->Owner().GetOrAdd<CharacterExhibition>();
    exhibition.SetPlayerModel("Model/PlayerContainer", nullptr, /*isUI=*/false);
    SceneObject* container = exhibition.PlayerContainer();
    if (container == nullptr) return;
    Transform& place = container->GetTransform();
    place.SetLocalPosition(Vector3(0));
    place.SetLocalRotation(engine::kNoRotation);
    place.SetLocalScale(Vector3(1));
    VeltExtend::EX_SetLayer(container, "Default", /*bSetAllChild=*/true, /*bComplete=*/true);

    // The animator is looked for on the container's first child, so the player model has to be in
    // place by now.
    const Transform* body = place.Child(0);
    auto* animator = body != nullptr ? body->Owner().Get<engine::StateMachine>() : nullptr;
    if (animator == nullptr) return;
    if (animator->HasClip("idle"))
        animator->SetTrigger(engine::StateMachine::Hash(playerAnimation_));
    animator->Play(playerAnimation_);
    animator->Advance(0);
}

// ---- ending ----

void FbxCameraAnimation::ContinueAnim(int) {
    UIMgr::Instance().ShowFade(0.35f, 0.15f, 0.5f);
    // The new task takes the place of the finished one in `task_`, so `BreakAnim` can still cancel
    // the ending during the fade.
    task_ = DelayedTaskMgr::Instance().AddTask(
        kFadeSeconds, DelayedTaskMgr::OnExecute::To<&FbxCameraAnimation::AnimComplete>(this), 0);
}

void FbxCameraAnimation::AnimComplete(int) {
    // Forgotten before `StopAnim`, whose last event may lead to a new `Play`. `BreakAnim` would
    // otherwise find the old task there and stop a second time.
    task_ = kNoTask;
    StopAnim();
}

void FbxCameraAnimation::BreakAnim() {
    // No task means that nothing is running or that the model is not attached yet, so repeated
    // calls are harmless.
    if (task_ == kNoTask) return;
    DelayedTaskMgr::Instance().DelTask(std::exchange(task_, kNoTask));
    StopAnim();
}

void FbxCameraAnimation::AbortAny() {
    if (!instance_) return;
    // While it is starting there is no task for `BreakAnim` to find, so that phase is stopped
    // directly. When idle, `BreakAnim` returns at once.
    instance_->isStarting_ ? instance_->StopAnim() : instance_->BreakAnim();
}

void FbxCameraAnimation::AbortAtActor() {
    if (!instance_ || !instance_->model_ || !instance_->host_) return;
    // Ends only an animation whose host is an actor; one at a plain scene object goes on.
    if (instance_->host_->Get<Ghost>() != nullptr) AbortAny();
}

void FbxCameraAnimation::OnStateChanged(const DataPacket::Pointer& packet) {
    // `Play` itself enters `GameStory`, so that state must not end the animation it belongs to.
    if (packet && static_cast<GameState>(packet->GetInt(0)) != GameState::GameStory) AbortAny();
}

void FbxCameraAnimation::StopAnim() {
    // Cleared first, so that an event raised below which reaches `AbortAny` does not run this
    // function again.
    isStarting_ = false;
    HttpMsgUtils::BuryingPointMsg(kAnimationEndPoint, 0, 1);
    // The camera must leave the model before the model is destroyed further down, or it would be
    // destroyed as its child.
    RestoreCamera();
    SetOtherUIVisible(true);
    UIMgr::Instance().PopUIEx(UINameEnum::EmptyWindowUI);
    RestoreMap();
    if (SceneObject* model = std::exchange(model_, {}).get()) engine::Destroy(model);
    // Unloaded after the instance made from it is gone. Emptying `bundle_` keeps a later stop from
    // unloading it twice.
    if (!bundle_.empty())
        ResLoadDataManager::Instance().Unload(BundlePath(std::exchange(bundle_, {})),
                                              /*unloadRelyRes=*/true);
    SetState(kIdle);
    GameStateMgr::EndStory();
    // The flag is reset here but still decides which event is sent at the end, hence the copy.
    const bool wasCutscene = std::exchange(isCutscene_, false);
    animationName_.clear();
    playerAnimation_.clear();
    SoundManager& sounds = SoundManager::Instance();
    // A voice message that was being recorded may have given the music back meanwhile.
    sounds.RefBgmSet(saved_.canPlayMusic || sounds.CanPlayBGM);
    if (auto* sound = Owner().Get<engine::SoundSource>()) sound->Stop();
    // Last, so that a listener may open a window or play the next animation.
    EventConnLua::Instance().SendEvent(wasCutscene ? Event::EVENT_BOSS_SKIP_APPEAR_EVENT
                                                   : Event::EVENT_STORY_ANIMATION_FINISHED);
}

void FbxCameraAnimation::RestoreCamera() const {
    if (saved_.cameraParent) {
        // The parent gets its saved pose back before the camera returns to it, as the camera's
        // place is then set relative to it.
        saved_.cameraParent->SetPosition(saved_.rigPosition);
        saved_.cameraParent->SetEulerDegrees(saved_.rigAngles);
    }
    if (saved_.camera) {
        Transform& camera = saved_.camera->GetTransform();
        camera.SetParent(saved_.cameraParent.get());
        camera.SetLocalPosition(Vector3(0));
        camera.SetLocalScale(Vector3(1));
        // Comes after the change of parent, so that the saved rotation is the final one.
        camera.SetRotation(saved_.cameraRotation);
    }
    ShowActorLayers(true);
}

void FbxCameraAnimation::RestoreMap() const {
    GameMapManager* map = GameMapManager::Instance();
    if (map == nullptr) return;
    for (const auto& portal : map->mPortalPoint) {
        if (portal) portal->SetActive(true);
    }
    // Takes back the darkening that `Start` applied for a cutscene.
    map->UpdateLightmap(1, 1, 1);
    map->releaseLightmap();
    map->ContinueUpdateMap();
}

}  // namespace game
