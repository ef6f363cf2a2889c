#pragma once

#include <cstdint>
#include <string>

#include "core/events/DataPacket.h"
#include "core/events/EventContainerOld.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace game {

/// Animation templates may carry it to mark their camera node.
class FbxCameraAnimationNode final : public engine::Component {
public:
    engine::Handle<engine::Transform> m_CameraNode;
};

/// Hangs the game camera on a node of an animated model until its clip ends, and then puts camera,
/// layers, light, windows, game state and music back. A story plays at a given object and hides the
/// actors; a cutscene plays at the scene's boss and darkens the map.
class FbxCameraAnimation final : public engine::Component {
public:
    /// On "GameMain" from the start-up on; null before that and after its end.
    static FbxCameraAnimation* Instance() { return instance_.get(); }
    /// `IsAnimating` of the instance, false without one.
    static bool IsAnyAnimating() { return instance_ && instance_->IsAnimating(); }
    /// Ends an animation, or the wait for its target, at once.
    static void AbortAny();
    /// The same, if it plays at an actor.
    static void AbortAtActor();
    /// Plays the cutscene of the current scene, if it has one. The argument is not read.
    static void PlayFbxCameraAnimation(std::int32_t mSceneId);

    /// `animationName` is a template below "ResFile/". One that plays already is ended first.
    void Play(const std::string& animationName, bool isCutscene, engine::SceneObject* target,
              const std::string& camNodeName, const std::string& playerAnimName);
    /// Returns the empty text for a scene without a cutscene.
    std::string GetFbxCameraAnimationName(std::int32_t sceneID) const;
    /// Stops an animation that has begun; a wait for the target goes on.
    void BreakAnim();
    bool IsAnimating() const { return state_ != kIdle; }
    bool IsCutscene() const { return isCutscene_; }
    std::int32_t State() const { return state_; }
    /// Head titles, notices, small windows and window effects.
    void SetOtherUIVisible(bool isVisible) const;

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    static constexpr std::int32_t kIdle = 0;
    static constexpr std::int32_t kRunning = 2;
    static constexpr int kNoTask = -1;

    /// What an animation changes, as it was before.
    struct Saved {
        engine::Handle<engine::SceneObject> camera;
        engine::Handle<engine::Transform> cameraParent;
        engine::Quaternion cameraRotation{1, 0, 0, 0};
        engine::Vector3 rigPosition{0};
        engine::Vector3 rigAngles{0};
        bool canPlayMusic = true;
        float musicVolume = 0;
    };

    void SetState(std::int32_t state);
    void SaveCamera();
    void HideTheRest() const;
    /// Null until there is one other than the local player.
    engine::SceneObject* findTarget() const;
    void Start(engine::SceneObject& target);
    void Attach(engine::SceneObject& model, engine::SceneObject& target);
    void DressPlayer(const engine::SceneObject& model) const;
    bool HasLostTarget() const;
    void ContinueAnim(int);
    void AnimComplete(int);
    void StopAnim();
    void RestoreCamera() const;
    void RestoreMap() const;
    void OnStateChanged(const DataPacket::Pointer& packet);
    void OnPlayerDied(const DataPacket::Pointer&) { AbortAny(); }

    static inline engine::Handle<FbxCameraAnimation> instance_;

    EventContainerOld events_{"FbxCameraAnimation"};
    std::int32_t state_ = kIdle;
    bool isStarting_ = false;  // from `Play` until the model is loaded
    bool isCutscene_ = false;
    float waitedSeconds_ = 0;
    float durationSeconds_ = 0.001f;  // of the last clip
    int task_ = kNoTask;              // a slot of `DelayedTaskMgr`
    std::string animationName_;
    std::string cameraNodeName_;
    std::string playerAnimation_;
    std::string bundle_;
    engine::Handle<engine::SceneObject> givenTarget_;
    engine::Handle<engine::SceneObject> host_;  // the target that carries the model
    engine::Handle<engine::SceneObject> model_;
    Saved saved_;
};

}  // namespace game
