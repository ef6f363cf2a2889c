/*
 * Checks when a component's coroutines resume, what they can wait for and what ends them. The
 * coroutine methods of Host write a line into a shared journal at their steps; a test starts some,
 * moves the world on with RunFrames and compares the lines taken by Noted with the exact order it
 * expects. A frame lasts 1/64 of a second at normal speed, which is why waits are written in
 * 64ths. Teardown quits the world and restores the time scale, since both are shared between
 * tests.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/lua/Describe.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "tests/engine/Frame.h"

namespace engine {
namespace {

using Lines = std::vector<std::string>;
// Kept outside Host, as is Note, so that a routine can still write after its host has been
// destroyed.
Lines journal;

void Note(std::string line) { journal.push_back(std::move(line)); }

/// What a routine may wait for, as a request would be.
struct Job {
    bool over = false;
    bool IsOver() const { return over; }
};

class Host : public Component {
public:
    // Both parameters are taken by value because they must live in the coroutine across its
    // suspensions. The line "r 1" means that the first wait is over; an empty list ends without
    // suspending.
    Routine Steps(std::string name, std::vector<Wait> waits) {
        Note(name + " starts");
        for (std::size_t i = 0; i < waits.size(); ++i) {
            co_await waits[i];
            Note(name + " " + std::to_string(i + 1));
        }
    }
    // The inner routine is handed over before it has begun: its first line comes after "outer
    // starts", once it is awaited.
    Routine Outer(Routine inner) {
        Note("outer starts");
        co_await std::move(inner);
        Note("outer goes on");
    }
    Routine Fail(bool atOnce) {
        // Having a co_await makes this a coroutine on both paths, so the exception belongs to the
        // routine and is not thrown at whoever calls Fail. With atOnce it happens inside
        // StartRoutine, otherwise a frame later.
        if (!atOnce) co_await Wait::NextFrame();
        throw std::runtime_error("no bread");
    }
    Routine DestroyOwner() {
        const std::string kept = "my variables live";
        DestroyNow(&Owner());
        // Reads a local variable after the host is gone: the coroutine's own storage has to last
        // until it next suspends, and it is never resumed from there.
        Note(kept);
        co_await Wait::NextFrame();
        Note("never");
    }
    Routine DestroyOwnerAndFail() {
        const Handle<SceneObject> owner = &Owner();
        DestroyNow(owner.get());
        // The handle is empty by now, so going through it throws, which is the failure the test
        // wants to see logged.
        owner->SetName("nobody");
        co_return;
    }
    Routine StopAll() {
        StopRoutines();
        Note("stopped");
        co_await Wait::NextFrame();
        Note("never");
    }
    Routine Sleep(float seconds) {
        co_await Wait::Seconds(seconds);
        Note("slept");
    }
    void OnFrame() override { Note("frame"); }
    void OnLateFrame() override { Note("late"); }
};

class RoutineTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        // Lets Wait::For accept a shared Job and wait until IsOver returns true.
        Describe<Job>("Job").Awaited<&Job::IsOver>();
        Describe<Host>("Host").Method<&Host::Sleep>("Sleep");
    }
    void SetUp() override {
        RunFrames();
        journal.clear();
    }
    void TearDown() override {
        World::Quit();
        EXPECT_EQ(World::ObjectCount(), 0);
        Time::SetScale(1);
    }

    /// What was noted since the last call.
    static Lines Noted() { return std::exchange(journal, {}); }

    Host& host = SceneObject::Create("host").Add<Host>();
};

TEST_F(RoutineTest, StepsRunBetweenFrameAndLateCallbacks) {
    // NextFrame resumes between OnFrame and OnLateFrame, EndOfFrame after OnLateFrame of the same
    // frame. The third wait thus begins at the end of frame one and is over in frame two, so two
    // frames cover three waits.
    host.StartRoutine(host.Steps("r", {Wait::NextFrame(), Wait::EndOfFrame(), Wait::NextFrame()}));
    EXPECT_EQ(Noted(), Lines{"r starts"}) << "the first step runs inside the start call";
    RunFrames();
    EXPECT_EQ(Noted(), (Lines{"frame", "r 1", "late", "r 2"}));
    RunFrames();
    EXPECT_EQ(Noted(), (Lines{"frame", "r 3", "late"}));
    RunFrames();
    EXPECT_EQ(Noted(), (Lines{"frame", "late"}));
}

TEST_F(RoutineTest, SecondsAreGameTimeAndAtLeastOneFrame) {
    host.SetEnabled(false);  // its routines go on
    Time::SetScale(0.5f);
    const Wait shared = Wait::Seconds(1.0f / 64);  // two frames at half speed
    // One frame gives 1/128 of game time, so a shared wait takes two frames: "a" moves on in
    // frames 2 and 4. For "b" the zero wait costs frame 1, then the shared one ends in frame 3.
    // One Wait value serves three times, and each use counts its own time.
    host.StartRoutine(host.Steps("a", {shared, shared}));
    host.StartRoutine(host.Steps("b", {Wait::Seconds(0), shared}));
    Noted();
    RunFrames();
    EXPECT_EQ(Noted(), (Lines{"b 1"}));
    RunFrames();
    EXPECT_EQ(Noted(), (Lines{"a 1"}));
    RunFrames();
    EXPECT_EQ(Noted(), (Lines{"b 2"}));
    RunFrames();
    EXPECT_EQ(Noted(), (Lines{"a 2"}));
}

TEST_F(RoutineTest, WaitsForWhateverItIsHanded) {
    const auto job = std::make_shared<Job>();
    const struct {
        const char* name;
        Value value;
        int frames;
    } cases[] = {{"nothing", nullptr, 1},
                 {"a number is no delay", ScriptNumber::Whole(3), 1},
                 {"an object that nobody can wait for", &host, 1},
                 {"a wait", Bind<Wait>::To(Wait::Seconds(2.0f / 64)), 2},
                 {"a job", Bind<std::shared_ptr<Job>>::To(job), 3}};
    host.SetEnabled(false);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        job->over = false;
        const RoutineHandle routine = host.StartRoutine(host.Steps("", {Wait::For(c.value)}));
        int frames = 0;
        while (routine.IsRunning() && frames < 10) {
            // The job is over just during the third frame, set before that frame runs so that the
            // routine can notice it there. The limit of 10 keeps a wait that never ends from
            // hanging the test.
            job->over = ++frames == 3;
            RunFrames();
        }
        EXPECT_EQ(frames, c.frames);
    }
}

TEST_F(RoutineTest, OneWaitsForAnother) {
    host.SetEnabled(false);
    host.StartRoutine(host.Outer(host.Steps("inner", {})));
    EXPECT_EQ(Noted(), (Lines{"outer starts", "inner starts", "outer goes on"}));
    // Both outer routines go on in the very frame in which the innermost ends; nesting costs no
    // extra frame.
    host.StartRoutine(host.Outer(host.Outer(host.Steps("inner", {Wait::NextFrame()}))));
    EXPECT_EQ(Noted(), (Lines{"outer starts", "outer starts", "inner starts"}));
    RunFrames();
    EXPECT_EQ(Noted(), (Lines{"inner 1", "outer goes on", "outer goes on"}));
}

TEST_F(RoutineTest, EndsWithItsHost) {
    const struct {
        const char* name;
        void (*end)(Host&);
    } cases[] = {{"object deactivated", [](Host& h) { h.Owner().SetActive(false); }},
                 {"hung below an inactive one",
                  [](Host& h) {
                      SceneObject& pool = SceneObject::Create("pool");
                      pool.SetActive(false);
                      h.GetTransform().SetParent(&pool.GetTransform());
                  }},
                 {"component destroyed", [](Host& h) { DestroyNow(&h); }},
                 {"object destroyed at once", [](Host& h) { DestroyNow(&h.Owner()); }},
                 {"stopped", [](Host& h) { h.StopRoutines(); }}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Host& owner = SceneObject::Create("owner").Add<Host>();
        const Handle<SceneObject> object = &owner.Owner();
        // The outer routine is suspended on the inner one, so ending the host has to end a whole
        // chain, not a single coroutine.
        const RoutineHandle routine =
            owner.StartRoutine(owner.Outer(owner.Steps("inner", {Wait::NextFrame()})));
        c.end(owner);
        EXPECT_FALSE(routine.IsRunning());
        if (object) object->SetActive(true);  // brings nothing back
        Noted();
        RunFrames(2);
        for (const std::string& line : Noted())
            EXPECT_TRUE(line == "frame" || line == "late") << line;
        DestroyNow(object.get());
    }
}

TEST_F(RoutineTest, MayEndItselfWhileItRuns) {
    host.StartRoutine(host.StopAll());
    // Comes last because it takes the host along, which is also why not even "frame" is noted
    // afterwards.
    host.StartRoutine(host.DestroyOwner());
    EXPECT_EQ(Noted(), (Lines{"stopped", "my variables live"}));
    RunFrames(2);
    EXPECT_EQ(Noted(), Lines());
}

TEST_F(RoutineTest, FailureEndsOnlyTheOneThatFailed) {
    LogCapture log;
    host.SetEnabled(false);
    host.StartRoutine(host.Outer(host.Fail(true)));
    EXPECT_EQ(log.Take(), Lines{"a routine failed: no bread (host.Host)"});
    host.StartRoutine(host.Fail(false));
    host.StartRoutine(host.Steps("other", {Wait::NextFrame()}));
    // A condition that throws counts as a failure of the routine that waits on it. Together with
    // Fail that makes two log lines, while "other" runs on.
    host.StartRoutine(host.Steps("doubtful", {Wait::Until([]() -> bool { throw BadValue("?"); })}));
    Noted();
    RunFrames();
    EXPECT_EQ(Noted(), Lines{"other 1"});
    EXPECT_EQ(log.Take().size(), 2u);
    // Whoever waits for the one that fails goes on.
    host.StartRoutine(
        host.Outer(host.Steps("inner", {Wait::Until([]() -> bool { throw BadValue("?"); })})));
    Noted();
    RunFrames();
    EXPECT_EQ(Noted(), Lines{"outer goes on"});
    EXPECT_EQ(log.Take().size(), 1u);
    host.StartRoutine(host.DestroyOwnerAndFail());
    EXPECT_EQ(log.Take(), Lines{"a routine failed: the object is gone"});
}

TEST_F(RoutineTest, ConditionMayStopTheRoutineThatAsksIt) {
    host.SetEnabled(false);
    host.StartRoutine(host.Steps("stopped", {Wait::Until([&] {
                                     host.StopRoutines();
                                     // Although the condition reports true, the routine was
                                     // stopped while asking and must not be resumed.
                                     return true;
                                 })}));
    RunFrames(3);
    EXPECT_EQ(Noted(), Lines{"stopped starts"});
}

TEST_F(RoutineTest, StartsAndStopsByName) {
    const Value seconds[] = {2.0f / 64};
    const RoutineHandle first = host.StartRoutine("Sleep", seconds);
    const RoutineHandle second = host.StartRoutine("Sleep", seconds);
    // Started from a Routine rather than by name, so stopping "Sleep" passes it by although it
    // runs the same coroutine.
    const RoutineHandle nameless = host.StartRoutine(host.Sleep(2.0f / 64));
    host.StopRoutine("Sleep");
    EXPECT_FALSE(first.IsRunning());
    EXPECT_FALSE(second.IsRunning());
    EXPECT_TRUE(nameless.IsRunning());
    EXPECT_THROW(host.StartRoutine("Nap", seconds), BadValue);
}

TEST_F(RoutineTest, InactiveObjectRefusesIt) {
    LogCapture log;
    // The refusal shows in two ways: a handle that is not running and one log line.
    host.Owner().SetActive(false);
    EXPECT_FALSE(host.StartRoutine(host.Sleep(0)).IsRunning());
    EXPECT_EQ(log.Take(), Lines{"a routine cannot start on an inactive object (host.Host)"});
}

}  // namespace
}  // namespace engine
