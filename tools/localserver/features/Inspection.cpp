#include "localserver/features/Inspection.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "localserver/Arguments.h"
#include "localserver/Control.h"
#include "localserver/game/World.h"
#include "localserver/sim/Ground.h"
#include "localserver/sim/Simulation.h"

namespace game::server {

namespace {

constexpr std::size_t kJournalLength = 4000;
constexpr const char* kKindNames[] = {"player", "monster", "person", "drop", "ground", "pet"};

std::string Describe(const Entity& entity) {
    return fmt::format("eid={} scene={} x={} y={} dir={} hp={} maxhp={} mp={} level={} speed={}",
                       entity.id, entity.scene, entity.cell.X(), entity.cell.Y(), entity.direction,
                       entity.health, entity.maxHealth, entity.mana, entity.level, entity.speed);
}

}  // namespace

Inspection::Inspection(const Services& services) : world_(services.world), sim_(services.sim) {
    services.router.onMessage = [this, &clock = services.clock](const std::string& text) {
        if (journal_.size() == kJournalLength) journal_.pop_front();
        journal_.push_back({clock.Now(), text});
    };
    Control& control = services.control;
    control.On("journal", [this](const std::string& name) { return Journal(name); });
    control.On("where", [this](const std::string& who) {
        return Describe(sim_.Named(who.empty() ? "me" : who));
    });
    control.On("near", [this](const std::string&) { return Near(); });
    control.On("ground", [this](const std::string& words) { return Cells(words); });
    control.On("attr", [this](Arguments words) {
        Entity& entity = sim_.Named(words.Word());
        const std::string name = words.Word();
        const auto value = words.Next<std::int64_t>();
        name == "attr_move_speed" ? sim_.SetSpeed(entity, static_cast<int>(value))
                                  : sim_.SetAttribute(entity, name, value);
        return "ok";
    });
    control.OnSwitch("life", [this](bool isOn) {
        sim_.isLiving = isOn;
        if (isOn) return;
        for (const EntityKind kind : {EntityKind::Player, EntityKind::Monster, EntityKind::Pet}) {
            for (Entity* entity : sim_.Watched(kind)) sim_.Halt(*entity);
        }
    });
}

std::string Inspection::Near() const {
    const Entity& me = sim_.Named("me");
    std::vector<const Entity*> seen;
    for (const EntityId id : me.sight) seen.push_back(sim_.Find(id));
    std::ranges::stable_sort(seen, {},
                             [&](const Entity* one) { return Distance(one->cell, me.cell); });
    std::string list;
    for (const Entity* one : seen) {
        list += fmt::format("{}:{}:{}:{}:{}:{};", one->id, kKindNames[static_cast<int>(one->kind)],
                            one->staticId, one->cell.X(), one->cell.Y(), one->health);
    }
    return list;
}

std::string Inspection::Cells(Arguments words) const {
    const Ground& ground = world_.GroundOf(words.Int());
    std::string list;
    while (!words.AtEnd()) {
        const Cell cell{words.Next<float>(), words.Next<float>()};
        list += fmt::format("{:d}:{};", ground.IsWalkable(cell), ground.HeightAt(cell));
    }
    return list;
}

std::string Inspection::Journal(const std::string& name) {
    if (name.empty()) {
        journal_.clear();
        return "ok";
    }
    std::string list;
    for (const auto& [time, text] : journal_) {
        if (text.substr(0, text.find(' ')) == name)
            list += fmt::format("{:.3f}{};", time, text.substr(name.size()));
    }
    return list;
}

}  // namespace game::server
