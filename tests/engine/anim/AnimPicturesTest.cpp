/*
 * Draws the sample's figures in chosen moments of their animations and judges them by pixels and
 * by the way a hand moves. Pose() freezes a figure, Strike() finds the moment of a hit in the
 * clip's events and hands it to Pose(), and CoveredArea() measures how much of a region a figure
 * fills. That measure needs the fixture's plain background and its view without perspective.
 */
#include <algorithm>

#include "engine/anim/StateMachine.h"
#include "tests/engine/draw/SampleScene.h"

namespace engine {
namespace {

/// Many figures side by side, seen from the side and without perspective.
class AnimPictures : public SampleScene {
protected:
    AnimPictures() : SampleScene(1920, 1080) {
        // Fog would tint the figures by distance, and CoveredArea() relies on one known colour
        // behind them.
        RenderSettings::Current().fog = false;
        eye->clearFlags = ClearFlags::SolidColor;
        eye->backgroundColor = Rgb(0xA9C0CF);
        eye->orthographic = true;
    }

    /// Holds a figure in a moment of a state.
    static void Pose(const SceneObject& figure, const char* state, float part) {
        StateMachine& machine = *figure.Get<StateMachine>();
        EXPECT_TRUE(machine.Play(state, 0, part)) << state;
        // Takes up the pose without letting time pass. The speed of 0 then holds it during the
        // frames that are drawn later.
        machine.Advance(0);
        machine.speed = 0;
    }

    /// Holds a figure in the moment in which its attack hits.
    static void Strike(const SceneObject& figure, const std::string& attack) {
        for (const Handle<Clip>& clip : figure.Get<StateMachine>()->Clips()) {
            if (!clip->Name().ends_with(attack)) continue;
            ASSERT_FALSE(clip->events.empty());
            EXPECT_EQ(clip->events.front().method, "OnAttack");
            // The event's time is in seconds but Pose() wants a part of the clip, so an event at
            // 0.5 s in a clip of 2 s gives 0.25.
            Pose(figure, attack.c_str(), clip->events.front().time / clip->length);
            return;
        }
        // Reached when no clip's name ends with the attack's.
        ADD_FAILURE() << attack;
    }

    /// How much of the picture around a point differs from what is behind, in square metres.
    float CoveredArea(Vector3 middle, Vector2 size) const {
        // One sample every 5 cm stands for 0.0025 square metres. A region of 1.8 by 1 takes about
        // 720 of them.
        constexpr float kStep = 0.05f;
        int count = 0;
        for (float x = -size.x / 2; x < size.x / 2; x += kStep) {
            for (float y = -size.y / 2; y < size.y / 2; y += kStep) {
                const Vector3 pixel = eye->WorldToScreen(middle + Vector3(x, y, 0));
                const Color seen = Pixel(ToInt(pixel.x), ToInt(pixel.y));
                // The red part alone decides, and small differences up to 0.02 still count as
                // background.
                count += std::abs(seen.r - eye->backgroundColor.r) > 0.02f ? 1 : 0;
            }
        }
        return static_cast<float>(count) * kStep * kStep;
    }
};

TEST_F(AnimPictures, EachPlayerHasTheMovesOfAFight) {
    const struct {
        const char* state;
        float part;
    } moments[] = {{"idle", 0},        {"run", 0.25f},  {"attack1", 0.33f},
                   {"attack2", 0.45f}, {"hit01", 0.2f}, {"die", 1}};
    eye->orthographicSize = 3.9f;
    eye->GetTransform().SetPosition({0, 3.2f, -20});
    // Gives the place of the feet. Rows go downwards, from 4.9 for the first to -0.2 for the
    // third, and columns are 2.25 apart, wider than the 1.8 that is measured around each figure.
    const auto place = [](int row, int column) {
        return Vector3(2.25f * static_cast<float>(column) - 5.6f,
                       4.9f - 2.55f * static_cast<float>(row), 0);
    };
    const char* const bodies[] = {"Warrior", "Mage", "Assassin"};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 6; ++column) {
            Pose(AddHero(bodies[row], place(row, column), 140), moments[column].state,
                 moments[column].part);
        }
    }
    Shoot("poses");
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 6; ++column) {
            SCOPED_TRACE(std::string(bodies[row]) + " " + moments[column].state);
            const Vector3 feet = place(row, column);
            // The upper region reaches from 0.8 to 1.8 above the feet and the lower one from 0 to
            // 0.8. A standing figure fills both, and a lying one leaves the upper nearly empty,
            // which is expected of the last column alone.
            const float high = CoveredArea(feet + Vector3(0, 1.3f, 0), {1.8f, 1});
            const float low = CoveredArea(feet + Vector3(0, 0.4f, 0), {1.8f, 0.8f});
            EXPECT_GT(low, 0.1f);
            EXPECT_EQ(high > 0.2f, column < 5);  // who is dead lies
        }
    }
}

