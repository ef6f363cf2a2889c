/*
 * Steps engine time by hand and checks what tweens and sequences have done to a scene object after
 * a given number of seconds. The fixture supplies one object, a linear move along its x axis and a
 * string to which callbacks append words, so a test can compare both the values reached and the
 * order of calls. Tweens live in a registry shared by the whole process, which is why the fixture
 * empties it after each test. Most times are multiples of one frame, so that many positions can be
 * compared exactly instead of within a tolerance.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <glm/geometric.hpp>
#include <limits>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/lua/Lua.h"
#include "engine/scene/Bindings.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/tween/Bindings.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Tweens.h"
#include "tests/engine/Allocations.h"

namespace engine {
namespace {

// One sixteenth of a second is a power of two, so adding it up gives no rounding error: eight
// frames are exactly 0.5.
constexpr float kFrame = 0.0625f;  // exact, so that sums are, too

struct Lamp : Component {
    float glow = 0;
    Color color;
};

class TweenTest : public testing::Test {
protected:
    // The default initializer of transform runs before this body, so the object already exists
    // when the clock starts.
    TweenTest() {
        Time::Start(kFrame);
        Time::NextFrame();
    }
    // The tweens go first, because their callbacks may capture this fixture and their setters
    // refer to objects of the world. The members are still alive while this body runs.
    ~TweenTest() override {
        Tween::DropAll();
        World::Quit();
        DeletePending();
    }

    // Advances the time before the tweens, and deletes objects only after them, in each frame.
    // Seconds are rounded to whole frames: 0.5 gives 8 frames, and 0.3 (4.8 frames) gives 5.
    static void Run(float seconds) {
        for (int frames = ToInt(std::round(seconds / kFrame)); frames > 0; --frames) {
            Time::NextFrame();
            Tween::RunFrame();
            DeletePending();
        }
    }
    /// Adds a word to the story when it is called.
    Action Note(const char* word) {
        // The closure keeps the fixture's address, so a tween that holds it must not outlive the
        // fixture.
        return Action::Closure([this, word] { story += std::string(word) + ' '; });
    }
    // Writes only component 0, which leaves y and z to other tweens or direct changes. Linear
    // easing makes x proportional to time, so expected values can be worked out by hand.
    Tween::Pointer Move(float x, float seconds) {
        return TweenTo(Part(LocalPositionOf(transform), 0), x, seconds)->SetEase(Ease::Linear);
    }
    float X() const { return transform.LocalPosition().x; }

    // Only a reference: a test that destroys the owner must not read the position afterwards.
    Transform& transform = SceneObject::Create("moved").GetTransform();
    std::string story;
};

// Checks what holds for every easing number from 0 to 35, then a few curves at points where the
// value is easy to calculate.
TEST(Ease, LeadsFromStartToEnd) {
    const auto close = [](float a, float b) { return std::abs(a - b) < 0.002f; };
    for (int number = 0; number < 36; ++number) {
        SCOPED_TRACE(number);
        const Ease ease{number};
        EXPECT_EQ(Evaluate(ease, 0), 0);
        EXPECT_EQ(Evaluate(ease, 1), 1);
        // No jumps: neither at the ends nor between.
        for (int i = 0; i < 1000; ++i) {
            const float t = static_cast<float>(i) / 1000;
            // A step of a thousandth may change the value by less than 0.05, which leaves room for
            // steep curves but not for a break.
            EXPECT_LT(std::abs(Evaluate(ease, t + 0.001f) - Evaluate(ease, t)), 0.05f) << t;
        }
        // The numbers 2 to 31 form ten families of three, in the order in, out, in-out. Those
        // outside have no mirrored partner to compare with.
        if (number < 2 || number > 31) continue;
        // Integer division finds the first member of the family: for 7, (7 - 2) / 3 * 3 + 2 is 5,
        // so 5 is the in curve and 6 the out curve.
        const Ease in{(number - 2) / 3 * 3 + 2};
        const Ease out{static_cast<int>(in) + 1};
        // An out curve is its in curve turned by half a circle: out(t) equals 1 - in(1 - t), here
        // with t = 0.3.
        EXPECT_TRUE(close(Evaluate(out, 0.3f), 1 - Evaluate(in, 0.7f)));
    }
    EXPECT_FLOAT_EQ(Evaluate(Ease::InQuad, 0.5f), 0.25f);
    EXPECT_FLOAT_EQ(Evaluate(Ease::OutCubic, 0.5f), 0.875f);
    // The first half of this curve is 16 * t^5, and 16 / 1024 is 1 / 64.
    EXPECT_FLOAT_EQ(Evaluate(Ease::InOutQuint, 0.25f), 1.0f / 64);
    // This curve overshoots, so values above 1 are right and must not be clamped.
    EXPECT_GT(Evaluate(Ease::OutBack, 0.6f), 1.05f);
    // A number without a curve falls back to linear, which returns its input.
    EXPECT_EQ(Evaluate(Ease{77}, 0.4f), 0.4f);
}

// Setting OnComplete twice replaces the first callback, so "lost" must not turn up in the story.
TEST_F(TweenTest, BeginsWithTheNextFrameAndEndsOnTime) {
    const Tween::Pointer tween =
        Move(8, 1)->OnUpdate(Note("on"))->OnComplete(Note("lost"))->OnComplete(Note("done"));
    Tween::RunFrame();  // the frame in which it was made
    // The start value is read when the tween first advances, not when it is made. From 4 to 8,
    // half the time gives 6, while y and z keep what is set here.
    transform.SetLocalPosition({4, 1, 2});
    Run(0.5f);
    EXPECT_EQ(transform.LocalPosition(), Vector3(6, 1, 2));
    EXPECT_EQ(story, "on on on on on on on on ");
    story.clear();
    Run(0.5f);
    EXPECT_EQ(X(), 8);
    EXPECT_EQ(story, "on on on on on on on on done ");
    EXPECT_FALSE(tween->IsActive());
    transform.SetLocalPosition({0, 0, 0});
    // A finished tween cannot be revived through a handle that is still held: x stays at the 0
    // that was just set.
    tween->Restart();
    Run(1);
    EXPECT_EQ(X(), 0);
}

// Each case acts on a fresh move from 0 to 8 that has used up its 0.25 s delay and half of its
// second, so x is 4. In another quarter of a second it covers 2 units if it still runs.
TEST_F(TweenTest, WhoeverHoldsTheHandleSteersIt) {
    const struct {
        const char* name;
        void (*act)(Tween&);
        float now, later;  // half a second before its end, and a quarter of a second after that
        const char* story;
    } cases[] = {
        {"kill", [](Tween& t) { t.Kill(); }, 4, 4, ""},
        {"kill at the end", [](Tween& t) { t.Kill(true); }, 8, 8, "done "},
        {"complete", [](Tween& t) { t.Complete(); }, 8, 8, "done "},
        {"pause", [](Tween& t) { t.Pause(); }, 4, 4, ""},
        {"back", [](Tween& t) { t.PlayBackwards(); }, 4, 2, ""},
        {"flip twice", [](Tween& t) { t.Flip(), t.Flip(); }, 4, 6, ""},
        {"restart", [](Tween& t) { t.Restart(); }, 0, 0, ""},
        {"restart without delay", [](Tween& t) { t.Restart(false); }, 0, 2, ""},
        {"rewind", [](Tween& t) { t.Rewind(); }, 0, 0, ""},
        {"rewind smoothly", [](Tween& t) { t.SmoothRewind(); }, 4, 2, ""},
        {"go to", [](Tween& t) { t.GoTo(0.75f); }, 6, 6, ""},
        {"go to and play", [](Tween& t) { t.GoTo(0.125f, true); }, 1, 3, ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        story.clear();
        transform.SetLocalPosition({0, 0, 0});
        const Tween::Pointer tween = Move(8, 1)->SetDelay(0.25f)->OnComplete(Note("done"));
        Run(0.75f);
        c.act(*tween);
        EXPECT_EQ(X(), c.now);
        Run(0.25f);
        EXPECT_EQ(X(), c.later);
        EXPECT_EQ(story, c.story);
        tween->Kill();
    }
}

// At 1.25 s the second pass is a quarter done. Restart begins again and gives 1, Yoyo comes back
// from 4 and gives 3, and Incremental adds the first pass and gives 5.
TEST_F(TweenTest, PassesRepeat) {
    const auto after = [&](int count, LoopKind kind, float seconds) {
        transform.SetLocalPosition({0, 0, 0});
        const Tween::Pointer tween = Move(4, 1)->SetLoops(count, kind)->OnComplete(Note("done"));
        Run(seconds);
        tween->Kill();
        return X();
    };
    EXPECT_EQ(after(3, LoopKind::Restart, 1.25f), 1);
    EXPECT_EQ(after(3, LoopKind::Yoyo, 1.25f), 3);
    EXPECT_EQ(after(3, LoopKind::Incremental, 1.25f), 5);
    // A count of -1 repeats without end. Pass number 1000, counted from 0, is even and so runs
    // forwards, which puts x at 2 halfway.
    EXPECT_EQ(after(-1, LoopKind::Yoyo, 1000.5f), 2);
    EXPECT_EQ(story, "");
    EXPECT_EQ(after(3, LoopKind::Restart, 3.5f), 4);
    // An even number of Yoyo passes ends at the start value, not at the target.
    EXPECT_EQ(after(2, LoopKind::Yoyo, 3), 0);
    EXPECT_EQ(after(3, LoopKind::Incremental, 4), 12);
    EXPECT_EQ(story, "done done done ");
}

// Tweens are found by the object they move, and end with it. The counts returned cover only the
// tweens of that target.
TEST_F(TweenTest, TheTargetDecides) {
    Transform& other = SceneObject::Create().GetTransform();
    Move(8, 1)->OnComplete(Note("done"));
    TweenTo(LocalScaleOf(transform), Vector3(2), 2);
    const Tween::Pointer orphan = MoveTo(other, Vector3(1), 1)->OnComplete(Note("orphan"));
    Run(0.25f);
    EXPECT_EQ(Tween::PauseAll(&transform), 2);
    EXPECT_EQ(Tween::PlayAll(&transform), 2);
    // Null matches nothing; it does not stand for all targets.
    EXPECT_EQ(Tween::KillAll(nullptr), 0);
    DestroyNow(&other.Owner());
    Run(0.25f);
    // The tween ends with its object and without calling OnComplete, so "orphan" stays out of the
    // story.
    EXPECT_FALSE(orphan->IsActive());
    EXPECT_EQ(Tween::KillAll(&transform, true), 2);
    EXPECT_EQ(X(), 8);
    EXPECT_EQ(transform.LocalScale(), Vector3(2));
    EXPECT_EQ(Tween::KillAll(&transform), 0);
    EXPECT_EQ(story, "done ");
}

// Callbacks destroy objects, kill tweens and throw while the tweens are being run. None of that
// may disturb the loop or the other tweens.
TEST_F(TweenTest, CallbacksMayDoAnything) {
    LogCapture log;
    Move(1, 0.125f)->OnComplete(Action::Closure([&] {
        story += "first ";
        Move(2, 0.125f)->OnComplete(Note("second"));
    }));
    // The word appears once although six frames run, so a tween whose callback throws is not run
    // again.
    TweenNumber(0, 1, 1, [](float) {})->OnUpdate(Action::Closure([&] {
        story += "broken ";
        throw MissingObject();
    }));
    SceneObject& gone = SceneObject::Create();
    // Declared apart from its value because the closure captures it by reference and needs it to
    // refer to its own tween.
    Tween::Pointer own;
    own = MoveTo(gone.GetTransform(), Vector3(1), 1)->OnUpdate(Action::Closure([&] {
        DestroyNow(&gone);
        own->Kill(true);
        // This happens in the first frame, while the move needs two, so neither "first" nor
        // "second" is ever added.
        Tween::KillAll(&transform, false);
    }));
    TweenNumber(0, 1, 1, [](float) { throw MissingObject(); });
    Run(0.125f);
    Run(0.25f);
    EXPECT_EQ(story, "broken ");  // the move was killed by then
    // One entry for the throwing callback and one for the throwing setter, not one for each frame.
    EXPECT_EQ(log.Take().size(), 2u);
}

// Join starts with the part appended last and does not lengthen the sequence here. The move ends
// at 1, the pause at 1.5, where "turn" is called, and the way back at 2.
TEST_F(TweenTest, SequencePlaysItsPartsInTurn) {
    const auto sequence = Sequence::Create();
    sequence->AppendCall(Note("start"))
        ->Append(Move(4, 1)->OnComplete(Note("there")))
        ->Join(TweenTo(Part(LocalPositionOf(transform), 1), 2, 0.5f)->SetEase(Ease::Linear))
        ->AppendInterval(0.5f)
        ->AppendCall(Note("turn"))
        ->Append(Move(0, 0.5f))
        ->OnComplete(Note("end"));
    EXPECT_EQ(sequence->Duration(), 2);
    sequence->SetLoops(2);
    Run(0.25f);
    EXPECT_EQ(transform.LocalPosition(), Vector3(1, 1, 0));
    EXPECT_EQ(story, "start ");
    Run(1);
    // The time is 1.25, within the interval, where both parts keep their end values.
    EXPECT_EQ(transform.LocalPosition(), Vector3(4, 2, 0));
    EXPECT_EQ(story, "start there ");
    Run(0.5f);
    EXPECT_EQ(X(), 2);  // it started from where the first part had ended
    // The time is now 2.25. The second pass sets x and y back to their start values and calls
    // "start" again.
    Run(0.5f);          // into the second pass
    EXPECT_EQ(transform.LocalPosition(), Vector3(1, 1, 0));
    EXPECT_EQ(story, "start there turn start ");
    // Going back from 0.25 to 0.125 does not touch the start, so playing forwards afterwards does
    // not call "start" once more.
    sequence->PlayBackwards();
    Run(0.125f);
    EXPECT_EQ(transform.LocalPosition(), Vector3(0.5f, 0.5f, 0));
    sequence->PlayForward();
    story.clear();
    Run(2);
    EXPECT_EQ(story, "there turn end ");
    EXPECT_EQ(transform.LocalPosition(), Vector3(0, 2, 0));
}

// A call at time 0 is due whenever the sequence leaves its start forwards, however it got there,
// and only once even after two rewinds. Each case runs alone and as part of an outer sequence,
// since there the outer one drives the time.
TEST_F(TweenTest, SequenceCallsFromItsStartEachTimeItSetsOut) {
    const struct {
        const char* name;
        std::function<void(Sequence&)> again;
        const char* story;
    } cases[] = {
        {"restart", [](Sequence& s) { s.Restart(); }, "start middle start middle "},
        {"rewind twice", [](Sequence& s) { s.Rewind(), s.Rewind(), s.Play(); },
         "start middle start middle "},
        {"go to the start", [](Sequence& s) { s.GoTo(0, true); }, "start middle start middle "},
        {"back and forth", [](Sequence& s) { s.PlayBackwards(), Run(1), s.PlayForward(); },
         "start middle start middle "},
        {"backwards at the start",
         [](Sequence& s) {
             // Already at the start, the sequence has nowhere to go backwards, so nothing is
             // called again.
             s.Rewind();
             s.PlayBackwards();
         },
         "start middle "},
    };
    for (const bool isNested : {false, true}) {
        for (const auto& c : cases) {
            SCOPED_TRACE(std::string(c.name) + (isNested ? ", by the outer one" : ""));
            story.clear();
            const auto inner = Sequence::Create();
            inner->AppendCall(Note("start"))->AppendInterval(0.25f)->AppendCall(Note("middle"));
            // Keeps the sequence from ending within the first half second, as it could no longer
            // be steered then.
            inner->AppendInterval(1);
            const auto sequence = isNested ? Sequence::Create() : inner;
            if (isNested) sequence->Append(inner);
            Run(0.5f);
            c.again(*sequence);
            Run(0.5f);
            EXPECT_EQ(story, c.story);
            sequence->Kill();
        }
    }
    story.clear();
    // Even a part without any length must be passed exactly once in each of the three passes.
    const auto calls = Sequence::Create();  // they take no time
    calls->AppendCall(Note("start"));
    Sequence::Create()->AppendInterval(0.25f)->Append(calls)->AppendInterval(0.25f)->SetLoops(3);
    Run(2);
    EXPECT_EQ(story, "start start start ");
}

// The calls at 0.1, 0.1 and 0.11 all fall due in the second frame, which goes from 0.0625 to
// 0.125. If the first one stops the sequence, the others must not follow in the same frame, not
// even the one at the same time.
TEST_F(TweenTest, SequenceStopsBehindTheCallThatSaysSo) {
    Handle<SceneObject> target;
    const struct {
        const char* name;
        std::function<void(Tween&)> call;
        const char* then;
        const char* afterPlay;
    } cases[] = {
        {"killed", [](Tween& tween) { tween.Kill(); }, "call ", "call "},
        {"paused", [](Tween& tween) { tween.Pause(); }, "call ", "call next later end "},
        {"target destroyed", [&](Tween&) { DestroyNow(target.get()); }, "call ", "call "},
        {"completed", [](Tween& tween) { tween.Complete(); }, "call next later end ",
         "call next later end "},
    };
    for (const bool isNested : {false, true}) {
        for (const auto& c : cases) {
            SCOPED_TRACE(std::string(c.name) + (isNested ? ", by a part" : ""));
            story.clear();
            target = &SceneObject::Create();
            const auto sequence = Sequence::Create();
            const auto inner = isNested ? Sequence::Create() : sequence;
            inner->InsertCall(0.1f, Action::Closure([&] {
                                  story += "call ";
                                  // Acts on the outer sequence even if the call sits in a part, so
                                  // the stop has to reach the part that is being played.
                                  c.call(*sequence);
                              }));
            inner->InsertCall(0.1f, Note("next"))->InsertCall(0.11f, Note("later"));
            if (isNested) sequence->Append(inner);
            sequence->SetTarget(target.get())->OnComplete(Note("end"));
            Run(0.5f);
            EXPECT_EQ(story, c.then);
            // Only the paused sequence goes on, with the calls it had not made yet. Those that
            // were killed or completed stay as they are.
            sequence->Play();
            Run(0.5f);
            EXPECT_EQ(story, c.afterPlay);
        }
    }
}

// A pass takes 0.004 s, so a single frame covers more than fifteen of them and each must still
// make its call. Yoyo gives 50 because calls are left out on the 50 passes that run backwards.
TEST_F(TweenTest, LongFramesLoseNoPass) {
    for (const LoopKind kind : {LoopKind::Restart, LoopKind::Yoyo}) {
        int calls = 0;
        Sequence::Create()
            ->AppendInterval(0.002f)
            ->AppendCall(Action::Closure([&] { ++calls; }))
            ->AppendInterval(0.002f)
            ->SetLoops(100, kind);
        Run(0.5f);
        EXPECT_EQ(calls, kind == LoopKind::Restart ? 100 : 50);
    }
    // Would take very long if completing meant stepping through every one of the two thousand
    // million passes.
    Move(1, 0.001f)->SetLoops(std::numeric_limits<int>::max(), LoopKind::Yoyo)->Complete();
}

// The second part starts from 2, where the first ends, and turning back retraces both: 6, 4, 2, 1,
// 0. The sequence has no target set, yet it ends when the object moved by its parts is gone.
TEST_F(TweenTest, SequenceTurnsBackAndEndsWithItsObject) {
    const auto sequence = Sequence::Create();
    sequence->Append(Move(2, 0.5f))->Append(Move(6, 0.5f))->SetLoops(-1, LoopKind::Yoyo);
    const float expected[] = {1, 2, 4, 6, 4, 2, 1, 0, 1, 2};
    for (const float x : expected) {
        Run(0.25f);
        EXPECT_EQ(X(), x);
    }
    DestroyNow(&transform.Owner());
    Run(0.25f);
    EXPECT_FALSE(sequence->IsActive());
}

TEST_F(TweenTest, MovesFieldsAndColors) {
    Lamp& lamp = transform.Owner().Add<Lamp>();
    // The last argument rounds to whole numbers: a quarter of 7.6 is 1.9, which is written as 2.
    TweenTo(PropertyOf<&Lamp::glow>(&lamp), 7.6f, 1, true)->SetEase(Ease::Linear);
    // Component 3 is the alpha, so the other three channels keep their values.
    TweenTo(Part(PropertyOf<&Lamp::color>(&lamp), 3), 0, 1)->SetEase(Ease::Linear);
    Run(0.25f);
    EXPECT_EQ(lamp.glow, 2);
    EXPECT_EQ(lamp.color, (Color{1, 1, 1, 0.75f}));
    Run(0.75f);
    // The keys are given out of order on purpose: red at 0.5 comes before blue at 1, so 0.75 lies
    // halfway between them.
    TweenThrough(PropertyOf<&Lamp::color>(&lamp), {{1, {0, 0, 1, 1}}, {0.5f, {1, 0, 0, 1}}}, 1);
    Run(0.5f);
    EXPECT_EQ(lamp.color, (Color{1, 0, 0, 1}));
    Run(0.25f);
    EXPECT_EQ(lamp.color, (Color{0.5f, 0, 0.5f, 1}));
    DestroyNow(&lamp);
    Run(0.25f);
    EXPECT_EQ(Tween::KillAll(&transform), 0);
}

// Near 1000 neighbouring floats lie about 0.00006 apart, so adding a distance to the start would
// miss an end such as 0.1. The comparison without tolerance demands that the end value itself is
// written.
TEST_F(TweenTest, TheEndIsExact) {
    const Vector3 far(1000.3f, 1000.3f, 1000.3f);
    const Vector3 end(0.1f, 0.7f, -0.3f);
    const std::function<Tween::Pointer()> starts[] = {
        [&] { return LocalMoveTo(transform, end, 0.5f); },
        [&] { return Jump(LocalPositionOf(transform), end, 3, 2, 0.5f); },
        [&] { return MoveAlong(transform, {end}, 0.5f); },
    };
    for (const auto& start : starts) {
        transform.SetLocalPosition(far);
        start();
        Run(0.5f);
        EXPECT_EQ(transform.LocalPosition(), end);
    }
}

// Blends add only their own change in each frame, so two of them on one property do not overwrite
// each other: 4 + 2 along x, and 90 + 30 degrees.
TEST_F(TweenTest, SharesAddUp) {
    BlendBy(LocalPositionOf(transform), Vector3(4, 0, 0), 1);
    BlendBy(LocalPositionOf(transform), Vector3(2, 3, 0), 0.5f);
    BlendRotateBy(transform, {0, 90, 0}, 1);
    BlendRotateBy(transform, {0, 30, 0}, 0.5f);
    Run(1);
    EXPECT_NEAR(glm::distance(transform.LocalPosition(), Vector3(6, 3, 0)), 0, 1e-5f);
    EXPECT_NEAR(transform.LocalEulerDegrees().y, 120, 0.01f);
}

TEST_F(TweenTest, NewScaleReplacesTheRunningOne) {
    ScaleTo(transform, Vector3(0), 1)->OnComplete(Note("hidden"));
    Run(0.5f);
    ScaleTo(transform, Vector3(2), 0.25f)->OnComplete(Note("shown"));
    // Runs past the moment at which the first scaling would have ended, to show that it neither
    // writes 0 nor calls back.
    Run(1);
    EXPECT_EQ(transform.LocalScale(), Vector3(2));
    EXPECT_EQ(story, "shown ");
}

// Each case starts at 20 degrees. Fast takes the short way to 270, which is -110 degrees, so
// halfway it is at -35, read as 325. FastBeyond360 takes the whole 360 degrees to 380 and passes
// 200.
TEST_F(TweenTest, TurnsTheWayThatIsAskedFor) {
    const struct {
        RotateMode mode;
        Vector3 degrees;
        float half, end;
    } cases[] = {
        {RotateMode::Fast, {0, 270, 0}, 325, 270},
        {RotateMode::FastBeyond360, {0, 380, 0}, 200, 20},
        {RotateMode::LocalAxisAdd, {0, 720, 0}, 20, 20},
        {RotateMode::WorldAxisAdd, {0, 90, 0}, 65, 110},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(static_cast<int>(c.mode));
        transform.SetLocalEulerDegrees({0, 20, 0});
        RotateTo(transform, c.degrees, 1, c.mode)->SetEase(Ease::Linear);
        Run(0.5f);
        EXPECT_NEAR(transform.EulerDegrees().y, c.half, 0.01f);
        Run(0.5f);
        EXPECT_NEAR(transform.EulerDegrees().y, c.end, 0.01f);
    }
    // Only the turn around y is allowed, so the height of the point is ignored and the object
    // looks along x.
    TurnTowards(transform, {5, 5, 0}, 0.5f, AxisConstraint::Y);
    Run(0.5f);
    EXPECT_NEAR(glm::distance(transform.Forward(), Vector3(1, 0, 0)), 0, 1e-4f);
}

TEST_F(TweenTest, SpringsBackToWhereItWas) {
    const Vector3 start(1, 2, 3);
    for (const bool isShake : {false, true}) {
        SCOPED_TRACE(isShake);
        transform.SetLocalPosition(start);
        const Property place = LocalPositionOf(transform);
        // Neither strength has a y part, so y must not move at all, while x has to swing to both
        // sides.
        isShake ? Shake(place, 1, Vector3(2, 0, 1)) : Punch(place, Vector3(2, 0, 0), 1, 3);
        float least = 0;
        float most = 0;
        for (int i = 0; i < 16; ++i) {
            Run(kFrame);
            const Vector3 way = transform.LocalPosition() - start;
            least = std::min(least, way.x);
            most = std::max(most, way.x);
            EXPECT_EQ(way.y, 0);
        }
        EXPECT_LT(least, -0.3f);
        EXPECT_GT(most, 0.8f);
        EXPECT_LE(most, 2);
        EXPECT_NEAR(glm::distance(transform.LocalPosition(), start), 0, 1e-5f);
    }
    Jump(LocalPositionOf(transform), Vector3(5, 2, 3), 10, 2, 1);
    Run(0.25f);
    // A quarter of the way is the top of the first of two jumps: x is 1 + 4 / 4 and y is 2 + 10.
    EXPECT_EQ(transform.LocalPosition(), Vector3(2, 12, 3));
    Run(0.75f);
    EXPECT_EQ(transform.LocalPosition(), Vector3(5, 2, 3));
}

// A swing that starts while another moves the same property takes over the first one's resting
// place. Otherwise it would take the displaced position for home and leave the object there.
TEST_F(TweenTest, OverlappingSwingsEndWhereTheFirstBegan) {
    const Vector3 start(1, 2, 3);
    const Property place = LocalPositionOf(transform);
    transform.SetLocalPosition(start);
    Punch(place, Vector3(2, 0, 0), 1);
    Run(0.3f);
    // Swings on another property of the same transform must not be mixed up with those on the
    // position.
    Punch(LocalScaleOf(transform), Vector3(1), 0.25f);
    Shake(place, 0.5f, Vector3(1));
    const Vector3 displaced = transform.LocalPosition();
    Run(kFrame);
    EXPECT_NE(displaced, start);
    EXPECT_NE(transform.LocalPosition(), start);
    Punch(place, Vector3(0, 2, 0), 0.25f);
    Run(2);
    EXPECT_EQ(transform.LocalPosition(), start);
    EXPECT_EQ(transform.LocalScale(), Vector3(1));

    // One that rests does not know where the object stands now.
    const Tween::Pointer resting = Punch(place, Vector3(2, 0, 0), 1);
    Run(0.3f);
    resting->Pause();
    transform.SetLocalPosition({7, 7, 7});
    Shake(place, 0.5f, Vector3(1));
    Run(1);
    EXPECT_EQ(transform.LocalPosition(), Vector3(7, 7, 7));
}

// Speed is even along the whole path, not per section: of 2 + 6 units, a quarter of the time
// covers 2 and three quarters cover 6, which is 4 units into the second section.
TEST_F(TweenTest, FollowsAPath) {
    MoveAlong(transform, {{2, 0, 0}, {2, 0, 6}}, 1, PathKind::Linear, PathMode::Full3D)
        ->SetEase(Ease::Linear);
    Run(0.25f);
    EXPECT_EQ(transform.Position(), Vector3(2, 0, 0));
    Run(0.5f);
    EXPECT_EQ(transform.Position(), Vector3(2, 0, 4));
    // The object keeps its direction, as following a path does not turn it here.
    EXPECT_NEAR(glm::distance(transform.Forward(), kForward), 0, 1e-5f);
    Run(0.25f);
    EXPECT_EQ(transform.Position(), Vector3(2, 0, 6));

    // A curve goes through its points and swings out between them.
    MoveAlong(transform, {{2, 0, 0}, {8, 0, 0}}, 4, PathKind::CatmullRom)->SetEase(Ease::Linear);
    float outmost = 0;
    float nearest = 10;
    for (int i = 0; i < 64; ++i) {
        Run(kFrame);
        outmost = std::min(outmost, transform.Position().z);
        nearest = std::min(nearest, glm::distance(transform.Position(), Vector3(2, 0, 0)));
    }
    EXPECT_LT(outmost, -0.1f);
    // The curve is a little over 12 units long, so a frame covers about 0.2 and some frame must
    // come within about half of that of the point.
    EXPECT_LT(nearest, 0.15f);
    EXPECT_EQ(transform.Position(), Vector3(8, 0, 0));
}

// The text has five letters, as tags take no turn of their own and the surrogate pair counts as
// one. Over twenty frames there are only six writes, so unchanged text is not written again.
TEST_F(TweenTest, WritesATextLetterByLetter) {
    std::vector<std::u16string> shown;
    const auto write = [&](const std::u16string& text) { shown.push_back(text); };
    TypeText(&transform, write, u"a<b>灯</b>\xD83D\xDE00 c", 1.25f);
    Run(1.25f);
    EXPECT_EQ(shown, (std::vector<std::u16string>{u"", u"a", u"a<b>灯", u"a<b>灯</b>\xD83D\xDE00",
                                                  u"a<b>灯</b>\xD83D\xDE00 ",
                                                  u"a<b>灯</b>\xD83D\xDE00 c"}));
    shown.clear();
    TypeText(&transform, write, u"<b>ab cd</b>", 1, true, Scramble::Numerals);
    Run(0.5f);
    // Scrambled text has its full length from the start: 3 units of opening tag, 5 letters and 4
    // units of closing tag. Index 6 is the c, still hidden behind a digit.
    ASSERT_EQ(shown.back().size(), 12u);
    EXPECT_EQ(shown.back().substr(0, 6), u"<b>ab ");
    EXPECT_TRUE(shown.back()[6] >= u'0' && shown.back()[6] <= u'9');
    Run(0.5f);
    EXPECT_EQ(shown.back(), u"<b>ab cd</b>");
}

TEST_F(TweenTest, RunningNeedsNoMemory) {
    Move(9, 1)->SetLoops(-1, LoopKind::Yoyo)->OnUpdate(Action::Closure([] {}));
    RotateTo(transform, Vector3(0, 90, 0), 1)->SetLoops(-1);
    Shake(LocalScaleOf(transform), 1, Vector3(1))->SetLoops(-1);
    const auto sequence = Sequence::Create();
    sequence->Append(Move(4, 0.5f))->AppendCall(Action::Closure([] {}))->SetLoops(-1);
    // The first frame may still allocate, since tweens read their start values then. Counting
    // starts after it, and three seconds take every one of them through several passes.
    Run(kFrame);
    const int before = Allocations();
    Run(3);
    EXPECT_EQ(Allocations(), before);
}

TEST_F(TweenTest, ScriptsMoveWhatIsDescribed) {
    DescribeScene();
    DescribeTweens();
    Lua lua;
    lua.ExposeClasses("Core");
    // Each call is a chunk of its own, so its locals are gone afterwards. Values needed by a later
    // chunk, such as count and held, are globals.
    const auto run = [&](const std::string& code) {
        lua.Run(
            "\nlocal Tween, Vector3 = Core.Tween, Core.Vector3\n"
            "local moved = Core.SceneObject.Find('moved').transform\n" +
                code,
            "tweens");
    };
    run(R"(
        count = 0
        Tween.To(moved, "localPosition", Vector3(4, 0, 0), 1):SetEase(Core.Ease.Linear)
            :OnComplete(function() count = count + 1 end)
        held = Tween.Number(0, 10, 1, function(value) number = value end):SetEase(1))");
    Run(0.5f);
    EXPECT_EQ(X(), 2);
    run("assert(number == 5) held:Kill()");
    Run(0.5f);
    // Killing a tween that is no longer active is allowed and does nothing.
    run("assert(number == 5 and count == 1 and not held.isActive) held:Kill()");
    // OnComplete has to return the very same handle, and the callback may kill its own tween
    // without keeping the sequence from reaching its last call.
    run(R"(
        local there = Tween.To(moved, "localPosition", Vector3(0, 0, 0), 1)
        assert(there:OnComplete(function() there:Kill() end) == there)
        Core.Sequence.Create():SetLoops(1):Append(there):AppendCall(function() count = 7 end))");
    Run(1);
    EXPECT_EQ(X(), 0);
    run("assert(count == 7)");
    EXPECT_THROW(run("Tween.To(moved, 'nothing', 1, 1)"), std::exception);
    EXPECT_THROW(run("Tween.To(moved, 'childCount', 1, 1)"), std::exception);
    // The callbacks belong to lua, which is destroyed at the end of this body and thus before the
    // fixture's destructor would drop the tweens.
    Tween::DropAll();
}

}  // namespace
}  // namespace engine
