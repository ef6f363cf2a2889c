/*
 * Drives state machines mostly by hand: Advance takes the seconds to go on, and Advance(0) carries
 * out pending plays and transitions without letting time pass. Make turns the JSON of some layers
 * into a graph, gives it three clips and hangs it on a new figure. Since "idle", "run" and "hit"
 * put the arm at different places, its x tells which clip shows, how far it is and how much of it
 * is blended in. Small components record events or act in the middle of an update, where figures
 * and graphs may vanish.
 */
#include <gtest/gtest.h>

#include <functional>
#include <utility>

#include "engine/anim/ClipPlayer.h"
#include "engine/anim/StateMachine.h"
#include "engine/base/Log.h"
#include "engine/lua/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/scene/World.h"
#include "tests/engine/Frame.h"
#include "tests/engine/anim/Figures.h"

namespace engine {
namespace {

/// Writes down what clips call.
class Ear : public Component {
public:
    void OnHit(int index) { heard += "hit" + std::to_string(index) + " "; }
    void OnStep(const std::string& foot) { heard += foot + " "; }
    void OnEnd() { heard += "end "; }
    // Leaves no receiver for the events that follow in the same clip.
    void Suicide() { DestroyNow(&Owner()); }
    // Whoever fires this first survives alone. The others are gone before their own events get
    // their turn.
    void Duel() {
        for (const Handle<Ear>& each : World::All<Ear>()) {
            if (each.get() != this) DestroyNow(&each->Owner());
        }
    }

    std::string heard;
};

class Dial : public Component {
public:
    float Number() const { return 0; }
    // Ignores the value: writing the field is a way to run the listener in the middle of a
    // machine's update. The listener must be set, as calling an empty std::function throws.
    void SetNumber(float) { listener(); }

    std::function<void()> listener;
};

/// Does something once, after the frame's figures have moved.
class Latecomer : public Component {
public:
    void OnLateFrame() override {
        // The task is swapped for an empty one before it runs, so later frames do nothing. It must
        // be set before the first frame.
        std::exchange(task, [] {})();
    }

    std::function<void()> task;
};

class StateMachineTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        Describe<Ear>("Ear")
            .Method<&Ear::OnHit>("OnHit")
            .Method<&Ear::OnStep>("OnStep")
            .Method<&Ear::OnEnd>("OnEnd")
            .Method<&Ear::Suicide>("Suicide")
            .Method<&Ear::Duel>("Duel");
        Describe<Dial>("Dial").Property<&Dial::Number, &Dial::SetNumber>("number");
    }
    void TearDown() override {
        World::Quit();
        Asset::DestroyAll();
    }

    /// A figure whose arm is at 0 in "idle", goes from 10 to 20 in "run" and to 100 in "hit", all
    /// in a second.
    StateMachine& Make(std::string_view layers) {
        // Each call makes a graph and a figure of their own and points `figure` at the newest.
        // Earlier figures live on in the world until TearDown.
        StateGraph& graph = StateGraph::Parse(
            R"({"bools": ["move", "die"], "ints": ["attack"], "floats": ["height"],
                "triggers": ["jump"], "layers": )" +
                std::string(layers) + "}",
            "graph");
        graph.SetClips({&idle, &run, &hit});
        figure = &MakeFigure();
        auto& machine = figure->Add<StateMachine>();
        machine.SetGraph(&graph);
        // Plays take effect without a fade unless a test sets this again.
        machine.playBlend = 0;
        return machine;
    }
    // Also gives "nothing" for a layer that does not exist, since its record bears none of these
    // names.
    static std::string Now(const StateMachine& machine, int layer = 0) {
        for (const char* name : {"idle", "run", "hit", "none"}) {
            if (machine.Current(layer).IsNamed(name)) return name;
        }
        return "nothing";
    }
    float Arm() const { return ArmOf(*figure); }

    Clip& idle = MakeClip("idle", 1, 0, 0, true);
    Clip& run = MakeClip("run", 1, 10, 20, true);
    Clip& hit = MakeClip("hit", 1, 100, 100);
    Handle<SceneObject> figure;
};

