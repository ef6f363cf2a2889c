#include "localserver/features/GameMaster.h"

#include <stdexcept>
#include <utility>

#include "localserver/features/Bag.h"
#include "localserver/features/Fights.h"
#include "localserver/features/Functions.h"
#include "localserver/features/Pets.h"
#include "localserver/features/Progress.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/sim/Simulation.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

/// The items that are amounts, and what `Progress` calls them.
constexpr std::pair<const char*, const char*> kCurrencyItems[] = {
    {"ItemProp.Things_money", "money"},
    {"ItemProp.Things_diamonds", "diamonds"},
    {"ItemProp.Things_bindDiamonds", "bound"},
    {"ItemProp.Things_skill_sp", "sp"}};

}  // namespace

GameMaster::GameMaster(const Services& services)
    : world_(services.world),
      sim_(services.sim),
      bag_(services.features.Get<Bag>(services)),
      fights_(services.features.Get<Fights>(services)),
      progress_(services.features.Get<Progress>(services)) {
    services.router.On<MsgGMCommand>(
        Stage::Playing, [this, &scenes = services.scenes](Connection& c, const auto& command) {
            try {
                Obey(scenes.PlayerOf(c), command.cmd);
            } catch (const std::runtime_error&) {
                // A mistyped command is no fault of the client.
            }
        });
    AddFunctions(services);
}

void GameMaster::Obey(Player& player, Arguments words) const {
    const std::string command = words.Word();
    if (command == "am") {
        progress_.AddCurrency(player, "money", words.Int());
    } else if (command == "ai") {
        const int item = words.Int();
        Give(player, item, words.NextOr(1));
    } else if (command == "slng") {
        progress_.RaiseToLevel(player, words.Int());
    } else if (command == "ks") {
        KillInSight(player);
    }
}

void GameMaster::Give(Player& player, int item, int count) const {
    if (item == world_.Id("ItemProp.Things_exp")) return progress_.AddExperience(player, count);
    for (const auto& [id, currency] : kCurrencyItems) {
        if (item == world_.Id(id)) return progress_.AddCurrency(player, currency, count);
    }
    if (count > 0 && world_.items.contains(item)) bag_.Add(player, item, count);
}

void GameMaster::KillInSight(Player& player) const {
    for (Entity* monster : sim_.InScene(player.entity.scene, EntityKind::Monster)) {
        if (!monster->IsAlive() || !player.entity.sight.contains(monster->id)) continue;
        fights_.ChangeHealth(*monster, -monster->health, "damage", &player.entity, /*skill=*/0,
                             /*step=*/-1);
    }
}

void GameMaster::AddFunctions(const Services& services) const {
    Functions& functions = services.features.Get<Functions>(services);
    const Pets& pets = services.features.Get<Pets>(services);
    functions.On("PET_changeModel", [this, &pets](Player& player, const auto& request) {
        const auto pet = static_cast<int>(request.datax);
        if (!world_.pets.contains(pet)) return ErrorCode::InvalidParam;
        if (player.character.pet != pet) pets.Adopt(player, pet);
        return ErrorCode::Success;
    });
    functions.On("HorseSetModel", [this](Player& player, const auto& request) {
        const auto mount = static_cast<int>(request.datax);
        if (!world_.mountSpeeds.contains(mount)) return ErrorCode::InvalidParam;
        sim_.SetAttribute(player.entity, "attr_horse_use_modle", mount);
        return ErrorCode::Success;
    });
    // Every player owns all mounts already.
    functions.On("PayingMountUnlock", [](Player&, const auto&) { return ErrorCode::Success; });
}

}  // namespace game::server
