/*
 * Checks how drawing and animation depend on each other: what a state machine still does when its
 * figure is out of sight, and whether a renderer moved by a bone is noticed when it comes into
 * view. Both tests run whole engine frames and compare the arm's x, the state's time or the
 * renderer's visibility between them.
 */
#include "engine/anim/StateMachine.h"
#include "tests/engine/anim/Figures.h"
#include "tests/engine/draw/DrawingTest.h"

namespace engine {
namespace {

TEST_F(DrawingTest, TheCullingModeLimitsFiguresOutOfSight) {
    StateGraph& graph = StateGraph::Parse(R"({"layers": [{"states": [{"name": "go"}]}]})", "graph");
    // The arm has a long way to go, so it still moves in the last run and "greater than before"
    // tells motion from standstill.
    graph.SetClips({&MakeClip("go", 1, 0, 100)});
    const struct {
        StateMachine::Culling culling;
        bool goesOn, isPosed;
    } cases[] = {{StateMachine::Culling::Nothing, true, true},
                 {StateMachine::Culling::Pose, true, false},
                 {StateMachine::Culling::Everything, false, false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(static_cast<int>(c.culling));
        SceneObject& figure = MakeFigure();
        // The sphere gives the figure something to be seen by. It joins after the arm, which
        // therefore stays child 0, the one ArmOf reads.
        SceneObject& body = Place(Mesh::Sphere(), &MakeMaterial("Unlit"), {0, 0, 5});
        body.GetTransform().SetParent(&figure.GetTransform(), true);
        StateMachine& machine = figure.Add<StateMachine>();
        machine.SetGraph(&graph);
        machine.culling = c.culling;
        const auto run = [&] {
            for (int i = 0; i < 3; ++i) Engine::RunFrame();
        };
        run();
        EXPECT_GT(ArmOf(figure), 0);
        figure.GetTransform().SetPosition({0, 0, -50});
        run();
        // Read after three frames out of sight, so the comparison is not upset by the change
        // itself.
        const float arm = ArmOf(figure);
        const float time = machine.Current().normalizedTime;
        run();
        EXPECT_EQ(machine.Current().normalizedTime > time, c.goesOn);
        EXPECT_EQ(ArmOf(figure) > arm, c.isPosed);
        figure.GetTransform().SetPosition({0, 0, 0});
        run();
        EXPECT_GT(ArmOf(figure), arm);
    }
}

TEST_F(DrawingTest, ABoneBringsWhatItCarriesIntoSight) {
    StateGraph& graph = StateGraph::Parse(R"({"layers": [{"states": [{"name": "go"}]}]})", "graph");
    graph.SetClips({&MakeClip("go", 1, 0, 20)});
    SceneObject& figure = MakeFigure();
    const SceneObject& carried = Place(Mesh::Sphere(), &MakeMaterial("Unlit"), {-10, 0, 5});
    // The sphere rides on the arm from x = -10 to x = 10 and crosses the middle when the arm is at
    // 10.
    carried.GetTransform().SetParent(figure.GetTransform().Child(0));
    StateMachine& machine = figure.Add<StateMachine>();
    machine.SetGraph(&graph);
    machine.culling = StateMachine::Culling::Nothing;
    const auto isSeenAfter = [&](int frames) {
        for (int i = 0; i < frames; ++i) Engine::RunFrame();
        return carried.Get<MeshRenderer>()->IsVisible();
    };
    // The frames add up: the checks fall after 10, 30 and 50, before, during and after the
    // crossing.
    EXPECT_FALSE(isSeenAfter(10));
    EXPECT_TRUE(isSeenAfter(20));
    EXPECT_FALSE(isSeenAfter(20));
}

}  // namespace
}  // namespace engine
