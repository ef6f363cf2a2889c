#pragma once

#include <cstdint>
#include <deque>
#include <set>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"
#include "engine/scene/Routine.h"
#include "resource/preload/IProgressStep.h"
#include "update/download/TransferStatus.h"
#include "update/version/VerCheck.h"

namespace game {

/// Finds out which bundles have to be downloaded before the game starts. It loads the newest table
/// that is on this device, then that of the server if it is newer, and has a worker compare them.
class HotFixVerCheck : public Singleton<HotFixVerCheck>, public IProgressStep {
public:
    /// At the start: the package's table, unless an update on this device is newer.
    void PreLoadZipData();
    /// When the account service has answered, and the versions stand: the table that counts.
    void PreLoadLocalData();
    /// The server's address is known.
    void PrepositionCompareVer();
    /// There is nothing to compare. Downloads that failed earlier are still due, unless it is
    /// forced.
    void SetCompCompare(bool isForce);

    std::int32_t TotalStep() override { return 20; }
    std::int32_t CurStep() override;

    std::vector<std::string> diffList;  // what is to be downloaded
    std::int64_t diffBytes = 0;
    bool isCompCompare = false;  // the check is over
    bool loadSvrHotver = false;
    bool loadlLocalHotVer = false;

private:
    friend class Singleton<HotFixVerCheck>;
    HotFixVerCheck() = default;

    void Load(eAllVer type);
    void ExecuteLoad();
    void LocalInitComp();

    engine::Routine Down();
    void TellFailure(const std::string& address, TransferStatus status);

    void CheckCompLoadLS();
    void CompareHash();
    void CompCompareHash(const std::vector<std::string>& list, std::int64_t bytes);
    void CountFail();

    std::deque<eAllVer> queLoad_;
    std::set<eAllVer> setAready_;  // each table is loaded once
    eAllVer curType_ = eAllVer::zip;
    bool isloading_ = false;
    bool isDown_ = false;        // the server's table is on this device
    bool tagNoCompare_ = false;  // failed downloads are counted as soon as there is a local table
    std::vector<std::string> listFail_;
};

}  // namespace game
