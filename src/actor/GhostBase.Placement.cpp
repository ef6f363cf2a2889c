#include "actor/GhostBase.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "actor/registry/GhostMgr.h"
#include "control/movement/SeekerTargetComponent.h"
#include "control/movement/SeekerTargetFacade.h"
#include "control/player/PlayerDeriveFacade.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/base/Time.h"
#include "engine/tween/Tweens.h"
#include "render/effects/SyntaxParser.h"
#include "world/map/ClientAndServerCoordinateConverter.h"
#include "world/map/GameMapManager.h"

namespace game {

using engine::Vector3;

namespace {

constexpr float kDegreesPerStep = 10;
constexpr float kTurnSeconds = 0.25f;
constexpr float kDashSeconds = 0.25f;
constexpr float kFallSeconds = 0.9f;  // at most, until he lies on the ground

/// False while a map loads: no cell has its ground yet, so an actor is put where he is going, and
/// seated there when the heights have come.
bool HasHeights() { return GameMapManager::GetLoadMapStep(LoadStep::LoadHeight); }

}  // namespace

// ---- position ----

Vector3 GhostBase::CellToWorld(Vector3 cell) {
    Vector3 point = ClientAndServerCoordinateConverter::ServerToClient({cell.x, cell.z});
    const GameMapManager* map = GameMapManager::Instance();
    point.y =
        map != nullptr ? map->SampleHeightbyGrid(engine::ToInt(cell.x), engine::ToInt(cell.z)) : 0;
    return point;
}

void GhostBase::StopMoving() {
    if (auto* walk = GetComp<SeekerTargetComponent>()) walk->Halt();
    engine::Tween::KillAll(&GetTransform());  // a dash
}

void GhostBase::setFlyPos(Vector3 pos) {
    StopMoving();
    GetTransform().SetPosition(CellToWorld(pos));
}

void GhostBase::setDashPos(Vector3 pos) {
    if (!HasHeights()) return setFlyPos(pos);
    StopMoving();
    engine::LocalMoveTo(GetTransform(), CellToWorld(pos), kDashSeconds)
        ->SetEase(engine::Ease::InOutQuint);
}

void GhostBase::FallTowards(Vector3 point) {
    engine::Tween::KillAll(&GetTransform());
    if (point.y <= 0) return;
    // He begins as fast as he ran. The point may lie ahead of his last stop, which comes soon.
    const float way = glm::distance(GetTransform().Position(), point);
    engine::LocalMoveTo(GetTransform(), point, std::min(kFallSeconds, 2 * way / MoveSpeed()));
}

void GhostBase::setDesPos(Vector3 pos, int) {
    if (!HasHeights()) return setFlyPos(pos);
    const Vector3 point = CellToWorld(pos);
    if (GhostType == GhostType::GHOST_TYPE_PLAYER && CheckGhostState(GhostStateType::Die)) {
        return FallTowards(point);
    }
    if (point.y > 0) SeekerTargetFacade::SetTargetPoint(this, point);
}

void GhostBase::MovePos(Vector3 vVel, float fDelta) {
    Vector3 next = GetTransform().Position() + Vector3(vVel.x, 0, vVel.z) * fDelta;
    const GameMapManager* map = GameMapManager::Instance();
    if (map != nullptr && map->SampleHeight(next.x, next.z) > 0) {
        next.y = map->SampleHeightInterpolation(next.x, next.z);
    }
    GetTransform().SetPosition(next);
}

bool GhostBase::CurInMove() { return SeekerTargetFacade::CheckCurInMove(this); }

// ---- facing ----

void GhostBase::setDir(int dir, bool isStartup) {
    if (dir == -1 || isDie()) return;
    mCurDir = dir;
    const auto rotation = engine::EulerRotation({0, static_cast<float>(dir) * kDegreesPerStep, 0});
    if (isStartup) {
        GetTransform().SetLocalRotation(rotation);
    } else {
        SeekerTargetFacade::SetRotation(this, rotation, kTurnSeconds);
    }
}

void GhostBase::LookAtDir(Vector3 dir, float speed, TurnCallback onCompAction, engine::Value data) {
    if (dir == Vector3(0)) return onCompAction(data);  // at himself, say
    LookAtDir(engine::LookRotation(dir), speed, std::move(onCompAction), std::move(data));
}

void GhostBase::LookAtDir(engine::Quaternion qua, float speed, TurnCallback onCompAction,
                          engine::Value data) {
    auto turned = [self = engine::Handle(this), done = std::move(onCompAction),
                   data = std::move(data)](const DataPacket::Pointer&) {
        if (self)
            self->mCurDir = engine::ToInt(self->GetTransform().EulerDegrees().y / kDegreesPerStep);
        done(data);
    };
    SeekerTargetFacade::SetRotation(this, qua, speed,
                                    RotateTask::Callback::Closure(std::move(turned)));
}

void GhostBase::LookAtPlayer(engine::SceneObject* target, float speed, TurnCallback onCompAction,
                             engine::Value data) {
    const engine::SceneObject* player = PlayerInfoMgr::Instance().mModelPrefab();
    if (player == nullptr) return;
    Vector3 direction = (target != nullptr ? target : player)->GetTransform().Position() -
                        GetTransform().Position();
    direction.y = 0;
    LookAtDir(direction, speed, std::move(onCompAction), std::move(data));
}

void GhostBase::LookAtTarget(Vector3 pos) {
    // On a slope he stays upright.
    GetTransform().LookAt({pos.x, GetTransform().Position().y, pos.z});
}

bool GhostBase::IsVectorDir(Vector3 p) const { return p.x == p.y && p.y == p.z && p.x <= 0; }

// ---- aim ----

float GhostBase::GetHitPosHeight() const {
    const engine::Transform* node = SyntaxParser::FindBone(
        GetTransform(), "hitpos", /*includeInactive=*/false, /*equalName=*/true);
    return node != nullptr ? (node->Position().y - GetTransform().Position().y) * 1.5f : 1;
}

void GhostBase::setTarget(int eid) {
    if (eid == mAttackTargetID) return;
    mAttackTarget = GhostMgr::Instance().GetGhostObjByID(eid);
    if (mAttackTarget) mAttackTargetID = eid;
}

void GhostBase::resetTarget(int eid) {
    if (eid != mAttackTargetID) return;
    mAttackTarget = nullptr;
    mAttackTargetID = 0;
}

void GhostBase::setTargetPos(Vector3 pos, bool isFly) {
    m_AttackTargetPos = ClientAndServerCoordinateConverter::ServerToClient({pos.x, pos.z});
    if (isFly) RaiseAim();
}

void GhostBase::setFlyTargetPos(int eid, bool isFly) {
    const Ghost* target = GhostMgr::Instance().GetGhost(eid);
    if (target == nullptr) return;
    m_AttackTargetPos = target->GetTransform().Position();
    if (isFly) RaiseAim();
}

void GhostBase::RaiseAim() {
    if (mAttackTargetID == GhostMgr::PlayerEid()) {
        m_AttackTargetPos.y += PlayerDeriveFacade::GetHeight(/*useHeight=*/false) / 2;
    } else if (const GhostBase* target = GhostMgr::Instance().GetGhostBaseByID(mAttackTargetID)) {
        m_AttackTargetPos.y += target->GetHeight(/*useHeadtitle=*/true) / 2;
    }
}

engine::Routine GhostBase::RestoreWorldTime(float time) {
    co_await engine::Wait::Seconds(time);
    engine::Time::SetScale(1);
}

}  // namespace game
