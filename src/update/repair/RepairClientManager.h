#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"
#include "update/repair/ThreadRepairClientEvent.h"

namespace game {

/// The step of the start that finds missing and damaged bundles, and adds them to what the update
/// downloads. It also rebuilds the list of downloaded bundles from the files that are there.
class RepairClientManager : public Singleton<RepairClientManager> {
public:
    /// Whether this start looks for damage at all. A repair is then offered when the files and
    /// their list do not add up.
    bool isBeginCheck = false;
    /// Before the start: a repair is offered in any case.
    void Force() { isBeginCheck = isForced_ = true; }

    /// `EVENT_REPAIR_CLIENT_COMP` follows; inside the call unless `isBeginCheck` is set.
    void Check();

    /// From the login on: tells the player once when bundles turn out to be unreadable. The next
    /// start offers to repair them.
    void Watch();

private:
    friend class Singleton<RepairClientManager>;
    RepairClientManager() = default;

    enum class Stage { Listing, Asking, WaitingForCompare, Checking };

    void OnWatch();
    void CallBack(const std::vector<std::string>& files) { files_ = files; }
    void OnUpdate();
    void Execute();
    bool LooksDamaged() const;
    void OnClickRepair() { stage_ = Stage::WaitingForCompare; }
    void CompCompare();
    void CompRepairCallBack(const std::optional<ThreadRepairClientEvent::Result>& result);
    void End();

    bool isForced_ = false;
    Stage stage_ = Stage::Listing;
    std::optional<std::vector<std::string>> files_;  // in the folder of downloaded bundles
    int lastPercent_ = 0;
};

}  // namespace game
