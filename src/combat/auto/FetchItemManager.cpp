/*
 * Announced drops wait in a queue, and an update in each frame leads the player to one of them at
 * a time. A step chooses the drop, has any swing ended, and then starts the walk; later steps wait
 * until that walk is over. A drop leaves the queue when it is picked up, gone or unwanted, or when
 * the way to it fails. The coroutine that fetches everything runs the same steps, so both share
 * the queue and the current drop. Numbers of orders tell a delayed step that a newer order has
 * replaced it.
 */
#include "combat/auto/FetchItemManager.h"

#include <algorithm>
#include <utility>

#include "actor/anim/AnimatorExtension.h"
#include "actor/registry/GhostMgr.h"
#include "combat/auto/AutoBattleMgr.h"
#include "combat/commands/ActionFacade.h"
#include "combat/quests/HandleQuestMgr.h"
#include "control/movement/MovementFacade.h"
#include "control/player/PlayerDeriveFacade.h"
#include "control/player/PlayerMoveControl.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Coroutine_Runner.h"
#include "core/frame/Updater.h"
#include "script/mediators/LuaItemMediator.h"
#include "session/GameMain.h"
#include "world/map/GameSceneManager.h"

namespace game {

namespace {

constexpr const char* kOwner = "FetchItemManager";
/// World units within which the player stands on a drop.
constexpr float kReach = 0.25f;

bool IsGone(int eid) { return GhostMgr::Instance().GetGhostByID(eid) == nullptr; }

/// The player's settings and quests decide, and may change while the drop lies there.
bool IsWanted(int eid) {
    const Ghost* item = GhostMgr::Instance().GetGhostByID(eid);
    return item != nullptr && LuaItemMediator::CheckItemFetchSetting(item->GetStaticID());
}

// Ids whose actors have gone are dropped at each insertion, which keeps the lists by map from
// growing without end.
void AddOnce(std::vector<int>& list, int eid) {
    std::erase_if(list, IsGone);
    if (std::ranges::find(list, eid) == list.end()) list.push_back(eid);
}

}  // namespace

void FetchItemManager::InitManager(PlayerMoveControl* pmc) {
    waiting_.clear();
    // The old queue is emptied even without a player, but then nothing is registered.
    if (pmc == nullptr) return;
    player_ = pmc;
    events_.AddEvent(EventNameDefine::EVENT_PLAYER_FETCH_ITEM_AUTOMATIC,
                     EventConnLuaHandler::To<&FetchItemManager::OnNeedFetchItemGet>(this));
    EventManager::Instance().RegistEvent(
        EventNameDefine::EVENT_PLAYER_FETCH_ITEM, kOwner,
        EventHandler1::To<&FetchItemManager::OnPlayerFetchItem>(this));
    Updater::Instance().AddUpdate(kOwner,
                                  engine::Action::To<&FetchItemManager::LoopCheckItemQueue>(this));
}

void FetchItemManager::Dispose() {
    EventManager& bus = EventManager::Instance();
    bus.RemoveEvent(EventNameDefine::EVENT_PLAYER_FETCH_ITEM, kOwner,
                    EventHandler1::To<&FetchItemManager::OnPlayerFetchItem>(this));
    // This handler is registered by a walk and not by `InitManager`, so it may still be there when
    // the manager stops.
    bus.RemoveEvent(EventNameDefine::EVENT_GHOST_SEEKER_FAILED, kOwner,
                    EventHandler1::To<&FetchItemManager::OnSeekerFailed>(this));
    Updater::Instance().RemoveUpdate(
        kOwner, engine::Action::To<&FetchItemManager::LoopCheckItemQueue>(this));
    events_.HandleEvent(false);
    fetchAll_.Stop();
    waiting_.clear();
    mFetchItemSoundDic.clear();
    current_ = kNoItem;
}

// The queue itself is kept. When the next new drop is announced the mode comes back on, and those
// still waiting are fetched too.
void FetchItemManager::SetFetchMode(bool state) {
    if (!state) current_ = kNoItem;
    isFetchMode_ = state;
}

bool FetchItemManager::CurInFetchMode() const {
    return isFetchMode_ && AutoBattleMgr::Instance().CanAutoOperation() && AutoFetchCondition() &&
           player_ && !player_->IsBusyWithNpc();
}

bool FetchItemManager::BagIsFull() const { return LuaItemMediator::CheckBagIsFull(); }

bool FetchItemManager::AutoFetchCondition() const { return !waiting_.empty() && !BagIsFull(); }

// Both -1 and the current id clear `current_`: with 7 being fetched, either one erases 7 from the
// queue. Any other id is erased without disturbing the walk under way. With nothing being fetched,
// -1 finds nothing to erase.
void FetchItemManager::RemoveFetchItem(int eid) {
    if (eid == kNoItem || eid == current_) eid = std::exchange(current_, kNoItem);
    std::erase(waiting_, eid);
}

void FetchItemManager::FetAllRemainItems(engine::Action act) {
    if (waiting_.empty()) return;
    const auto start = [this, act] {
        // Stops an earlier run first, as two coroutines would compete for the same current drop.
        fetchAll_.Stop();
        fetchAll_ = Coroutine_Runner::Instance->StartRoutine(FetchTarget(act));
    };
    ActionFacade::ChangeGuajiState(false, /*clearCmd=*/true, /*notify=*/false, /*force=*/true,
                                   engine::Action::Closure(start));
}

engine::Routine FetchItemManager::FetchTarget(engine::Action onComp) {
    const unsigned order = PlayerDeriveFacade::LatestOrder();
    const auto isReplaced = [order] {
        return PlayerDeriveFacade::LatestOrder() != order ||
               MovementFacade::CheckGhostCurInManualOrChangeTo();
    };
    // Neither another map nor a death in a dungeon ends what the player has ordered.
    const auto isInterrupted = [this, scene = GameMain::Instance()->mSceneId()] {
        return GameMain::Instance()->mSceneId() != scene ||
               (GameSceneManager::Instance().IsDungeon() && player_ && player_->isDie());
    };
    // One step a frame is enough, because `ExecuteFetch` returns early while the player is still
    // walking. An empty queue or a full bag ends the loop.
    while (!isInterrupted() && !isReplaced() && AutoFetchCondition()) {
        ExecuteFetch();
        co_await engine::Wait::NextFrame();
    }
    // An emptied queue or a full bag leads to the callback, and so does an interruption, even if
    // an order has come as well. A new order or manual control alone ends the routine silently.
    if (isInterrupted() || !isReplaced()) onComp();
}

// Checked anew in each frame, so a quest that holds back merely pauses the pick-up, which then
// goes on with the same drop.
void FetchItemManager::LoopCheckItemQueue() {
    if (CurInFetchMode() && !HandleQuestMgr::Instance().HoldsBack()) ExecuteFetch();
}

// Runs once a frame. A newly chosen drop goes straight on to ending the attack; for a drop chosen
// earlier this happens again only when the player neither moves, nor has path points left, nor
// searches for a path.
void FetchItemManager::ExecuteFetch() {
    if (!player_) return;
    const bool isNext = current_ == kNoItem;
    if (isNext) {
        if (waiting_.empty()) return;
        current_ = waiting_.front();
        // The last walk belonged to another choice and must not count as a failed attempt at this
        // one.
        lastWalk_.reset();
    }
    if (ItemExists() == nullptr) return;
    if (!isNext && (player_->CurInMoving() || player_->HasPathPoint() ||
                    !MovementFacade::SearchPathState(player_.get()))) {
        // An attack on the way undoes the choice but leaves the drop in the queue. The next frame
        // then chooses afresh, passes the test above and has the swing ended.
        if (AnimatorExtension::IsOnActionAttack(player_.get(), true)) current_ = kNoItem;
        return;
    }
    // The end of the swing is awaited already.
    if (player_->CheckGhostState(GhostStateType::CancelAttack)) return;
    // Ending the swing can take several frames, so the number of the order is captured now and
    // compared when the walk is due.
    const auto fetch = [this, order = PlayerDeriveFacade::LatestOrder()] {
        HandleItemFetch(order);
    };
    ActionFacade::Player_CancelAttack(engine::Action::Closure(fetch), /*need_move=*/true);
}

void FetchItemManager::HandleItemFetch(unsigned order) {
    if (PlayerDeriveFacade::LatestOrder() != order) return;
    // Looked up again, since the drop may have vanished or become unwanted during the wait.
    const engine::SceneObject* item = ItemExists();
    if (item == nullptr || !player_) return;
    const Walk walk{.from = player_->GetTransform().Position(),
                    .to = item->GetTransform().Position()};
    // The player already stands on the drop. It stays current until the pick-up event or its
    // disappearance removes it.
    if (glm::distance(walk.from, walk.to) <= kReach) return;
    // The same walk would end where it has ended before: at an invisible wall, say.
    if (lastWalk_ && lastWalk_->to == walk.to &&
        glm::distance(lastWalk_->from, walk.from) <= kReach) {
        // Measured along one axis: a walk from 3.0 towards 10.0 that ended at 3.1 has covered 0.1,
        // within the reach of 0.25, so the drop is given up. Had it ended at 6.0, another walk
        // would start from there.
        return RemoveFetchItem(kNoItem);
    }
    // Registered before the walk starts, so that a failure reported during the call is not missed.
    // The handler removes itself after a failure, hence the registration here for each walk.
    EventManager::Instance().RegistEvent(
        EventNameDefine::EVENT_GHOST_SEEKER_FAILED, kOwner,
        EventHandler1::To<&FetchItemManager::OnSeekerFailed>(this));
    MovementFacade::StartAutoMoveTo(player_.get(), walk.to);
    const bool isSearching = !MovementFacade::SearchPathState(player_.get());
    // Recorded only once a search is under way. Otherwise the next attempt from the same place
    // would look like a failed walk and cost the drop its place in the queue.
    if (isSearching) lastWalk_ = walk;  // a dead player, for one, sets out later
}

engine::SceneObject* FetchItemManager::ItemExists() {
    if (IsWanted(current_)) return GhostMgr::Instance().GetGhostObjByID(current_);
    RemoveFetchItem(kNoItem);
    return nullptr;
}

void FetchItemManager::OnNeedFetchItemGet(const DataPacket::Pointer& packet) {
    if (!packet) return;
    const int eid = packet->GetInt(0);
    // A drop that already waits is turned away before the scripts are asked. One that is unwanted
    // now is not queued, so a later change of the settings brings it in only if it is announced
    // again.
    if (std::ranges::find(waiting_, eid) != waiting_.end()) return;
    if (!IsWanted(eid)) return;
    AddOnce(waiting_, eid);
    AddOnce(mFetchItemSoundDic[GameMain::Instance()->mSceneId()], eid);
    isFetchMode_ = true;
}

void FetchItemManager::OnPlayerFetchItem(std::int64_t eid) {
    RemoveFetchItem(static_cast<int>(eid));
}

// The event also names other actors, so only the player's own failure gives up the current drop.
void FetchItemManager::OnSeekerFailed(std::int64_t eid) {
    if (eid != GhostMgr::PlayerEid()) return;
    EventManager::Instance().RemoveEvent(
        EventNameDefine::EVENT_GHOST_SEEKER_FAILED, kOwner,
        EventHandler1::To<&FetchItemManager::OnSeekerFailed>(this));
    RemoveFetchItem(kNoItem);
}

}  // namespace game
