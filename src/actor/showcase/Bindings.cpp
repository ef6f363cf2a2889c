#include "actor/showcase/Bindings.h"

#include "actor/showcase/LookAtOtherPlayer.h"
#include "actor/showcase/NPCExhibition.h"
#include "actor/showcase/Npc.h"
#include "engine/lua/Describe.h"

namespace game {

void DescribeActorShowcase() {
    using engine::Describe;
    Describe<NPCExhibition>("NPCExhibition")
        .Method<&NPCExhibition::Move>("Move")
        .Method<&NPCExhibition::Restore>("Restore");
    Describe<LookAtOtherPlayer>("LookAtOtherPlayer").Method<&LookAtOtherPlayer::Init>("Init");
    Describe<Npc>("Npc").Field<&Npc::npcName>("npcName").Field<&Npc::radius>("radius");
}

}  // namespace game