TEST_F(StateMachineTest, ATransitionIsTakenWhenAllItsConditionsHold) {
    // One setter serves for bools, ints, floats and triggers: a float of 1 switches a bool on and
    // sets off a trigger.
    const auto set = [](const char* name, float value) {
        return [=](StateMachine& machine) { machine.SetFloat(StateMachine::Hash(name), value); };
    };
    const struct {
        const char* way;
        std::function<void(StateMachine&)> open;
    } cases[] = {
        {R"("when": ["move"])", set("move", 1)},
        {R"("when": ["!die", "move"])", set("move", 1)},
        {R"("when": ["attack == 2"])", set("attack", 2)},
        {R"("when": ["attack != 0"])", set("attack", -7)},
        {R"("when": ["height > 1.5"])", set("height", 1.6f)},
        {R"("when": ["height < -1"])", set("height", -2)},
        {R"("when": ["jump"])", set("jump", 1)},
        {R"("after": 0.5)", [](StateMachine& machine) { machine.Advance(0.5f); }},
        {R"("after": 2.5)", [](StateMachine& machine) { machine.Advance(2.5f); }},
        // Without a condition it waits for the end of the clip.
        {R"("seconds": 0)", [](StateMachine& machine) { machine.Advance(1); }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.way);
        StateMachine& machine =
            Make(R"([{"states": [{"name": "idle", "exits": [{"to": "run", "seconds": 0, )" +
                 std::string(c.way) + R"(}]}, {"name": "run"}]}])");
        // The closed way must hold first. This quarter counts for the timed cases: 0.25 + 0.5
        // passes 0.5, and 0.25 + 2.5 passes 2.5, so rounds of the loop add up.
        machine.Advance(0.25f);
        EXPECT_EQ(Now(machine), "idle");
        c.open(machine);
        machine.Advance(0);
        EXPECT_EQ(Now(machine), "run");
    }
}

TEST_F(StateMachineTest, ARestartBringsTheFirstStateAndTheRestPoseBack) {
    StateMachine& machine = Make(R"([{"states": [
        {"name": "none", "clip": "", "exits": [{"to": "hit", "when": ["move"], "seconds": 0}]},
        {"name": "hit"}]}])");
    machine.playBlend = 0.1f;
    // The second round meets the same expectations only if Restart also clears "move", which would
    // otherwise lead out of "none" at once, and drops the fade, which would keep the arm away from
    // 0.
    for (int twice = 0; twice < 2; ++twice) {
        for (int frame = 0; frame < 2; ++frame) {
            machine.Advance(0.01f);
            EXPECT_EQ(Now(machine), "none");
            EXPECT_EQ(Arm(), 0);
        }
        machine.SetBool(StateMachine::Hash("move"), true);
        machine.Advance(0);
        EXPECT_EQ(Arm(), 100);
        machine.Play("hit");
        machine.Advance(0);
        machine.Restart();  // while the pose before the last play still fades
    }
}

TEST_F(StateMachineTest, TriggerIsGoneOnceItWasUsed) {
    StateMachine& machine = Make(R"([{
        "fromAny": [{"to": "hit", "when": ["jump"], "seconds": 0}],
        "states": [{"name": "idle", "exits": [{"to": "run", "when": ["move", "jump"]}]},
                   {"name": "run"}, {"name": "hit"}]}])");
    const int jump = StateMachine::Hash("jump");
    machine.SetTrigger(jump);
    EXPECT_TRUE(machine.GetBool(jump));
    machine.Advance(0);
    EXPECT_EQ(Now(machine), "hit");
    EXPECT_FALSE(machine.GetBool(jump));

    // What plays already does not start again, and does not keep the trigger for later.
    machine.Advance(0.5f);
    machine.SetTrigger(jump);
    // "hit" would start again at 0 if the way led to itself; instead its time stays at 0.5 and the
    // trigger is used up all the same.
    machine.Advance(0);
    EXPECT_FALSE(machine.GetBool(jump));
    EXPECT_FLOAT_EQ(machine.Current().normalizedTime, 0.5f);

    machine.SetTrigger(jump);
    machine.ResetTrigger(jump);
    // Had the reset not worked, the next step would lead from "idle" straight back to "hit".
    machine.Play("idle");
    machine.Advance(0);
    EXPECT_EQ(Now(machine), "idle");
}

