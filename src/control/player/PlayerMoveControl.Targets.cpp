#include "control/player/PlayerMoveControl.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <limits>
#include <optional>

#include "actor/BasicInfoFacade.h"
#include "actor/GhostBase.h"
#include "actor/bridge/ExtFacade.h"
#include "actor/bridge/GhostNPCFacade.h"
#include "combat/auto/AutoBattleMgr.h"
#include "combat/commands/ActionFacade.h"
#include "control/player/PlayerControlUtils.h"
#include "control/targeting/AutoSelectTargetFacade.h"
#include "control/targeting/SceneTargetFacade.h"
#include "control/targeting/TargetJudgeTool.h"
#include "core/time/TimeMgr.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/base/Time.h"
#include "engine/physics/Physics.h"
#include "engine/system/Input.h"
#include "net/messages/MessageFields.h"
#include "net/messages/QuestMessages.h"
#include "script/mediators/LuaTaskMediator.h"
#include "script/queries/FuncIDMgr.h"
#include "session/Global.h"
#include "ui/framework/windows/UIMgr.h"

namespace game {

using engine::Handle;
using engine::Input;
using engine::SceneObject;
using engine::Touch;
using engine::TouchPhase;

namespace {

constexpr float kTapTravelPixels = 20;   // a pointer that moves further drags
constexpr float kWalkTapSeconds = 0.5f;  // a longer press only picks actors
constexpr const char* kNpcRetryTimer = "CheckNpcShow";

Ghost* GhostOn(const SceneObject* object) {
    return object != nullptr ? object->Get<Ghost>() : nullptr;
}

/// How far the ray passes from the middle of an actor, for the size of the box that it hits.
float MissOf(const engine::Ray& ray, const GhostBase& actor, const engine::Bounds& box) {
    engine::Vector3 middle = box.center;  // boxes are as high as a person
    middle.y = std::min(
        middle.y, actor.GetTransform().Position().y + actor.GetHeight(/*useHeadtitle=*/true) / 2);
    return glm::length(glm::cross(ray.direction, middle - ray.origin)) / glm::length(box.extents);
}

/// The place of the actor whom a tap means, or else the point of the ground. The boxes of bodies
/// cover each other in company, so of all on the ray the one is meant that it meets best.
std::optional<engine::Vector3> TappedPoint(engine::Vector2 pixel) {
    const engine::Camera* camera = Global::Instance().MainCamera();
    if (camera == nullptr) return std::nullopt;
    const engine::Ray ray = camera->ScreenRay(pixel);
    std::optional<engine::Vector3> place;
    float leastMiss = std::numeric_limits<float>::infinity();
    for (const engine::RayHit& hit : engine::Physics::RayCastAll(ray)) {
        GhostBase* actor = hit.object->Get<GhostBase>();
        if (actor == nullptr) return place.value_or(hit.point);
        if (!TargetJudgeTool::Instance().CanBeTapped(*actor)) continue;
        const float miss = MissOf(ray, *actor, hit.collider->WorldBounds());
        if (miss >= leastMiss) continue;
        leastMiss = miss;
        place = actor->GetTransform().Position();
    }
    return place;
}

bool IsOnActor(engine::Vector2 pixel) {
    const auto point = TappedPoint(pixel);
    return point && TargetJudgeTool::Instance().FindTapped(*point) != nullptr;
}

}  // namespace

// ---- taps ----

void PlayerMoveControl::ClickTarget() {
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase == TouchPhase::Began) {
            ForgetPress(touch.finger);
            if (TargetJudgeTool::Instance().IsOnUI(touch)) continue;
            presses_.push_back({touch.finger, touch.position, engine::Time::Game()});
        } else if (touch.phase == TouchPhase::Ended) {
            TakeRelease(touch);
        } else if (touch.phase == TouchPhase::Canceled) {
            ForgetPress(touch.finger);
        }
    }
}

void PlayerMoveControl::TakeRelease(const Touch& touch) {
    const auto found = std::ranges::find(presses_, touch.finger, &Press::finger);
    if (found == presses_.end()) return;
    const Press press = *found;
    presses_.erase(found);
    if (glm::distance(press.position, touch.position) > kTapTravelPixels) return;
    const bool isShort = engine::Time::Game() - press.time <= kWalkTapSeconds;
    // A finger that rests on the ground is no order.
    if (!isShort && !IsOnActor(touch.position)) return;
    if (!OnPressScreen(true, touch.position) && isShort) OnPressScreen(false, touch.position);
}

void PlayerMoveControl::ForgetPress(int finger) {
    std::erase_if(presses_, [&](const Press& press) { return press.finger == finger; });
}

