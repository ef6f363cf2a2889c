#include "combat/quests/CollectQuestImp.h"

#include <limits>
#include <utility>

#include "actor/GhostBase.h"
#include "actor/registry/GhostMgr.h"
#include "combat/commands/ActionFacade.h"
#include "combat/quests/QuestData.h"
#include "control/movement/MovementFacade.h"
#include "control/player/PlayerDeriveFacade.h"
#include "control/targeting/TargetJudgeTool.h"
#include "core/events/EventNameDefine.h"
#include "script/queries/Query.h"

namespace game {

namespace {

/// World units on the ground plane within which the target is tapped.
constexpr float kTapRange = 5;

/// Of two at the same distance, the one that `GhostMgr` lists first.
engine::Handle<GhostBase> NearestCollectable(engine::Vector3 from) {
    engine::Handle<GhostBase> nearest;
    float shortest = std::numeric_limits<float>::infinity();
    GhostMgr::Instance().ForeachGhost([&](Ghost* ghost) {
        auto* candidate = dynamic_cast<GhostBase*>(ghost);
        if (candidate == nullptr) return;
        const float distance = glm::distance(from, candidate->GetTransform().Position());
        if (distance >= shortest || !QueryBool("CheckGhostCanCollect", ghost->GetStaticID()))
            return;
        nearest = candidate;
        shortest = distance;
    });
    return nearest;
}

}  // namespace

void CollectQuestImp::Init() {
    QuestImp::Init();
    InitOper();
}

void CollectQuestImp::Dispose() {
    if (std::exchange(isDisposed_, true)) return;
    QuestImp::Dispose();
    events_.HandleEvent(false);
    ActionFacade::ChangeGuajiState(false, /*clearCmd=*/true, /*notify=*/false, /*force=*/true);
}

template <auto Handler>
void CollectQuestImp::Observe(int event) {
    // The call keeps this object alive, since it may dispose itself.
    const auto call = [this, weak = weak_from_this()](const DataPacket::Pointer& packet) {
        if (const auto self = weak.lock(); self && !isDisposed_) (this->*Handler)(packet);
    };
    events_.AddEvent(event, EventConnLuaHandler::Closure(call));
}

void CollectQuestImp::InitOper() {
    if (QuestData::Of(sid).type != QuestType::type_Collect ||
        QuestData::StateOf(sid) != QuestState::state_NotFinished) {
        return Dispose();
    }
    Observe<&CollectQuestImp::OnSeekerEnd>(EventNameDefine::EVENT_PLAYER_SEEKER_END);
    Observe<&CollectQuestImp::OnCollStateChange>(EventNameDefine::EVENT_COLLECT_ITEM_STATE_CHANGE);
    if (PlayerDeriveFacade::GetGhostExistState()) CheckTargetCollItem();
}

void CollectQuestImp::CheckTargetCollItem() {
    if (isCollecting_) return;
    Ghost* player = PlayerDeriveFacade::GetPlayerGhost();
    if (player == nullptr) return Dispose();
    if (!target_) target_ = NearestCollectable(player->GetTransform().Position());
    if (!target_) return;

    const engine::Vector3 place = target_->GetTransform().Position();
    if (PlayerDeriveFacade::DistanceWithPos(place, /*ignoney=*/true) > kTapRange) {
        MovementFacade::StartAutoMoveTo(player, place);
    } else {
        TargetJudgeTool::Instance().PressTarget(target_.get());
    }
}

void CollectQuestImp::OnCollStateChange(const DataPacket::Pointer& packet) {
    isCollecting_ = packet && packet->GetBool(0);
    if (isCollecting_) return;
    target_ = nullptr;
    InitOper();
}

}  // namespace game
