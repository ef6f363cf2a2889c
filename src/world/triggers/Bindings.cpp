#include "world/triggers/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/scene/Transform.h"
#include "world/triggers/SceneTrigger.h"

namespace game {

using engine::Describe;

void DescribeSceneTriggers() {
    Describe<TriggerType>("TriggerType")
        .Enumerator("AirFlow", TriggerType::AirFlow)
        .Enumerator("Culling", TriggerType::Culling);
    Describe<TriggerMode>("TriggerMode")
        .Enumerator("ENTER", TriggerMode::ENTER)
        .Enumerator("EXIT", TriggerMode::EXIT);
    Describe<SceneTrigger>("SceneTrigger")
        .Field<&SceneTrigger::radius>("radius")
        .Field<&SceneTrigger::height>("height")
        .Field<&SceneTrigger::type>("type")
        .Field<&SceneTrigger::mode>("mode")
        .Property<&SceneTrigger::enter>("enter")
        .Method<&SceneTrigger::Destroy>("Destroy")
        .Static<&SceneTrigger::SetRole>("SetRole")
        .Static<&SceneTrigger::ClearRole>("ClearRole")
        .Static<&SceneTrigger::Distance2D>("Distance2D");
    Describe<SceneCullingTrigger>("SceneCullingTrigger").Extends<SceneTrigger>();
    Describe<AirFlowTrigger>("AirFlowTrigger")
        .Extends<SceneTrigger>()
        .Field<&AirFlowTrigger::next>("next")
        .Field<&AirFlowTrigger::effect>("effect")
        .Field<&AirFlowTrigger::time>("time")
        .Field<&AirFlowTrigger::centerHeight>("centerHeight");
}

}  // namespace game
