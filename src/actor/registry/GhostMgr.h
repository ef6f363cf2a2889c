#pragma once

#include <cstdint>

#include "core/frame/Singleton.h"

namespace game {

class MsgPacket;

/// The registry of the scene's actors. It knows which entity is the local player.
class GhostMgr : public Singleton<GhostMgr> {
public:
    void Init();
    void HandleMessage_MC_Scene(MsgPacket& netParam);

    /// 0 while the player is in no scene.
    static std::int32_t PlayerEid() { return playerEid_; }
    static void SetPlayerEid(std::int32_t eid) { playerEid_ = eid; }

    // TODO(actors): the actors and their messages; a component on Global's GhostMgrObj

private:
    friend class Singleton<GhostMgr>;
    GhostMgr() = default;

    static inline std::int32_t playerEid_ = 0;
};

}  // namespace game
