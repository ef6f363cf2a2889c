#include "localserver/features/Sights.h"

#include <cstdint>

#include "localserver/Control.h"
#include "localserver/features/Functions.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/sim/Simulation.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

struct Record {
    const char* attribute;
    const char* function;
    bool takesOneBit;  // by its number from 1, and not the whole field
};
constexpr Record kRecords[] = {{"player_animation_lib", "save_player_animation_lib", false},
                               {"guide_steps", "save_guide_step", true},
                               {"EP_mapunlockeff", "mapunlockeff", true}};

}  // namespace

Sights::Sights(const Services& services) : world_(services.world) {
    Functions& functions = services.features.Get<Functions>(services);
    for (const Record& record : kRecords) {
        functions.On(record.function,
                     [record, &sim = services.sim](Player& player, const auto& request) {
                         std::int64_t& bits = player.character.seen[record.attribute];
                         const auto bit = (static_cast<std::uint64_t>(request.datax) - 1) & 63;
                         bits = record.takesOneBit ? bits | std::int64_t{1} << bit : request.datax;
                         sim.SetAttribute(player.entity, record.attribute, bits);
                         return ErrorCode::Success;
                     });
    }
    services.control.OnSwitch("veterans", [this](bool isOn) { makesVeterans_ = isOn; });
}

void Sights::Prepare(Character& character) const {
    for (const Record& record : kRecords)
        character.seen[record.attribute] = makesVeterans_ ? -1 : 0;
}

void Sights::Send(Connection& connection, const Character& character) const {
    for (const auto& [attribute, bits] : character.seen) {
        connection.Send(MsgUpdPlayerPropsDataNotify{world_.Id("EntityProp." + attribute), bits});
    }
}

}  // namespace game::server
