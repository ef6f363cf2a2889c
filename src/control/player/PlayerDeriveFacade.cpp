#include "control/player/PlayerDeriveFacade.h"

#include <glm/geometric.hpp>

#include "actor/registry/GhostMgr.h"
#include "control/movement/GroundPlane.h"
#include "control/player/PlayerMoveControl.h"
#include "control/targeting/AutoSelectTargetFacade.h"

namespace game {

using engine::SceneObject;
using engine::Vector3;

namespace {

PlayerMoveControl* Player() { return GhostMgr::Instance().PlayerDerive(); }

}  // namespace

Ghost* PlayerDeriveFacade::GetPlayerGhost() {
    return GhostMgr::Instance().GetGhostByID(GhostMgr::PlayerEid());
}

SceneObject* PlayerDeriveFacade::GetGhostGameObject() {
    const auto* player = Player();
    return player != nullptr ? &player->Owner() : nullptr;
}

bool PlayerDeriveFacade::GetGhostExistState() { return Player() != nullptr; }

float PlayerDeriveFacade::DistanceWithPos(Vector3 pos, bool ignoney) {
    const auto* player = Player();
    if (player == nullptr) return 0;
    const Vector3 position = player->GetTransform().Position();
    return ignoney ? GroundDistance(position, pos) : glm::distance(position, pos);
}

float PlayerDeriveFacade::GetHeight(bool useHeight) {
    const auto* player = Player();
    return player != nullptr ? player->GetHeight(useHeight) : 0;
}

bool PlayerDeriveFacade::OnRide() {
    const auto* player = Player();
    return player != nullptr && player->OnRide();
}

// ---- orders ----

void PlayerDeriveFacade::BeginOrder() {
    if (auto* player = Player()) player->orders.Begin();
}

unsigned PlayerDeriveFacade::LatestOrder() {
    const auto* player = Player();
    return player != nullptr ? player->orders.Latest() : 0;
}

// ---- movement ----

void PlayerDeriveFacade::MovePlayerByNet(std::int16_t x, std::int16_t z, std::int16_t dir) {
    if (auto* player = Player()) player->movePlayerByNet(x, z, dir);
}

engine::Routine PlayerDeriveFacade::AsyncMovePlayerByNet(std::int16_t x, std::int16_t z,
                                                         std::int16_t dir) {
    if (auto* player = Player()) co_await player->AsyncMovePlayerByNet(x, z, dir);
}

engine::Routine PlayerDeriveFacade::AcyncWarriorDash(std::int16_t x, std::int16_t z,
                                                     std::int16_t dir, float duration) {
    if (auto* player = Player()) co_await player->AsyncWarriorDash(x, z, dir, duration, {});
}

void PlayerDeriveFacade::SetPlayerMoveSpeed(std::int64_t speed) {
    if (auto* player = Player()) player->SetPlayerMoveSpeed(speed);
}

engine::Vector2 PlayerDeriveFacade::GetOldPosition() {
    const auto* player = Player();
    return player != nullptr ? player->GetOldPosition() : engine::Vector2(0);
}

void PlayerDeriveFacade::ResetCameraDistance(float fCameraDis, float fCameraH,
                                             Vector3 vCameraAngle) {
    auto* player = Player();
    if (player == nullptr) return;
    player->cameraDistance = fCameraDis;
    player->cameraHeight = fCameraH;
    player->cameraAngle = vCameraAngle;
}

// ---- fights ----

void PlayerDeriveFacade::SetTarget(SceneObject* tar) {
    AutoSelectTargetFacade::SetTarget(Player(), tar);
}

void PlayerDeriveFacade::SetCacheTarget(SceneObject* go) {
    if (auto* player = Player()) player->mCacheTarget = go;
}

void PlayerDeriveFacade::ClearAttackState(bool clearTarget, bool clearPath) {
    if (auto* player = Player()) player->ClearAttackState(clearTarget, clearPath);
}

bool PlayerDeriveFacade::IsFixedAttackSpeedRatio(int skillSid) {
    return Player() != nullptr && PlayerMoveControl::IsFixedAttackSpeedRatio(skillSid);
}

float PlayerDeriveFacade::GetAttackSpeedRatio() {
    const auto* player = Player();
    return player != nullptr ? player->m_fAttackSpeedRatio : 0;
}

void PlayerDeriveFacade::SetPKModeChangeState(bool state) {
    if (auto* player = Player()) player->PKModeIsChange = state;
}

void PlayerDeriveFacade::Revive(Vector3 pos) {
    if (auto* player = Player()) player->Revive(pos);
}

// ---- looks ----

void PlayerDeriveFacade::ChangeBody() {
    auto* player = Player();
    if (player != nullptr && !player->m_TransformModel) player->changeBody();
}

void PlayerDeriveFacade::ChangeMaterial(SceneObject* obj, int val) {
    if (auto* player = Player()) player->ChangeMaterial(obj, val);
}

void PlayerDeriveFacade::HideMyselfBeforeTransitioningScene() {
    if (auto* player = Player()) player->HideMyselfBeforeTransitioningScene();
}

void PlayerDeriveFacade::PlayEnterSceneEffectOnMyself() {
    if (auto* player = Player()) player->PrepareShowEnterEffect(0);
}

void PlayerDeriveFacade::PlayEnterInstanceEffectOnMyself() {
    if (auto* player = Player()) player->PrepareShowEnterEffect(1);
}

}  // namespace game
