#include "actor/Ghost.h"

namespace game {

Ghost::Ghost() = default;
Ghost::~Ghost() = default;

}  // namespace game
