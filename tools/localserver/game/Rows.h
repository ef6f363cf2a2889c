#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "localserver/sim/Cell.h"

// The rows of the game's tables, as far as the rules need them. The tables' own files, in the
// sample's LuaLogic/Data, explain the columns. Distances are cells, times seconds.

namespace game::server {

class Ground;

/// An item with a count, or with a chance in percent.
struct ItemAmount {
    int item = 0;
    int amount = 0;
};

struct MonsterRow {
    std::string name;
    int level = 0, health = 0, attack = 0, speed = 0, experience = 0, money = 0;
    float radius = 0, notices = 0;
    double respawnSeconds = 0;
    bool isBoss = false;
    std::vector<int> skills;
    std::vector<ItemAmount> drops;
};

struct PersonRow {
    std::string name;
    double gatherSeconds = 0, regrowSeconds = 0;
};

/// What the player sees of how strong something makes him.
constexpr int CombatPower(int attack, int health, int defence) {
    return attack * 10 + health + defence * 4;
}

struct CallingRow {
    struct Growth {
        int first = 0, perLevel = 0;
        int At(int level) const { return first + perLevel * (level - 1); }
    };
    Growth health, mana, attack;
    int weapon = 0;

    int PowerPerLevel() const { return CombatPower(attack.perLevel, health.perLevel, 0); }
};

struct PetRow {
    std::string name;
    int skill = 0;
    int meal = 0, growth = 0, levels = 0;
};

struct SkillRow {
    std::int16_t id = 0, place = 0;
    int search = 0, targets = 0, mana = 0, buff = 0;
    float distance = 0, radius = 0, width = 0, power = 0;
    double cooldown = 0, windUp = 0, buffDelay = 0, lingers = 0;
    float lingerPower = 0;
};

struct BuffRow {
    double seconds = 0;
    float takes = 1, deals = 1;
    std::int64_t forbids = 0;  // a mask
    bool transforms = false;
};

struct ItemRow {
    int kind = 0, calling = 0, level = 0, stack = 1, price = 0;
    int attack = 0, health = 0, defence = 0;
    float heals = 0, calms = 0;
    double cooldown = 0;

    /// Combat power; above 0 for equipment only.
    int Power() const { return CombatPower(attack, health, defence); }
};

struct QuestRow {
    enum class Kind { Talk, Kill, Loot, Collect, Travel };
    Kind kind = Kind::Talk;
    int scene = 0, target = 0, item = 0, count = 0, giver = 0, receiver = 0, next = 0;
    int experience = 0, money = 0, pet = 0;
    std::vector<ItemAmount> items;
    bool hasOffer = false, hasThanks = false;  // words for the giver and the receiver
};

struct MapRow {
    struct Portal {
        static constexpr float kReach = 20;  // cells; a client uses it from nearer by

        int id = 0;
        Cell cell;
        Place exit;
    };
    struct Resident {
        int id = 0;
        Place place;
    };
    std::shared_ptr<const Ground> ground;  // maps with one source share it
    Cell size;                             // and the scene of its files: what clients are told
    int land = 0;
    int level = 0;             // that a flight there takes
    int countdownSeconds = 0;  // before its bosses wake
    Place arrival;
    std::vector<Portal> portals;
    std::vector<Resident> people, monsters;
    std::vector<std::vector<Cell>> strolls;
    std::map<std::string, Cell> marks;
};

}  // namespace game::server
