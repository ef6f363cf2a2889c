#include "actor/GhostComp.h"

#include "actor/Ghost.h"

namespace game {

void GhostComp::InitComp(int, game::Ghost* ghost) { ghost_ = ghost; }

game::Ghost* GhostComp::Ghost() const { return ghost_.get(); }

void GhostComp::SetGhost(game::Ghost* ghost) { ghost_ = ghost; }

int GhostComp::Eid() const { return ghost_ ? ghost_->EID : 0; }

}  // namespace game
