/*
 * Compares the local player's distance to this portal frame by frame, then either opens the map
 * window or sends the server a request to enter a scene. canEnterMap is the latch between frames:
 * firing lowers it, and it rises again once the player is out of range or kArmEvent arrives. The
 * bus holds a delegate to this object from OnCreated on, so OnDestroyed has to remove it under the
 * same name.
 */
#include "world/map/PortalPointTrigger.h"

#include <fmt/format.h>

#include <glm/geometric.hpp>

#include "actor/Ghost.h"
#include "actor/anim/AnimatorExtension.h"
#include "actor/registry/GhostMgr.h"
#include "combat/quests/HandleQuestMgr.h"
#include "control/movement/MovementFacade.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/GameStateMgr.h"
#include "net/messages/MessageFields.h"
#include "net/messages/SceneMessages.h"
#include "render/effects/EffectMgr.h"
#include "script/queries/FuncIDMgr.h"
#include "script/queries/Query.h"
#include "ui/framework/windows/UIMgr.h"
#include "world/map/GameMapManager.h"
#include "world/map/GameSceneManager.h"

namespace game {

namespace {

constexpr float kRadius = 1;
constexpr int kArmEvent = EventNameDefine::EVENT_CHANGE_PORTAL_POINT_CAN_ENTER_MAP;

Ghost* Player() { return GhostMgr::Instance().GetGhostByID(GhostMgr::PlayerEid()); }

/// A unique name, since the bus keeps one listener per name and every portal needs the event.
std::string ListenerName(const PortalPointTrigger& portal) {
    return fmt::format("PortalPointTrigger{}", portal.InstanceId());
}

}  // namespace

std::int32_t PortalPointTrigger::CurPortalId() const {
    const GameMapManager* map = GameMapManager::Instance();
    return map != nullptr ? map->getCurPortalId(&Owner()) : 0;
}

void PortalPointTrigger::OnCreated() {
    // Without an answer isMapPoint keeps the value it had.
    if (const auto isSame = Query("CheckTargetMapIdIsSame", CurPortalId())) {
        isMapPoint = !isSame->GetBool(0);
    }
    EventManager::Instance().RegistEvent(
        kArmEvent, ListenerName(*this),
        engine::Action::To<&PortalPointTrigger::HandlePortalPointTrigger>(this));
}

void PortalPointTrigger::OnDestroyed() {
    EventManager::Instance().RemoveEvent(
        kArmEvent, ListenerName(*this),
        engine::Action::To<&PortalPointTrigger::HandlePortalPointTrigger>(this));
}

void PortalPointTrigger::OnFrame() {
    Ghost* player = GameStateMgr::getState() == GameState::InGame ? Player() : nullptr;
    if (player == nullptr || GhostMgr::Instance().IsEntryPending()) return;
    // Written as a negation so that a distance that is not a number counts as out of range, as
    // does a distance of exactly 1.
    if (!(glm::distance(GetTransform().Position(), player->GetTransform().Position()) < kRadius)) {
        canEnterMap = true;
        return;
    }
    // These two tests come before the latch falls, so a player who attacks or cannot move inside
    // the radius still sets the portal off as soon as he can.
    if (!canEnterMap || AnimatorExtension::IsOnActionAttack(player, true)) return;
    if (!player->CheckGhostCanMove()) return;

    canEnterMap = false;
    // Once mHasCompleteQuest is set, a map point goes on to the request below like any other
    // portal.
    if (isMapPoint && !HandleQuestMgr::Instance().mHasCompleteQuest) {
        UIMgr::Instance().Open(
            UINameEnum::MapWindowUI, UIWindowShowMode::HideOther,
            {0, "PlayUnBlockEffect", GameSceneManager::Instance().SceneId() + 1});
        return;
    }
    MovementFacade::ClearFollowPath(player, /*full=*/false);
    // The sid is the portal's index plus one: index 2 goes out as 3.
    Send(MsgEnterSceneRequest{.sid = static_cast<std::int16_t>(CurPortalId() + 1),
                              .reason = FuncIDMgr::Instance().GetFuncID("SceneProp.sePortal")});
    PlayEffect();
}

void PortalPointTrigger::PlayEffect() {
    const Ghost* player = Player();
    // Without a player the query is not even run, and an empty path in the answer skips just that
    // one effect.
    const auto answer =
        player != nullptr ? Query("GetMapPortalEffectPath", CurPortalId()) : nullptr;
    if (!answer) return;
    const std::string onPlayer = answer->GetString(0).value_or("");
    const std::string onPortal = answer->GetString(1).value_or("");
    if (!onPlayer.empty()) EffectMgr::Instance->PlayEffect(onPlayer, &player->Owner());
    if (!onPortal.empty()) EffectMgr::Instance->PlayEffect(onPortal, &Owner());
}

}  // namespace game
