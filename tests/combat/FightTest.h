#pragma once

#include <regex>
#include <string>

#include "combat/skills/CombatFacade.h"
#include "combat/skills/CombatSystem.h"
#include "tests/control/PlayerTest.h"
#include "tests/support/Scripts.h"

namespace game {

/// A warrior on the meadow, with the means to set up a fight.
class FightTest : public PlayerTest {
protected:
    // His skills, and their positions on the bar.
    static constexpr int kChop = 1101, kLogSplitter = 1111, kWhirlwind = 1112, kOakskin = 1113;
    static constexpr int kChopPosition = 1, kLogSplitterPosition = 4, kOakskinPosition = 6;

    static CombatSystem* Combat() { return Hero()->m_combatSystem.get(); }

    /// Returns a new monster that outlasts the test, as the player's target.
    Ghost* Target(int x, int y) {
        const int eid = std::stoi(Server(fmt::format("spawn 1 {} {} 1 100000", x, y)));
        RunSeconds(0.5f);
        Ghost* monster = GhostMgr::Instance().GetGhost(eid);
        Hero()->setTarget(&monster->Owner());
        return monster;
    }

    /// Returns the fields of the client's messages of that name since the order "journal".
    std::string Fields(const std::string& message) {
        RunFrames(2);
        std::string fields =
            std::regex_replace(Server("journal " + message), std::regex(R"([0-9.]+ \{|["}])"), "");
        std::ranges::replace(fields, ':', '=');
        std::ranges::replace(fields, ',', ' ');
        return fields;
    }

    /// Changes a row of the sample's tables. The client keeps what it has read of a skill.
    static void Edit(const std::string& table, int id, const std::string& assignments) {
        RunScript(
            fmt::format("local _ENV = require('LuaLogic/Data/{}')[{}] {}", table, id, assignments));
    }
};

}  // namespace game
