#include "control/player/PlayerFacade.h"

#include "actor/Ghost.h"
#include "actor/registry/GhostMgr.h"
#include "control/movement/MovementFacade.h"

namespace game {

int PlayerFacade::PlayerEid() { return GhostMgr::PlayerEid(); }

Ghost* PlayerFacade::Player() {
    if (!player_) player_ = GhostMgr::Instance().GetGhostByID(PlayerEid());
    return player_.get();
}

void PlayerFacade::ClearFollowPath() { MovementFacade::ClearFollowPath(Player(), /*full=*/false); }

}  // namespace game
