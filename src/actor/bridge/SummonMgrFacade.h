#pragma once

#include <cstdint>

namespace game {

class GhostBase;

/// The hot-update module's registry of summoned actors, by their owner's entity id.
class SummonMgrFacade {
public:
    static void DelSummonById(std::int32_t eid);
    static bool ContainSummonById(std::int32_t eid);
    static GhostBase* GetSummonById(std::int32_t eid);
};

}  // namespace game