TEST_F(StateMachineTest, PosesBlendFromStateToState) {
    StateMachine& machine = Make(R"([{
        "fromAny": [{"to": "hit", "when": ["attack == 1"], "seconds": 0.5}],
        "states": [{"name": "idle", "exits": [{"to": "run", "when": ["move"], "seconds": 0.5}]},
                   {"name": "run"}, {"name": "hit"}]}])");
    machine.Advance(0.25f);
    EXPECT_FLOAT_EQ(Arm(), 0);
    machine.SetBool(StateMachine::Hash("move"), true);
    // The step that takes the transition starts it with a weight of 0, so the arm has not moved
    // yet.
    machine.Advance(0);
    EXPECT_FLOAT_EQ(Arm(), 0);
    machine.Advance(0.25f);
    EXPECT_FLOAT_EQ(Arm(), 6.25f);  // half of what "run" shows after a quarter of a second
    EXPECT_TRUE(machine.IsInTransition());

    // Another way may cut in. It goes on from the pose that stands.
    machine.SetInt(StateMachine::Hash("attack"), 1);
    machine.Advance(0);
    EXPECT_FLOAT_EQ(Arm(), 6.25f);
    EXPECT_TRUE(machine.Next().IsNamed("hit"));
    float before = Arm();
    // Eight steps of a 16th make up the 0.5 s of the new transition. Its start is the frozen 6.25,
    // so the arm must rise at each step, and it arrives at exactly 100.
    for (int i = 0; i < 8; ++i) {
        machine.Advance(0.0625f);
        EXPECT_GT(Arm(), before);
        before = Arm();
    }
    EXPECT_FLOAT_EQ(Arm(), 100);
    EXPECT_FALSE(machine.IsInTransition());
}

TEST_F(StateMachineTest, APlayedStateIsReportedFromTheNextStepOn) {
    StateMachine& machine = Make(R"([{"name": "Body", "states": [{"name": "idle"},
        {"name": "run", "speed": 2, "tag": "fast"}]}])");
    machine.speed = 0.5f;
    EXPECT_TRUE(machine.Play("run"));
    // A refused name leaves the play requested before it in force.
    EXPECT_FALSE(machine.Play("fly"));
    EXPECT_EQ(Now(machine), "idle");
    machine.Advance(0);
    StateRecord now = machine.Current();
    EXPECT_TRUE(now.IsNamed("run") && now.IsNamed("Body.run"));
    EXPECT_EQ(now.tagHash, StateMachine::Hash("fast"));
    EXPECT_FLOAT_EQ(now.normalizedTime, 0);
    // The state's speed of 2 halves the clip's second. The machine's own speed does not enter
    // here.
    EXPECT_FLOAT_EQ(now.length, 0.5f);
    EXPECT_TRUE(now.loop);
    EXPECT_FLOAT_EQ(Arm(), 10);

    // The speeds 0.5 and 2 cancel out, so 2.25 s are 2.25 rounds. Whole rounds stay in the
    // normalized time, while the pose uses the quarter: 10 + 0.25 * 10 = 12.5.
    machine.Advance(2.25f);
    EXPECT_FLOAT_EQ(machine.Current().normalizedTime, 2.25f);
    EXPECT_FLOAT_EQ(Arm(), 12.5f);
    // Outside a transition the next state is an empty record.
    EXPECT_EQ(machine.Next().nameHash, 0);
    EXPECT_FLOAT_EQ(machine.Next().length, 0);

    // A negative start time keeps a state that already plays where it is, whereas the 0.5 below
    // sets it.
    machine.Play("run", -1, -1);  // goes on
    RunFrames();
    EXPECT_GT(machine.Current().normalizedTime, 2.25f);
    machine.Play(StateMachine::Hash("run"), 0, 0.5f);
    machine.Advance(0);
    EXPECT_FLOAT_EQ(machine.Current().normalizedTime, 0.5f);

    EXPECT_TRUE(machine.CrossFade("idle", 1));
    machine.Advance(0);
    EXPECT_TRUE(machine.Next().IsNamed("idle"));
}

TEST_F(StateMachineTest, PoseFollowsAPlayWithoutAJump) {
    StateMachine& machine = Make(R"([{"states": [{"name": "idle"}, {"name": "hit"}]}])");
    machine.playBlend = 0.5f;
    machine.Play("hit");
    machine.Advance(0);
    EXPECT_FLOAT_EQ(Arm(), 100);  // nobody has seen another pose
    // Unlike in a transition, the new state is current at once and only the pose lags behind: from
    // 100 over 50 to 0 in the half second of playBlend.
    machine.Play("idle");
    machine.Advance(0);
    EXPECT_EQ(Now(machine), "idle");
    EXPECT_FLOAT_EQ(Arm(), 100);
    machine.Advance(0.25f);
    EXPECT_FLOAT_EQ(Arm(), 50);
    machine.Advance(0.25f);
    EXPECT_FLOAT_EQ(Arm(), 0);
}