bool PlayerMoveControl::OnPressScreen(bool selGhost, engine::Vector2 pixel) {
    const auto point = TappedPoint(pixel);
    if (!point) return false;
    TargetJudgeTool& judge = TargetJudgeTool::Instance();
    return selGhost ? judge.OnPressSceneGetGhost(*point) : judge.ClickPointFollowPath(*point);
}

// ---- NPCs ----

bool PlayerMoveControl::IsBusyWithNpc() const {
    return CheckGhostState(GhostStateType::ChatWithNpc) || CheckGhostState(GhostStateType::Collect);
}

void PlayerMoveControl::ClickNpc(Ghost* gp) {
    AutoSelectTargetFacade::SetTarget(this, nullptr);
    TimeMgr::Instance().RmvTimeInterval(kNpcRetryTimer);
    if (gp == nullptr) return;
    const int npcId = gp->GetStaticID();

    const float distance = glm::distance(GetTransform().Position(), gp->GetTransform().Position());
    if (distance > GhostNPCFacade::CheckNpcDis(gp)) {
        ActionFacade::Super_StopCmd(/*allCmd=*/true);
        ActionFacade::FindTargetByStaticIdAndType(
            static_cast<int>(game::GhostType::GHOST_TYPE_NPC), npcId,
            FuncIDMgr::Instance().GetFuncID("SceneProp.seWorldScene"), /*batch=*/-1);
        ActionFacade::ExecuteAction(
            engine::Action::Closure([self = Handle(this), npc = Handle(gp)] {
                if (self) self->ClickNpc(npc.get());
            }));
        return;
    }

    const int line = LuaTaskMediator::GetDoingQuestLine();
    if (LuaTaskMediator::CheckTransferComp(line)) return;
    if (!UIMgr::Instance().GetHasNpcShowBol()) return RetryClickNpc(*gp);
    Send(MsgClickNPCRequest{.NPCid = npcId, .line = line});
    PlayerInfoMgr::Instance().mTargetNpc = &gp->Owner();
    LuaTaskMediator::OpenNpcPanel(npcId);
}

void PlayerMoveControl::RetryClickNpc(Ghost& npc) {
    const auto retry = [self = Handle(this), npc = Handle(&npc), order = orders.Latest()](
                           const std::string&, float) {
        if (self && npc && self->orders.Latest() == order &&
            PlayerInfoMgr::Instance().CanOpenNpcWindow == npc->GetStaticID()) {
            self->ClickNpc(npc.get());
        } else {
            TimeMgr::Instance().RmvTimeInterval(kNpcRetryTimer);
        }
    };
    TimeMgr::Instance().AddTimeInterval(kNpcRetryTimer,
                                        TimerStruct::Every(1, TimeInterval::Closure(retry)));
}

// ---- targets ----

void PlayerMoveControl::setTarget(SceneObject* t) {
    if (BasicInfoFacade::CheckIsAlive(this)) PlayerControlUtils::setTarget(t);
}

void PlayerMoveControl::setShowTarget(SceneObject* t) { PlayerControlUtils::setShowTarget(t); }

void PlayerMoveControl::UpdateAttackTargetIndicator() {
    PlayerControlUtils::UpdateAttackTargetIndicator();
}

Ghost* PlayerMoveControl::m_Target() const { return GhostOn(m_target.get()); }

void PlayerMoveControl::set_mTarget(SceneObject* target) {
    if (target == m_target.get()) return;
    OnTargetChanged(m_target.get(), target);
    m_target = target;
}

void PlayerMoveControl::OnTargetChanged(SceneObject* oldTarget, SceneObject* newTarget) {
    ExtFacade::Instance().onGhostTargetChanged(this, GhostOn(oldTarget), GhostOn(newTarget));
    // On its way through a dungeon, auto battle stops to fight the new target.
    if (SceneTargetFacade::CheckSceneTarget(this) && AutoBattleMgr::Instance().CanAutoOperation() &&
        BasicInfoFacade::CheckIsAlive(GhostOn(newTarget))) {
        orders.Begin();  // also when the path is still being searched
        if (HasPathPoint()) ClearFollowPath();
        ActionFacade::Super_StopCmd(/*allCmd=*/true);
    }
}

bool PlayerMoveControl::IsNemesisConfirmed() const {
    return AutoBattleMgr::Instance().IsNemesisConfirmed();
}

void PlayerMoveControl::SetIsNemesisConfirmed(bool state) {
    AutoBattleMgr::Instance().SetNemesisState(state);
}

}  // namespace game
