#pragma once

#include "actor/GhostMonster.h"
#include "actor/GhostPlayer.h"
#include "engine/anim/StateMachine.h"
#include "tests/control/PlayerTest.h"

namespace game {

/// Others round the local player, who do only what the test orders the server to have them do.
class ActorTest : public PlayerTest {
protected:
    /// Returns it once its model is there and it has made its entrance.
    engine::Handle<GhostMonster> Monster(int kind = 1) {
        const auto monster = Arrived<GhostMonster>(Server(fmt::format("spawn {} 12 0", kind)));
        EXPECT_TRUE(RunUntil([&] { return !monster->m_bAppearAction; }));
        RunSeconds(0.5f);
        return monster;
    }
    engine::Handle<GhostPlayer> OtherPlayer() { return Arrived<GhostPlayer>(Server("crowd 1")); }

    /// An order whose first word after the verb is the actor.
    void Order(const char* verb, const Ghost& actor, const std::string& rest = {}) {
        EXPECT_EQ(Server(fmt::format("{} {} {}", verb, actor.EID, rest)), "ok");
    }

    static bool Plays(const GhostBase& actor, const char* state) {
        const engine::StateMachine& machine = *actor.animator;
        return (machine.IsInTransition() ? machine.Next() : machine.Current()).IsNamed(state);
    }
    static bool ComesToPlay(const GhostBase& actor, const char* state, float seconds = 3) {
        return RunUntil([&] { return Plays(actor, state); }, seconds);
    }

    template <class T>
    static engine::Handle<T> Arrived(const std::string& eid) {
        engine::Handle<T> actor;
        EXPECT_TRUE(RunUntil([&] {
            actor = dynamic_cast<T*>(GhostMgr::Instance().GetGhost(std::stoi(eid)));
            return actor && actor->IsLoaded;
        }));
        return actor;
    }
};

}  // namespace game
