/*
 * Plays short clips on a one-armed figure and reads the arm's x after a counted number of frames,
 * so the expected values follow from frames / 64 seconds times the speed. The fixture builds a
 * fresh figure with a player and a lamp for each test. The lamp is what clips act on besides the
 * arm: it counts events and takes animated fields, which clips find by the names described once
 * for the suite.
 */
#include <gtest/gtest.h>

#include "engine/anim/ClipPlayer.h"
#include "engine/base/Log.h"
#include "engine/lua/Describe.h"
#include "engine/scene/World.h"
#include "tests/engine/Frame.h"
#include "tests/engine/anim/Figures.h"

namespace engine {
namespace {

class Lamp : public Component {
public:
    void OnBlink() { ++blinks; }
    float Heat() const { return 0; }
    // Called while the player is still writing fields, and it takes the figure away with the
    // player and this lamp, so nothing may follow the call. Exactly 0.5 leaves the figure alive.
    void SetHeat(float heat) {
        if (heat > 0.5f) DestroyNow(&Owner());
    }

    float light = 1;
    bool isOn = true;
    int blinks = 0;
};

class ClipPlayerTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        Describe<Lamp>("Lamp")
            .Field<&Lamp::light>("light")
            .Field<&Lamp::isOn>("isOn")
            .Property<&Lamp::Heat, &Lamp::SetHeat>("heat")
            .Method<&Lamp::OnBlink>("OnBlink");
    }
    void TearDown() override {
        World::Quit();
        Asset::DestroyAll();
    }

    float Arm() const { return ArmOf(figure); }

    SceneObject& figure = MakeFigure();
    ClipPlayer& player = figure.Add<ClipPlayer>();
    Lamp& lamp = figure.Add<Lamp>();
    Clip& wave = MakeClip("wave", 0.5f, 0, 8, true);
    Clip& rise = MakeClip("rise", 0.25f, 0, 4);
};

// A frame takes a 64th of a second.
TEST_F(ClipPlayerTest, PlaysOneClipAtATimeAndStopsAtItsEnd) {
    rise.events = {{0, "OnBlink", {}}, {0.25f, "OnBlink", {}}};
    player.Add(&wave, "wave");
    player.Add(&rise, "up");
    EXPECT_TRUE(player.Has("up") && !player.Has("rise"));
    EXPECT_FALSE(player.Play("rise"));
    EXPECT_FALSE(player.Play());

    EXPECT_TRUE(player.Play("wave"));
    // 80 frames are 1.25 s, two and a half rounds of the 0.5 s loop, which puts the arm halfway
    // from 0 to 8.
    RunFrames(16 + 64);
    EXPECT_FLOAT_EQ(Arm(), 4);
    EXPECT_TRUE(player.IsPlaying());

    // At double speed 4 frames cover 0.125 s of the 0.25 s clip. The ninth frame passes the end,
    // where the arm stays at 4.
    player.Find("up")->speed = 2;
    player.Play("up");
    RunFrames(4);
    EXPECT_FLOAT_EQ(Arm(), 2);
    RunFrames(5);
    EXPECT_FLOAT_EQ(Arm(), 4);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(lamp.blinks, 2);
    player.Rewind();
    EXPECT_FLOAT_EQ(Arm(), 0);

    // Somebody else may set the pace.
    player.Play("wave");
    player.Find("wave")->speed = 0;
    // 0.75 s lies beyond the 0.5 s loop and wraps to 0.25 s. After Stop a changed time no longer
    // moves the arm.
    player.Find("wave")->time = 0.75f;
    RunFrames();
    EXPECT_FLOAT_EQ(Arm(), 4);
    player.Stop();
    player.Find("wave")->time = 0;
    RunFrames();
    EXPECT_FLOAT_EQ(Arm(), 4);
}

TEST_F(ClipPlayerTest, DefaultClipPlaysWithEachActivationAndMovesFieldsToo) {
    // An empty path means the figure itself. The arm carries no Lamp, and its entry must not
    // disturb the other one.
    rise.fields = {{"", "Lamp", "light", Curve::Linear(0, 1, 0.25f, 0)},
                   {"arm", "Lamp", "light", Curve()}};
    player.defaultClip = &rise;
    // Had the second activation gone on where the first stopped, 8 more frames would show the end,
    // 4 and 0, instead of the middle again.
    for (int i = 0; i < 2; ++i) {
        figure.SetActive(false);
        RunFrames();
        figure.SetActive(true);
        RunFrames(8);
        EXPECT_FLOAT_EQ(Arm(), 2);
        EXPECT_FLOAT_EQ(lamp.light, 0.5f);
    }
    DestroyNow(&rise);
    RunFrames();
    EXPECT_FALSE(player.IsPlaying());
}

TEST_F(ClipPlayerTest, AFieldThatFailsOrDestroysItsFigureStopsNobodyElse) {
    // The bool refuses its number in frame after frame, yet one line is logged. Heat reaches
    // 0.5625 in the ninth frame, which destroys the figure.
    rise.fields = {{"", "Lamp", "isOn", Curve::Linear(0, 0, 0.25f, 1)},
                   {"", "Lamp", "heat", Curve::Linear(0, 0, 0.25f, 1)}};
    player.Add(&rise, "rise");
    player.Play("rise");
    std::vector<Handle<SceneObject>> others;
    for (int i = 0; i < 3; ++i) {
        others.emplace_back(&MakeFigure());
        auto& other = others.back()->Add<ClipPlayer>();
        other.Add(&wave, "wave");
        other.Play("wave");
    }
    // The reference `figure` dangles once the lamp has burnt it, while a handle can still be
    // asked.
    const Handle<SceneObject> burnt = &figure;
    LogCapture log;
    RunFrames(16);
    EXPECT_EQ(log.Take(), std::vector<std::string>{"rise: Lamp.isOn: expected bool, got number"});
    EXPECT_FALSE(burnt);
    for (const Handle<SceneObject>& other : others) EXPECT_FLOAT_EQ(ArmOf(*other), 4);
}

}  // namespace
}  // namespace engine
