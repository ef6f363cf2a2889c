#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "core/events/EventContainerOld.h"
#include "core/frame/Singleton.h"
#include "engine/base/Math.h"
#include "engine/scene/Routine.h"

namespace game {

class PlayerMoveControl;

/// Auto pick-up: the scripts announce the drops to fetch, and the player walks to one after the
/// other. Picking up is the drop's own business, once the player stands on it.
class FetchItemManager : public Singleton<FetchItemManager> {
public:
    void InitManager(PlayerMoveControl* pmc);
    void Dispose();

    /// False also forgets which drop was being fetched.
    void SetFetchMode(bool state);
    /// True while the pick-up has the player.
    bool CurInFetchMode() const;
    bool BagIsFull() const;
    /// True when drops wait and the bag has room.
    bool AutoFetchCondition() const;
    int RemainFetchCount() const { return static_cast<int>(waiting_.size()); }

    /// -1 is the drop that is being fetched.
    void RemoveFetchItem(int eid);
    /// Switches the auto battle off, fetches all that waits or fits into the bag, and calls back.
    /// Nothing when no drop waits, and no callback when another order comes before that.
    void FetAllRemainItems(engine::Action act);

    /// By map, the drops that were announced and have not gone since.
    std::map<int, std::vector<int>> mFetchItemSoundDic;

private:
    friend class Singleton<FetchItemManager>;
    FetchItemManager() = default;

    static constexpr int kNoItem = -1;

    struct Walk {
        engine::Vector3 from, to;
    };

    void LoopCheckItemQueue();
    /// Takes the next step towards the first drop of the queue.
    void ExecuteFetch();
    /// Sets out for the drop while that order is the latest, or gives the drop up when the last
    /// walk has led nowhere.
    void HandleItemFetch(unsigned order);
    /// The drop that is being fetched. One that is gone, or no longer wanted, leaves the queue.
    engine::SceneObject* ItemExists();
    engine::Routine FetchTarget(engine::Action onComp);

    void OnNeedFetchItemGet(const DataPacket::Pointer& packet);
    void OnPlayerFetchItem(std::int64_t eid);
    void OnSeekerFailed(std::int64_t eid);

    engine::Handle<PlayerMoveControl> player_;
    EventContainerOld events_{"FetchItemManager"};
    std::vector<int> waiting_;  // entity ids, in the order of arrival
    int current_ = kNoItem;
    std::optional<Walk> lastWalk_;
    bool isFetchMode_ = false;
    engine::RoutineHandle fetchAll_;
};

}  // namespace game