TEST_F(StateMachineTest, AFigureThatComesLateInAFrameIsDrawnInItsPose) {
    // The figure appears after the others have been moved in this frame. Without a pose of its own
    // its arm would still stand at 0; 10 is the start of "run", with no time passed.
    SceneObject::Create("latecomer").Add<Latecomer>().task = [this] {
        Make(R"([{"states": [{"name": "idle"}, {"name": "run"}]}])").Play("run");
    };
    RunFrames();
    EXPECT_EQ(Arm(), 10);
}

TEST_F(StateMachineTest, EventsAreFiredOnceHoweverLongFramesAre) {
    run.events = {{0, "OnStep", "left"}, {0.5f, "OnStep", "right"}, {1, "OnEnd", {}}};
    hit.events = {
        {0.25f, "OnHit", ScriptNumber::Whole(1)}, {0.5f, "NobodyKnowsThis", {}}, {1, "OnEnd", {}}};
    const std::string steps = "left right end ";
    // The sums decide what is heard. 7 steps of 0.125 s stop short of the end; the eighth reaches
    // it, and the next round's "left" follows in the same step. 47 steps of a 16th are 2.9375
    // rounds, and a single step of 2.75 s must yield the same calls in the same order. "hit" does
    // not loop, so 2.5 or 10 seconds fire its events once.
    const struct {
        const char* state;
        float seconds;
        int frames;
        std::string heard;
    } cases[] = {
        {"run", 0.125f, 7, "left right "},
        {"run", 0.125f, 8, steps + "left "},
        {"run", 0.0625f, 47, steps + steps + "left right "},
        {"run", 2.75f, 1, steps + steps + "left right "},
        {"hit", 0.0625f, 40, "hit1 end "},
        {"hit", 5, 2, "hit1 end "},
    };
    LogCapture log;
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.state) + " in " + std::to_string(c.frames));
        StateMachine& machine =
            Make(R"([{"states": [{"name": "idle"}, {"name": "run"}, {"name": "hit"}]}])");
        const Ear& ear = figure->Add<Ear>();
        machine.Play(c.state);
        machine.Advance(0);
        // An event at 0 waits for the first step in which time passes.
        EXPECT_EQ(ear.heard, "");
        for (int i = 0; i < c.frames; ++i) machine.Advance(c.seconds);
        EXPECT_EQ(ear.heard, c.heard);
    }
    // An event that no component answers is passed over without a line.
    EXPECT_TRUE(log.Take().empty());
}

TEST_F(StateMachineTest, FiguresMayDestroyThemselvesAndOthersInEvents) {
    // The winner still hears its own "end" after the duel, and just once.
    idle.events = {{0, "Duel", {}}, {0, "OnEnd", {}}};
    for (int i = 0; i < 2; ++i) {
        Make(R"([{"states": [{"name": "idle"}, {"name": "run"}]}])");
        figure->Add<Ear>();
    }
    RunFrames();
    ASSERT_EQ(World::All<Ear>().size(), 1u);
    EXPECT_EQ(World::All<Ear>().front()->heard, "end ");

    run.events = {{0, "Suicide", {}}, {0, "OnEnd", {}}};
    World::All<StateMachine>().front()->CrossFade("run", 1);
    // "idle" goes on during the fade of a second, now with its events taken from under it, while
    // "run" already fires its own as it fades in.
    idle.events.clear();
    RunFrames(2);
    EXPECT_EQ(World::All<Ear>().size(), 0u);
}

TEST_F(StateMachineTest, ListenersOfAFieldMayMoveFiguresAndChangeGraphs) {
    const char* layers = R"([{"states": [{"name": "run"}]}, {"states": [{"name": "idle"}]},
                             {"states": [{"name": "run"}]}])";
    StateMachine& large = Make(layers);
    StateMachine& small = Make(R"([{"states": [{"name": "none", "clip": ""}]}])");
    // Layers 0 and 2 play "run" and so write the number, layer 1 does not. That makes two calls
    // for one Advance.
    run.fields = {{"", "Dial", "number", Curve::Linear(0, 1, 1, 2)}};
    int turns = 0;
    large.Owner().Add<Dial>().listener = [&] {
        // One machine is advanced inside the update of another. On the second call the outer one
        // even loses the graph it is working through, yet its arm must still get the pose it was
        // about to show.
        small.Advance(0.25f);
        if (++turns == 2) large.SetGraph(small.Graph());
    };
    large.Advance(0);
    EXPECT_EQ(turns, 2) << "a field is set once for each layer that plays it";
    EXPECT_FLOAT_EQ(ArmOf(large.Owner()), 10);
    EXPECT_EQ(large.Graph(), small.Graph());
    RunFrames(2);
}

