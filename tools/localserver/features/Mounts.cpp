#include "localserver/features/Mounts.h"

#include <algorithm>

#include "localserver/Arguments.h"
#include "localserver/Control.h"
#include "localserver/features/Functions.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/sim/Simulation.h"
#include "localserver/wire/Messages.h"

namespace game::server {

Mounts::Mounts(const Services& services) : world_(services.world), sim_(services.sim) {
    services.scenes.OnEnterGame([this](Player& player) {
        // A client that reconnects still holds the state of its last session.
        player.connection->Send(
            MsgUpdPlayerPropsDataNotify{world_.Id("EntityProp.attr_horse_ride_state"), 0});
        Prepare(player.entity);
    });
    sim_.OnAttribute("attr_horse_use_modle", [this](Entity& entity) {
        SetRiding(entity, sim_.Attribute(entity, "attr_horse_ride_state") != 0);
    });
    Functions& functions = services.features.Get<Functions>(services);
    functions.On("HorseRide", [this](Player& player, const auto& request) {
        const bool mounts = request.datax != 0;
        if (mounts && (world_.mountSpeeds.empty() || !player.entity.IsAlive() ||
                       IsTransformed(player.entity))) {
            return ErrorCode::CurrentStateCantMount;
        }
        // From the first ride on, the client mounts by itself on a long walk.
        if (mounts) sim_.SetAttribute(player.entity, "attr_horse_level", 1);
        SetRiding(player.entity, mounts);
        return ErrorCode::Success;
    });
    services.control.On("ride", [this](Arguments words) {
        Entity& entity = sim_.Named(words.Word());
        SetRiding(entity, words.Word() == "on");
        return "ok";
    });
}

void Mounts::Prepare(Entity& entity) const {
    if (!world_.mountSpeeds.empty()) {
        sim_.SetAttribute(entity, "attr_horse_use_modle", world_.mountSpeeds.begin()->first);
    }
    SetRiding(entity, false);
}

bool Mounts::IsTransformed(const Entity& entity) const {
    return std::ranges::any_of(
        entity.buffs, [this](const auto& buff) { return world_.buffs.Get(buff.first).transforms; });
}

void Mounts::SetRiding(Entity& entity, bool isRiding) const {
    sim_.SetAttribute(entity, "attr_horse_ride_state", isRiding ? 1 : 0);
    const int* speed = isRiding ? world_.mountSpeeds.Find(static_cast<int>(
                                      sim_.Attribute(entity, "attr_horse_use_modle")))
                                : nullptr;
    sim_.SetSpeed(entity, speed != nullptr ? *speed : world_.walkingSpeed);
}

}  // namespace game::server
