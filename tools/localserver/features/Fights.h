#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "localserver/Features.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/sim/Entity.h"

namespace game::server {

class Buffs;
class Mounts;
class Scenes;
class Vitals;
struct Player;
struct SkillRow;

/// Rules the casts of players, monsters and pets: range, cool-down and cost, who is hit and how
/// hard, and who dies of it.
class Fights {
public:
    /// `killer` is the pet's owner for a pet's blow, and null when there is none.
    using DeathHook = std::function<void(Entity& victim, Entity* killer)>;
    using VictoryHook = std::function<void(Player& player, const Entity& monster)>;

    explicit Fights(const Services& services);

    /// Hooks remove no entity at once.
    void OnDeath(DeathHook hook) { deathHooks_.push_back(std::move(hook)); }
    /// Runs for each player in the scene who has hurt the monster in its last fight, dead ones
    /// included; for who is away then, when he comes back within two minutes.
    void OnVictory(VictoryHook hook) { victoryHooks_.push_back(std::move(hook)); }

    /// Whether it is free to cast the skill, at whatever distance.
    bool IsReady(const Entity& caster, const SkillRow& skill) const;
    static bool IsInRange(const Entity& caster, const SkillRow& skill, const Entity& target);
    /// The cast of an entity that the server leads. It stands still until the blow has ended.
    void Attack(Entity& caster, const SkillRow& skill, const Entity& target);
    /// `type` is one of the scripts' SkillProp.exetype_..., without that prefix.
    void ChangeHealth(Entity& target, int amount, const std::string& type, Entity* source = nullptr,
                      std::int16_t skill = 0, std::int16_t step = 0);

private:
    struct Cast {
        const SkillRow* skill;
        EntityId target;
        Cell aim;
        std::int16_t step;
    };

    /// "Team" is missing: with it clients attack nobody, as in peace.
    ErrorCode SetPkMode(Entity& player, int mode) const;
    int PkMode(const std::string& name) const;
    /// Players attack monsters, and each other as their PK mode says.
    bool IsEnemy(const Entity& one, const Entity& other) const;

    void Die(Entity& victim, Entity* killer);
    /// Counts the victory once for a player who is in the scene and has had a part in it.
    void Reward(Player& player, Entity& victim) const;
    void SendSkills(const Player& player) const;
    void Request(Player& player, int skill, EntityId target, std::optional<Cell> aim,
                 std::int16_t step);
    ErrorCode WhyNot(const Entity& caster, const Cast& cast) const;
    void Begin(Entity& caster, const Cast& cast);
    void Land(Entity& caster, const Cast& cast);
    std::vector<Entity*> TargetsOf(const Entity& caster, const Cast& cast) const;
    void Hit(Entity& caster, Entity& target, const Cast& cast);
    bool IsBoss(const Entity& entity) const;
    /// A client shows a buff at once, so it waits for the moment at which the blow is seen.
    void GiveBuff(Entity& bearer, const SkillRow& skill);
    void LeaveOnGround(const Entity& caster, const Cast& cast);
    bool Is(const SkillRow& skill, const std::string& search) const;
    void AddOrders(Control& control);

    const World& world_;
    Scenes& scenes_;
    Simulation& sim_;
    Buffs& buffs_;
    Mounts& mounts_;
    Vitals& vitals_;
    std::vector<DeathHook> deathHooks_;
    std::vector<VictoryHook> victoryHooks_;
    std::deque<Entity> fallen_;  // lately, while one of those who have hurt them was away
    std::optional<double> damageDelay_ = 0;  // of real players' casts; empty: it never comes
};

}  // namespace game::server