TEST_F(AnimPictures, AttacksTellWhenTheyHit) {
    // Brings back perspective, sky and fog, which the fixture has turned off. No pixels are
    // measured here; the checks are those in Strike().
    eye->orthographic = false;
    eye->clearFlags = ClearFlags::Sky;
    eye->fieldOfView = 40;
    RenderSettings::Current().fog = true;
    Add("Model/Scene/Clearing");
    Strike(AddHero("Warrior", {-1.5f, 0, 0}, 80), "attack1");
    Strike(AddHero("Mage", {-3.1f, 0, 2}, 100), "skill2");
    Strike(AddHero("Assassin", {4.2f, 0, 1.3f}, 250), "attack1");
    Strike(AddActor("Monster/Monster_01", {1.5f, 0, 0.2f}, 262, 2), "attack1");
    Look(*eye, {-0.6f, 1.3f, -7}, {0.4f, 1.35f, 1});
    Shoot("fight");
}

/// One figure at several moments: it stands, runs from 0.2 s on and attacks after 0.8 s.
TEST_F(AnimPictures, FigureGoesSmoothlyFromStandingToRunningToAnAttack) {
    constexpr int kFigures = 12;
    eye->orthographicSize = 3.8f;
    eye->GetTransform().SetPosition({0, 2.9f, -20});
    float highest = 0;
    for (int i = 0; i < kFigures; ++i) {
        // Two rows of six, centred: the columns run from -5.375 to 5.375.
        const float x = 2.15f * (static_cast<float>(i % 6) - 2.5f);
        const float y = i < 6 ? 3.5f : 0;
        const SceneObject& figure = AddHero("Warrior", {x, y, 0}, 110);
        const Transform& hand = Hand(figure, "Right");
        StateMachine& machine = *figure.Get<StateMachine>();
        // Gives the hand its first pose, so that the first step isn't compared with an unposed
        // figure.
        machine.Advance(0);
        // Each figure lives 8 steps longer than the one before, from 0 to 88 steps of 1/60 s. Step
        // 12 is the start of the run at 0.2 s and step 48 the attack at 0.8 s, which the figure
        // with 48 steps just misses.
        for (int step = 0; step < 8 * i; ++step) {
            const Vector3 before = hand.Position();
            if (step == 12) machine.SetBool(StateMachine::Hash("move"), true);
            if (step == 48) machine.SetBool(StateMachine::Hash("move"), false);
            if (step == 48) machine.Play("attack1");
            machine.Advance(1.0f / 60);
            // A change of state without blending would make the hand jump within a single step.
            EXPECT_LT(glm::distance(hand.Position(), before), 0.3f) << "in step " << step;
            // Measured from the figure's own feet, as the upper row stands 3.5 higher.
            highest = std::max(highest, hand.Position().y - y);
        }
        machine.speed = 0;
    }
    // Makes sure that the hand was really lifted; figures that never moved would pass the check
    // for jumps as well.
    EXPECT_GT(highest, 1.5f);
    Shoot("blend");
}

}  // namespace
}  // namespace engine
