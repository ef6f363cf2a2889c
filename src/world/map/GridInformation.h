#pragma once

#include <cstdint>
#include <map>

namespace game {

/// What stands in one cell, and which walkers it blocks.
class GridInformation {
public:
    bool IsTree() const { return (Data & kTree) != 0; }

    /// False for a size that has no entry.
    bool IsWalkBlocker(std::int32_t collisionSize) const {
        const auto entry = blockers_.find(collisionSize);
        return entry != blockers_.end() && entry->second;
    }
    void SetWalkBlocker(std::int32_t collisionSize, bool blocker) {
        blockers_[collisionSize] = blocker;
    }
    /// Derives the entry of size 0 from `Data`; the other sizes keep theirs.
    void UpdateWalkBlocker() { blockers_[0] = (Data & kBlocking) != 0; }

    std::int32_t MaxDynamicCollisizeSize = 0;
    std::int32_t Data = 0;  // flags

private:
    static constexpr std::int32_t kTree = 0x01;
    static constexpr std::int32_t kBlocking = 0x13;

    std::map<std::int32_t, bool> blockers_;
};

}  // namespace game