TEST_F(StateMachineTest, ScriptsReadGraphsAndClipsButDoNotWriteThem) {
    StateMachine& machine = Make(R"([{"name": "Body", "states": [{"name": "run"}]}])");
    Lua lua;
    lua.ExposeClasses("Core");
    // Assignments are wrapped in pcall because they must raise an error. `player` is a global so
    // that the second script, run in the same Lua, finds it again.
    lua.Run(R"(
        graph = Core.SceneObject.Find("figure"):Get("StateMachine").graph
        assert(graph.layers[1].states[1].name == "run")
        assert(not pcall(function() graph.layers = graph.layers end))
        player = Core.SceneObject.Find("figure"):Add("ClipPlayer")
    )",
            "test");
    World::All<ClipPlayer>().front()->defaultClip = &run;
    lua.Run(R"(
        local clip = player.defaultClip
        assert(clip.poses == 2 and clip.paths[1] == "arm")
        assert(not pcall(function() clip.poses = 100 end))
        assert(not pcall(function() clip.paths = {} end))
    )",
            "test");
    machine.Advance(0.5f);
    // Halfway from 10 to 20: the refused writes have left the clip as it was.
    EXPECT_FLOAT_EQ(Arm(), 15);
}

TEST_F(StateMachineTest, HigherLayerCoversWhatItsClipsMove) {
    StateMachine& machine = Make(R"([
        {"name": "Body", "states": [{"name": "run"}]},
        {"name": "Arms", "weight": 0.5, "states": [{"name": "none", "clip": ""}, {"name": "hit"}]}
    ])");
    // The upper layer's state has no clip, so it covers nothing despite its weight.
    machine.Advance(0);
    EXPECT_FLOAT_EQ(Arm(), 10);
    // No layer is named; the play goes to the one that has the state.
    machine.Play("hit");
    machine.Advance(0);
    EXPECT_EQ(Now(machine), "run");
    EXPECT_EQ(Now(machine, 1), "hit");
    // 10 from below, and half of the way from there to 100.
    EXPECT_FLOAT_EQ(Arm(), 55);
    machine.SetLayerWeight(1, 1);
    machine.Advance(0);
    EXPECT_FLOAT_EQ(Arm(), 100);
    EXPECT_EQ(Now(machine, 2), "nothing");
}

TEST_F(StateMachineTest, AMissingClipIsLoggedOnceAndTheFigureStaysUsable) {
    LogCapture log;
    StateMachine& machine = Make(R"([{"states": [{"name": "idle"}, {"name": "dance"}]}])");
    EXPECT_EQ(log.Take().size(), 1u);
    // Clips count whether or not a state plays them, and "run" has no state here.
    EXPECT_TRUE(machine.HasClip("run"));
    EXPECT_FALSE(machine.HasClip("dance"));
    machine.Play("dance");
    machine.Advance(0.25f);
    EXPECT_GE(machine.Current().normalizedTime, 1);  // it is over at once

    // The clips' path "arm" now leads nowhere. With the two armless figures below, three figures
    // share this graph and lack the arm, and still one line is logged in all.
    DestroyNow(&figure->GetTransform().Child(0)->Owner());
    RunFrames(2);
    for (int i = 0; i < 2; ++i) {
        SceneObject::Create("armless").Add<StateMachine>().SetGraph(machine.Graph());
    }
    RunFrames(2);
    EXPECT_EQ(log.Take().size(), 1u);

    // The graph may go while figures play it.
    DestroyNow(machine.Graph());
    RunFrames();
    // Without a graph the machine has no states and no parameters: it reports an empty record,
    // refuses plays and forgets what is set, all without a line in the log.
    EXPECT_EQ(machine.Current().nameHash, 0);
    EXPECT_FALSE(machine.Play("idle"));
    machine.SetBool(StateMachine::Hash("move"), true);
    EXPECT_FALSE(machine.GetBool(StateMachine::Hash("move")));
    EXPECT_TRUE(log.Take().empty());
}

}  // namespace
}  // namespace engine
