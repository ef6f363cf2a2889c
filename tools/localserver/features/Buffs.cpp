#include "localserver/features/Buffs.h"

#include <cmath>
#include <cstdint>
#include <string>

#include "localserver/Arguments.h"
#include "localserver/Control.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/sim/Simulation.h"
#include "localserver/wire/Messages.h"

namespace game::server {

Buffs::Buffs(const Services& services) : world_(services.world), sim_(services.sim) {
    // A client that reconnects still holds the masks of its last session.
    services.scenes.OnEnterGame([this](const Player& player) {
        for (const char* name :
             {"EntityProp.attr_effect_data", "EntityProp.attr_behaviorforbid_data"}) {
            player.connection->Send(MsgUpdPlayerPropsDataNotify{world_.Id(name), 0});
        }
    });
    services.control.On("buff", [this](Arguments words) {
        Entity& entity = sim_.Named(words.Word());
        const int buff = words.Int();
        const double seconds = words.NextOr(world_.buffs.Get(buff).seconds);
        seconds > 0 ? Give(entity, buff, seconds) : End(entity, buff);
        return "ok";
    });
}

void Buffs::Give(Entity& entity, int buff, double seconds) const {
    const double end = entity.buffs[buff] = sim_.Now() + seconds;
    Publish(entity);
    if (Forbids(entity, "Move")) sim_.Halt(entity);
    if (entity.connection) {
        entity.connection->Send(MsgPlayerUpdGeneNotify{
            .eid = entity.id, .gid = buff, .duration = std::lround(seconds * 1000)});
    }
    sim_.After(seconds, entity, [this, buff, end](Entity& bearer) {
        const auto found = bearer.buffs.find(buff);
        if (found != bearer.buffs.end() && found->second == end) End(bearer, buff);
    });
}

void Buffs::End(Entity& entity, int buff) const {
    if (entity.buffs.erase(buff) == 0) return;
    Publish(entity);
    if (entity.connection) entity.connection->Send(MsgPlayerRmvGeneNotify{entity.id, buff});
}

void Buffs::EndAll(Entity& entity) const {
    while (!entity.buffs.empty()) End(entity, entity.buffs.begin()->first);
}

void Buffs::Publish(Entity& entity) const {
    std::int64_t effects = 0, forbidden = 0;
    for (const auto& [buff, end] : entity.buffs) {
        effects |= std::int64_t{1} << (buff & 63);
        forbidden |= world_.buffs.Get(buff).forbids;
    }
    sim_.SetAttribute(entity, "attr_behaviorforbid_data", forbidden);
    sim_.SetAttribute(entity, "attr_effect_data", effects);
}

bool Buffs::Forbids(const Entity& entity, const std::string& name) const {
    return !entity.buffs.empty() && (sim_.Attribute(entity, "attr_behaviorforbid_data") >>
                                         world_.Id("CombatProp.Forbid_" + name) &
                                     1) != 0;
}

float Buffs::Factor(const Entity& entity, float BuffRow::*column) const {
    float factor = 1;
    for (const auto& [buff, end] : entity.buffs) factor *= world_.buffs.Get(buff).*column;
    return factor;
}

}  // namespace game::server
