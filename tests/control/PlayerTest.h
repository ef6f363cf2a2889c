#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <glm/geometric.hpp>
#include <string>

#include "actor/registry/GhostMgr.h"
#include "control/movement/Movement.h"
#include "control/movement/MovementFacade.h"
#include "control/player/PlayerMoveControl.h"
#include "tests/support/ClientTest.h"
#include "world/map/ClientAndServerCoordinateConverter.h"

namespace game {

/// The local player on the open meadow of the first map, where nobody else moves.
class PlayerTest : public ClientTest {
protected:
    static constexpr engine::Vector2 kMeadow{480, 580};

    PlayerTest() : ClientTest(Stage::InGame) {
        for (const char* order : {"life off", "crowd 0", "remove monsters", "goto 1001 meadow"}) {
            Server(order);
        }
        RunSeconds(3);
        Server("journal");
    }

    static PlayerMoveControl* Hero() { return GhostMgr::Instance().PlayerDerive(); }
    static Movement& Moves() { return *Hero()->m_movementSystem; }
    static engine::Vector3 Position() { return Hero()->GetTransform().Position(); }
    static engine::Vector2 Cell() {
        return ClientAndServerCoordinateConverter::ClientToServer(Position());
    }
    static engine::Vector3 Ground(engine::Vector2 cell) {
        return ClientAndServerCoordinateConverter::ServerToClient(cell);
    }
    static float CellsTo(engine::Vector2 cell) { return glm::distance(Cell(), cell); }
    static void Steer(float x, float y) { MovementFacade::JotStickControl(Hero(), {x, y, 0}); }

    /// Runs until a path has been searched and walked.
    static void FinishWalk() {
        RunFrames(3);
        EXPECT_TRUE(RunUntil([] { return !Hero()->CurInMoving() && !Moves().CurInSeeking; }, 120));
    }

    /// Returns how many messages of that name the server has had since the order "journal".
    int Sent(const std::string& message) {
        return static_cast<int>(std::ranges::count(Server("journal " + message), ';'));
    }

    /// Returns a new monster at that offset from the player, in cells.
    Ghost* Spawn(int x, int y) {
        const int eid = std::stoi(Server(fmt::format("spawn 1 {} {}", x, y)));
        RunSeconds(1);
        return GhostMgr::Instance().GetGhost(eid);
    }
};

}  // namespace game
