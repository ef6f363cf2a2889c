/*
 * Checks how the actors' state graph chooses a state from parameters and from states that are
 * played by name. The fixture gives the graph a few made clips and moves a single machine by hand,
 * so time passes only in Advance(). IsIn() already counts the target of a running transition,
 * which lets a check follow right after a change.
 */
#include <gtest/gtest.h>

#include "engine/anim/StateMachine.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/system/Files.h"
#include "tests/engine/anim/Figures.h"

namespace engine {
namespace {

int Hash(const char* name) { return StateMachine::Hash(name); }

/// The state graph that the models of the sample share.
class ActorGraph : public testing::Test {
protected:
    ActorGraph() {
        const LogCapture log;  // most clips are missing here
        const auto text = ReadFile("sample/hot_fix_file/ResFile/Model/Actor.graph.json");
        StateGraph& graph = StateGraph::Parse(text->View(), "actor");
        std::vector<Handle<Clip>> clips;
        for (const char* name : {"idle", "run"}) clips.emplace_back(&MakeClip(name, 1, 0, 0, true));
        for (const char* name : {"attack1", "hit01", "die"}) {
            clips.emplace_back(&MakeClip(name, 1, 0, 0));
        }
        graph.SetClips(clips);
        machine.SetGraph(&graph);
    }
    ~ActorGraph() override {
        // The scene goes before the assets, because the machine in it still refers to the graph
        // and its clips.
        World::Quit();
        Asset::DestroyAll();
    }

    // Sets the lasting flag together with the matching trigger, so the flag still tells the graph
    // about the movement after the trigger has been used.
    void Move(bool on) {
        machine.SetBool(Hash("move"), on);
        machine.SetTrigger(Hash(on ? "run" : "idle"));
    }
    /// Where it is, or goes to.
    bool IsIn(const char* state) const {
        return (machine.IsInTransition() ? machine.Next() : machine.Current()).IsNamed(state);
    }
    void Run(float seconds) {
        // A sixteenth of a second has no rounding error in a float, so the number of steps is
        // exact: 0.5 s makes 8.
        for (float passed = 0; passed < seconds; passed += 0.0625f) machine.Advance(0.0625f);
    }

    StateMachine& machine = MakeFigure().Add<StateMachine>();
};

TEST_F(ActorGraph, ParametersSelectTheState) {
    Move(true);
    Run(0.5f);
    EXPECT_TRUE(IsIn("run"));

    // It stops to strike.
    Move(false);
    machine.Play("attack1");
    machine.SetInt(Hash("attack"), 1);
    // Lets the machine take up the new parameters without any time passing.
    machine.Advance(0);
    Run(1);
    // The attack is held as long as its parameter is set, even after the clip has reached its end.
    // Setting it to 0 leads back to idle at once.
    EXPECT_TRUE(IsIn("attack1"));
    EXPECT_GE(machine.Current().normalizedTime, 1);  // whoever looks each frame sees the end
    machine.SetInt(Hash("attack"), 0);
    machine.Advance(0);
    EXPECT_TRUE(IsIn("idle"));

    machine.SetBool(Hash("die"), true);
    Run(0.5f);
    EXPECT_TRUE(IsIn("fall"));
    // Whoever has fallen doesn't get up to run. The flag isn't forgotten, though: it leads to
    // "run" as soon as "die" is cleared.
    Move(true);
    Run(3);
    EXPECT_TRUE(IsIn("fall"));
    machine.SetBool(Hash("die"), false);
    Run(0.5f);
    EXPECT_TRUE(IsIn("run"));
}

TEST_F(ActorGraph, AnyOrderGoesBeforeTheShowOfABlow) {
    const struct {
        const char* parameter;
        const char* state;
    } orders[] = {{"move", "run"}, {"jump", "leap"}, {"ride", "sit"}, {"die", "fall"}};
    for (const auto& order : orders) {
        machine.Play("hit01");
        Run(0.25f);
        // Such a trigger must not cut the blow short, whereas the flag set after it must end it at
        // once.
        machine.SetTrigger(Hash("idle"));  // others' figures get it in every frame
        machine.Advance(0);
        EXPECT_TRUE(IsIn("hit01")) << order.state;
        machine.SetBool(Hash(order.parameter), true);
        machine.Advance(0);
        EXPECT_TRUE(IsIn(order.state)) << order.state;
        // Takes the order back and waits, so that the next one starts without it.
        machine.SetBool(Hash(order.parameter), false);
        Run(3);
    }
}

TEST_F(ActorGraph, StatesThatArePlayedByNameStayOrReturnToIdle) {
    // Each state must still be there after 0.75 s. After 2.75 s the blows have gone back to idle,
    // while "run" and "die" remain. The state "die" is reached by name here; the parameter of that
    // name leads to "fall".
    const struct {
        const char* state;
        const char* later;
    } cases[] = {{"run", "run"}, {"die", "die"}, {"hit01", "idle"}, {"attack1", "idle"}};
    for (const auto& c : cases) {
        machine.Play(c.state);
        Run(0.75f);
        EXPECT_TRUE(IsIn(c.state)) << c.state;
        Run(2);
        EXPECT_TRUE(IsIn(c.later)) << c.state;
    }
}

}  // namespace
}  // namespace engine
