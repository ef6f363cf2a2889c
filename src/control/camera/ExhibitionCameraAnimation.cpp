/*
 * Moves one camera between the nodes of showcase scenes. Playing a flight creates an instance of
 * it below this object and hangs the camera on its node; showing a model hangs the camera on a
 * node of that model instead. `isOnModel_` remembers which of the two came last, since
 * `ResetCameraAnimation` undoes them differently.
 */
#include "control/camera/ExhibitionCameraAnimation.h"

#include <cstdint>
#include <utility>

#include "core/util/Debuger.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/tween/Tweens.h"
#include "render/effects/SyntaxParser.h"
#include "resource/bundles/ResourceManager.h"
#include "script/queries/Query.h"
#include "world/map/GameMapManager.h"

namespace game {

namespace {

using engine::SceneObject;
using engine::Transform;
using engine::Vector3;

constexpr float kResetSeconds = 1;

// The name must match exactly and the node must be active. A failed search is logged and gives
// null, which both callers take as "leave the camera where it is".
Transform* ActiveNode(const SceneObject& model, const std::string& name) {
    Transform* node = SyntaxParser::FindBone_old(model.GetTransform(), name,
                                                 /*includeInactive=*/false, /*equalName=*/true);
    if (node == nullptr) Debuger::LogError(model.Name() + " has no active node " + name);
    return node;
}

}  // namespace

void ExhibitionCameraAnimation::PlayCameraAnimation(const std::string& name) {
    const auto* source =
        ResourceManager::Instance().LoadBundle<SceneObject>("ResFile/Camera/" + name);
    if (source == nullptr) return Debuger::LogError("无法实例化！请检查资源是否存在！");
    SceneObject& flight = engine::Instantiate(*source, &GetTransform());
    flight.GetTransform().SetLocalPosition(Vector3(0));
    flight.GetTransform().SetLocalRotation(engine::kNoRotation);
    flight.GetTransform().SetLocalScale(Vector3(1));
    // Kept for `ResetCameraAnimation`. An earlier flight is not destroyed here; it loses the
    // camera to the new one, which is the sign for `ExhibitionCameraAnimationSuicide`.
    flight_ = &flight;
    if (Transform* node = ActiveNode(flight, "Camera001")) HangCamera(*node, {-17, -1, 0}, 90, 40);
    if (auto* player = flight.Get<engine::ClipPlayer>()) player->Play();
    isOnModel_ = false;
}

void ExhibitionCameraAnimation::PlayCameraAnimation(const SceneObject& model, int idx) {
    Transform* node = ActiveNode(model, "Player0" + std::to_string(idx) + "_Camera");
    if (node == nullptr) return;
    HangCamera(*node, Vector3(0), 180, 28);
    isOnModel_ = true;
}

void ExhibitionCameraAnimation::HangCamera(Transform& node, Vector3 position, float yawDegrees,
                                           float fieldOfView) const {
    Transform& camera = m_Camera->GetTransform();
    // The parent comes first, because the values below are measured from it.
    camera.SetParent(&node);
    camera.SetLocalPosition(position);
    camera.SetLocalEulerDegrees({0, yawDegrees, 0});
    camera.SetLocalScale(Vector3(1));
    m_Camera->fieldOfView = fieldOfView;
}

void ExhibitionCameraAnimation::ResetCameraAnimation() {
    if (isOnModel_) return m_Camera->GetTransform().SetParent(&GetTransform());
    // Taking the flight out of the handle makes a second reset do nothing until another flight is
    // played.
    const SceneObject* flight = std::exchange(flight_, {}).get();
    if (flight == nullptr) return;
    if (auto* player = flight->Get<engine::ClipPlayer>()) {
        player->Rewind();
        player->Stop();
    }
    // The three tweens run side by side, each for `kResetSeconds`, and the camera rides along as a
    // child of the flight.
    engine::LocalMoveTo(flight->GetTransform(), {0, 0, 4.47f}, kResetSeconds);
    engine::LocalRotateTo(flight->GetTransform(), engine::kNoRotation, kResetSeconds);
    engine::ScaleTo(flight->GetTransform(), Vector3(1), kResetSeconds);
}

void ExhibitionCameraAnimation::OnLoadPostProcessing(int idx) const {
    const DataPacket::Pointer answer = Query("GetPostProcessingPath", std::int64_t{idx});
    const std::string path = answer ? answer->GetString(0).value_or("") : "";
    // Without an answer or with an empty path the map is still called, with a null profile.
    engine::Object* profile = path.empty() ? nullptr : ResourceManager::Instance().LoadBundle(path);
    if (GameMapManager* map = GameMapManager::Instance())
        map->OnSetPostProcessing(profile, &m_Camera->Owner());
}

void ExhibitionCameraAnimationSuicide::OnFrame() {
    // Looks through the children in every frame, so the flight goes as soon as the camera hangs
    // elsewhere.
    if (Owner().GetInChildren<engine::Camera>() == nullptr) engine::Destroy(&Owner());
}

}  // namespace game
