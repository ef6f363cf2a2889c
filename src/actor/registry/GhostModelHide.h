#pragma once

#include <cstdint>
#include <vector>

#include "actor/GhostComp.h"

namespace game {

/// Lower values stay visible first.
enum class VisiblePrority { Enemy = 0, Team = 1, Other = 2, End = 3 };

/// On the local player: limits how many other players and monsters are shown, by priority and then
/// by distance. It only sets the state `Invisible`; each actor decides what that hides.
class GhostModelHide : public GhostComp {
public:
    static constexpr float m_checkGhostInterval = 0.3f;
    /// Monsters so far away, in world units, are hidden.
    static inline float AwayRange = 15;
    static inline std::int32_t m_maxMonsterActiveCount = 20;
    static inline std::int32_t m_maxPlayerActiveCount = 20;

    GhostCompType CompType() const override { return GhostCompType::ModelHide; }
    void DisComp() override {}
    void OnUpdate() override;

    static void setMonsterMaxCount(std::int32_t count) { m_maxMonsterActiveCount = count; }
    static void setMonsterMaxDistance(std::int32_t dis) { AwayRange = static_cast<float>(dis); }
    static void setPlayerMaxCount(std::int32_t count) { m_maxPlayerActiveCount = count; }

    /// Whether the owner's PK mode makes that player an enemy.
    bool CheckOtherTargetAutoSel(game::Ghost* actor) const;
    /// Despite their names, these two are true when both have a team (a guild) and not the same.
    bool inSameTeam(game::Ghost* actor) const;
    bool inSameGuild(game::Ghost* actor) const;
    /// False for an offline player, who is not counted.
    static bool isNeedSet(game::Ghost* actor);

private:
    struct VisibleGhostInfo {
        VisiblePrority prority;
        GhostType ghostType;
        float dis;  // more for one that is hidden
        std::int32_t eid;
        engine::Handle<game::Ghost> ghost;
    };

    void arrangeGhost();
    VisiblePrority PriorityOf(game::Ghost& player) const;
    bool IsInRivalGroup(game::Ghost* actor, std::int32_t property) const;

    float elapsedSeconds_ = 0;
    std::vector<VisibleGhostInfo> candidates_;
};

/// The same limits, for scripts that hold no component.
class GhostModelHideFacade {
public:
    static constexpr auto setMonsterMaxCount = &GhostModelHide::setMonsterMaxCount;
    static constexpr auto setMonsterMaxDistance = &GhostModelHide::setMonsterMaxDistance;
    static constexpr auto setPlayerMaxCount = &GhostModelHide::setPlayerMaxCount;
};

}  // namespace game
