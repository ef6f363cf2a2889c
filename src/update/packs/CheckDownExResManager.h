#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/events/DataPacket.h"
#include "core/frame/Singleton.h"

namespace game {

/// Lets a character enter the world. One of a high level first needs the bundles of the "ex_res"
/// table, which a small first package then fetches at full speed, behind a window of the scripts.
class CheckDownExResManager : public Singleton<CheckDownExResManager> {
public:
    void Check(std::int64_t pid, std::int32_t level);

private:
    friend class Singleton<CheckDownExResManager>;
    CheckDownExResManager() = default;

    void BeginDownExRes(std::int64_t pid, const std::vector<std::string>& list, std::int64_t bytes);
    void UpdateProgress(std::int64_t nCurFileNum, std::int64_t nCompBytes);
    void CompDown();
    void OnLogout(const DataPacket::Pointer& packet);
    static void EnterGame(std::int64_t pid);

    std::int64_t waiting_ = 0;  // the character that the download is for; 0 for none
};

}  // namespace game
