/*
 * Pins down the life of scene objects and their components: the order of hooks, what a hook may do
 * to the world while it runs, copying, messages and lookup. A Probe writes its hooks into a shared
 * journal and then runs the reaction that a test has stored under the same line, which lets a test
 * step into the middle of an activation, a destruction or a frame. A test acts, takes the lines
 * with Noted and compares them. Teardown quits the world and then demands that no object and no
 * log line is left, so a test has to take the log lines it expects itself.
 */
#include <gtest/gtest.h>

#include <functional>
#include <map>

#include "engine/base/Log.h"
#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "tests/engine/Frame.h"

namespace engine {
namespace {

using Lines = std::vector<std::string>;

class Probe;
Lines journal;
std::map<std::string, std::function<void(Probe&)>> reactions;  // to "object.hook", each once

/// Writes down its hooks as "object.hook", and does there what a test wants.
class Probe : public Component {
public:
    void OnCreated() override { Note("created"); }
    void OnEnabled() override { Note("enabled"); }
    void OnStarted() override { Note("started"); }
    void OnFrame() override { Note("frame"); }
    void OnDisabled() override { Note("disabled"); }
    void OnDestroyed() override { Note("destroyed"); }

    void Hear(int what) { Note("heard " + std::to_string(what)); }
    void Complain() { throw std::runtime_error("ouch"); }

    int number = 0;
    // Left out of the description in SetUpTestSuite on purpose: a copy has to show the initial 0
    // here, not the value of its source.
    int secret = 0;  // no field
    Handle<Probe> friendly;
    std::vector<Handle<SceneObject>> others;

private:
    void Note(const std::string& what) {
        const std::string line = Owner().Name() + "." + what;
        // Written before the reaction runs, so whatever the reaction causes is listed after the
        // hook that caused it.
        journal.push_back(line);
        // Taking the entry out before calling it lets the reaction store a new one under the same
        // line and stops it from recursing into itself. The extracted node keeps the function
        // alive meanwhile. The reaction may destroy this probe, so no member may be touched after
        // the call.
        if (const auto reaction = reactions.extract(line)) reaction.mapped()(*this);
    }
};

/// A second kind beside the first.
class SubProbe : public Probe {};

class SceneObjectTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        Describe<Probe>("Probe")
            .Field<&Probe::number>("number")
            .Field<&Probe::friendly>("friendly")
            .Field<&Probe::others>("others")
            .Method<&Probe::Hear>("Hear")
            .Method<&Probe::Complain>("Complain");
        // Through this a SubProbe answers to the name "Probe" and takes over its described fields
        // and methods, which the copying, message and lookup tests rely on.
        Describe<SubProbe>("SubProbe").Extends<Probe>();
    }
    void TearDown() override {
        // Quitting runs hooks that may still write and log, so the log is checked and the shared
        // journal and reactions are emptied only afterwards.
        World::Quit();
        EXPECT_EQ(World::ObjectCount(), 0);
        EXPECT_EQ(log.Take(), Lines()) << "nobody expected these";
        journal.clear();
        reactions.clear();
    }

    static Lines Noted() { return std::exchange(journal, {}); }

    LogCapture log;
};

TEST_F(SceneObjectTest, HooksComeInOrder) {
    SceneObject& box = SceneObject::Create("box");
    Probe& probe = box.Add<Probe>();
    EXPECT_EQ(Noted(), (Lines{"box.created", "box.enabled"})) << "inside the call";
    // Two frames show that "started" waits for the first frame and comes just once, while "frame"
    // repeats. Disabling and enabling later does not bring it again.
    RunFrames(2);
    EXPECT_EQ(Noted(), (Lines{"box.started", "box.frame", "box.frame"}));
    probe.SetEnabled(false);
    RunFrames();
    probe.SetEnabled(true);
    RunFrames();
    EXPECT_EQ(Noted(), (Lines{"box.disabled", "box.enabled", "box.frame"}));
    box.SetActive(false);
    RunFrames();
    box.SetActive(true);
    EXPECT_EQ(Noted(), (Lines{"box.disabled", "box.enabled"}));
    DestroyNow(&box);
    EXPECT_EQ(Noted(), (Lines{"box.disabled", "box.destroyed"}));
}

TEST_F(SceneObjectTest, InactiveAndDisabledPartsWaitForTheirTime) {
    SceneObject& box = SceneObject::Create("box");
    // Switched off before the component is added, because adding one to an active object runs its
    // first hooks inside the call.
    box.SetActive(false);
    Probe& probe = box.Add<Probe>();
    probe.SetEnabled(false);
    RunFrames();
    EXPECT_EQ(Noted(), Lines());
    box.SetActive(true);
    RunFrames();
    EXPECT_EQ(Noted(), Lines{"box.created"}) << "a disabled component is created all the same";
    probe.SetEnabled(true);
    RunFrames();
    EXPECT_EQ(Noted(), (Lines{"box.enabled", "box.started", "box.frame"}));

    SceneObject& never = SceneObject::Create("never");
    never.SetActive(false);
    never.Add<Probe>();
    DestroyNow(&never);
    EXPECT_EQ(Noted(), Lines()) << "what was never created has nothing to destroy";
}

TEST_F(SceneObjectTest, ActivityFollowsTheParent) {
    SceneObject& pool = SceneObject::Create("pool");
    pool.SetActive(false);
    SceneObject& box = SceneObject::Create("box");
    // The lid gets its probe before the box does, yet the box comes first below: hooks follow the
    // hierarchy from parent to child, not the order of adding.
    SceneObject::Create("lid", &box.GetTransform()).Add<Probe>();
    box.Add<Probe>();
    Noted();

    box.GetTransform().SetParent(&pool.GetTransform());
    EXPECT_EQ(Noted(), (Lines{"box.disabled", "lid.disabled"}));
    // Hanging it below an inactive parent leaves its own flag alone; only the state derived from
    // the parents changes.
    EXPECT_TRUE(box.ActiveSelf());
    EXPECT_FALSE(box.ActiveInHierarchy());
    // Nothing is noted, as the box was already inactive through its parent. Its own flag now keeps
    // it off when the pool wakes, until it is set again.
    box.SetActive(false);
    pool.SetActive(true);
    EXPECT_EQ(Noted(), Lines());
    box.SetActive(true);
    EXPECT_EQ(Noted(), (Lines{"box.enabled", "lid.enabled"}));
}

TEST_F(SceneObjectTest, HooksMayChangeTheActiveState) {
    // Left alone, the activation of a with its child b gives a.created, a.enabled, b.created,
    // b.enabled; each expected list shows how one reaction bends that. A component disabled in its
    // first hook lets the walk go on to b, while deactivating the object ends it before b is
    // created. When b moves to the root it wakes inside that call, hence before a.enabled.
    // Destroying the whole tree disables a and b first and only then destroys them.
    const struct {
        const char* name;
        const char* when;
        std::function<void(Probe&)> what;
        Lines then;
    } cases[] = {
        {"disable itself when created",
         "a.created",
         [](Probe& p) { p.SetEnabled(false); },
         {"a.created", "b.created", "b.enabled"}},
        {"deactivate the object when created",
         "a.created",
         [](Probe& p) { p.Owner().SetActive(false); },
         {"a.created"}},
        {"deactivate the object when enabled",
         "a.enabled",
         [](Probe& p) { p.Owner().SetActive(false); },
         {"a.created", "a.enabled", "a.disabled"}},
        {"deactivate a child when enabled",
         "a.enabled",
         [](Probe& p) { p.GetTransform().Child(0)->Owner().SetActive(false); },
         {"a.created", "a.enabled"}},
        {"destroy itself when created",
         "a.created",
         [](Probe& p) { DestroyNow(&p); },
         {"a.created", "a.destroyed", "b.created", "b.enabled"}},
        {"destroy the object when enabled",
         "a.enabled",
         [](Probe& p) { DestroyNow(&p.Owner()); },
         {"a.created", "a.enabled", "a.disabled", "a.destroyed"}},
        {"destroy the child when enabled",
         "a.enabled",
         [](Probe& p) { DestroyNow(&p.GetTransform().Child(0)->Owner()); },
         {"a.created", "a.enabled"}},
        {"see the children, and wake what it hangs below them",
         "a.created",
         [](Probe& p) {
             // The probes of a and b are both found although b has not been created yet.
             EXPECT_EQ(p.Owner().AllInChildren<Probe>().size(), 2u);
             // The new object wakes inside this call, ahead of its parent b, which is still
             // waiting for its turn.
             SceneObject::Create("c", p.GetTransform().Child(0)).Add<Probe>();
         },
         {"a.created", "c.created", "c.enabled", "a.enabled", "b.created", "b.enabled"}},
        {"disable the child when created",
         "a.created",
         [](Probe& p) { p.GetTransform().Child(0)->Owner().Get<Probe>()->SetEnabled(false); },
         {"a.created", "a.enabled", "b.created"}},
        {"destroy the child's component when created",
         "a.created",
         [](Probe& p) { DestroyNow(p.GetTransform().Child(0)->Owner().Get<Probe>()); },
         {"a.created", "a.enabled"}},
        {"move the child away when created",
         "a.created",
         [](Probe& p) { p.GetTransform().Child(0)->SetParent(nullptr); },
         {"a.created", "b.created", "b.enabled", "a.enabled"}},
        {"destroy the parent from the child",
         "b.enabled",
         [](Probe& p) { DestroyNow(&p.GetTransform().Root().Owner()); },
         {"a.created", "a.enabled", "b.created", "b.enabled", "a.disabled", "b.disabled",
          "a.destroyed", "b.destroyed"}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        SceneObject& a = SceneObject::Create("a");
        // Nothing may run until the reaction is in place, so the tree is built while inactive and
        // woken by one call.
        a.SetActive(false);
        a.Add<Probe>();
        SceneObject::Create("b", &a.GetTransform()).Add<Probe>();
        const Handle<SceneObject> object = &a;
        reactions[c.when] = c.what;
        a.SetActive(true);
        EXPECT_EQ(Noted(), c.then);
        // Some reactions have destroyed the object already, so it is reached through the handle,
        // which then gives null.
        DestroyNow(object.get());
        RunFrames();
        // Drops what the cleanup wrote, and also the frame lines of a b that was moved away, which
        // lives on until teardown.
        Noted();
    }
}

TEST_F(SceneObjectTest, DestroyHooksMayDestroyAndMoveObjects) {
    const struct {
        const char* name;
        const char* when;
        std::function<void(Probe&)> what;
        // Log lines expected when the whole object is destroyed; the count is not checked for a
        // component alone.
        int logged;
    } cases[] = {
        {"destroys itself again", "a.disabled", [](Probe& p) { DestroyNow(&p); }, 0},
        {"destroys its object again", "a.destroyed", [](Probe& p) { DestroyNow(&p.Owner()); }, 0},
        {"destroys the parent from the child", "b.destroyed",
         [](Probe& p) { DestroyNow(&p.GetTransform().Parent()->Owner()); }, 0},
        {"goes back to a pool", "a.destroyed",
         [](Probe& p) {
             p.GetTransform().SetParent(&SceneObject::Create("pool").GetTransform());
             p.Owner().SetActive(false);
             p.SetEnabled(false);
         },
         0},
        {"hangs something new below itself", "a.destroyed",
         [](Probe& p) { SceneObject::Create("new", &p.GetTransform()).Add<Probe>(); }, 1},
        {"throws", "a.destroyed", [](Probe&) { throw BadValue("no"); }, 1},
        {"adds a component", "a.destroyed", [](Probe& p) { p.Owner().Add<Probe>(); }, 0},
    };
    for (const auto& c : cases) {
        // Each reaction is tried with the destruction of the whole object and with that of its
        // component alone, since the object outlives the second.
        for (const bool wholeObject : {true, false}) {
            SCOPED_TRACE(std::string(c.name) + (wholeObject ? ", object" : ", component"));
            SceneObject& a = SceneObject::Create("a");
            Probe& probe = a.Add<Probe>();
            SceneObject::Create("b", &a.GetTransform()).Add<Probe>();
            const Handle<SceneObject> object = &a;
            const Handle<Component> component = &probe;
            Noted();
            reactions[c.when] = c.what;
            // The cast gives both branches the common type Object*; without it the conditional has
            // no single type.
            DestroyNow(wholeObject ? static_cast<Object*>(&a) : &probe);
            EXPECT_FALSE(component);
            const Lines noted = Noted();
            // However the hook destroys, moves or disables things, the destruction goes through
            // and is announced exactly once.
            EXPECT_EQ(std::count(noted.begin(), noted.end(), "a.destroyed"), 1);
            if (wholeObject) {
                EXPECT_FALSE(object);
                EXPECT_EQ(std::count(noted.begin(), noted.end(), "b.destroyed"), 1);
                EXPECT_EQ(log.Take().size(), static_cast<std::size_t>(c.logged));
            }
            // Removes pools and survivors before the next round. Hooks can still run and log here,
            // so the log, the journal and the reactions are emptied after it.
            World::Clear();
            RunFrames();
            log.Take();
            Noted();
            reactions.clear();
        }
    }
}

TEST_F(SceneObjectTest, WhatIsMadeBelowADyingObjectGoesWithIt) {
    SceneObject& a = SceneObject::Create("a");
    a.Add<Probe>();
    SceneObject& source = SceneObject::Create("source");
    source.Add<Probe>();
    RunFrames();
    Noted();
    reactions["a.destroyed"] = [&](Probe& p) {
        // Even below a dying parent the call has to return an object that can be used; it just
        // never wakes, so no hook of the copy is noted.
        Instantiate(source, &p.GetTransform()).SetActive(true);
        SceneObject::Create("new", &p.GetTransform()).Add<Probe>().StopRoutines();
    };
    Destroy(&a);
    RunFrames();
    EXPECT_EQ(Noted(), (Lines{"a.frame", "source.frame", "a.disabled", "a.destroyed"}));
    // Only the source is left: both newcomers went with the dying object, at the cost of one log
    // line each.
    EXPECT_EQ(World::ObjectCount(), 1);
    EXPECT_EQ(log.Take().size(), 2u);
}

TEST_F(SceneObjectTest, QuittingEndsWhateverDestroyHooksMake) {
    std::function<void(Probe&)> again = [&](Probe&) {
        // Stores itself again before it makes the next "a", so if objects made during quitting
        // came to life and were destroyed in turn, Quit would never return.
        reactions["a.destroyed"] = again;
        SceneObject::Create("a").Add<Probe>();
    };
    reactions["a.destroyed"] = again;
    const SceneObject& source = SceneObject::Create("source");
    reactions["b.destroyed"] = [&](Probe& p) {
        // Copies the very object that is being destroyed, beside a copy of one that has hooks of
        // no kind.
        Instantiate(p.Owner());
        Instantiate(source);
    };
    SceneObject::Create("a").Add<Probe>();
    SceneObject::Create("b").Add<Probe>();
    Noted();
    World::Quit();
    // Nothing made while quitting writes a line: there is no second "a.created". The world takes
    // new objects again afterwards.
    EXPECT_EQ(Noted(), (Lines{"a.disabled", "a.destroyed", "b.disabled", "b.destroyed"}));
    SceneObject::Create("next").Add<Probe>();
    EXPECT_EQ(Noted(), (Lines{"next.created", "next.enabled"}));
}

TEST_F(SceneObjectTest, AFrameEndsThoughItsHooksAlwaysAddTheNextObject) {
    for (const char* when : {"next.started", "next.destroyed"}) {
        // Makes one more object each time the hook comes, so a frame that worked through newcomers
        // until none were left would not end. It is tried with objects that start and with objects
        // queued for destruction.
        const std::function<void(Probe&)> add = [&](Probe&) {
            reactions[when] = add;
            SceneObject& next = SceneObject::Create("next");
            next.Add<Probe>();
            if (std::string_view(when) == "next.destroyed") Destroy(&next);
        };
        // The first link is made by hand; the probe passed in is not used.
        add(SceneObject::Create("first").Add<Probe>());
        RunFrames();
        Noted();
        RunFrames();
        EXPECT_FALSE(Noted().empty()) << "it goes on in the next frame";
        // Has to come before the world is cleared, or the destruction of the last "next" would set
        // the chain going again.
        reactions.clear();
        World::Clear();
    }
}

TEST_F(SceneObjectTest, MayBeDestroyedInTheMiddleOfADeactivation) {
    for (const char* when : {"a.disabled", "b.disabled"}) {
        SCOPED_TRACE(when);
        SceneObject& a = SceneObject::Create("a");
        SceneObject& b = SceneObject::Create("b", &a.GetTransform());
        // Two probes on each object, so that the first "disabled" of either leaves a sibling that
        // has not been told yet when the destruction breaks in.
        for (SceneObject* object : {&a, &a, &b, &b}) object->Add<Probe>();
        RunFrames();
        Noted();
        reactions[when] = [&](Probe&) { DestroyNow(&a); };
        a.SetActive(false);
        RunFrames();
        Lines noted = Noted();
        // The order is left open; what counts is that the four probes are disabled once and
        // destroyed once each, which makes eight lines.
        std::sort(noted.begin(), noted.end());
        EXPECT_EQ(noted, (Lines{"a.destroyed", "a.destroyed", "a.disabled", "a.disabled",
                                "b.destroyed", "b.destroyed", "b.disabled", "b.disabled"}));
    }
}

TEST_F(SceneObjectTest, DestroyWaitsForTheEndOfTheFrame) {
    SceneObject& box = SceneObject::Create("box");
    SceneObject& later = SceneObject::Create("later");
    const Handle<SceneObject> handles[] = {&box, &later,
                                           &SceneObject::Create("lid", &box.GetTransform())};
    Destroy(&box);
    // Two frames of 1/64 second: the handle is still valid after the first and empty after the
    // second, while the box and its lid go at the end of the first.
    Destroy(&later, 2.0f / 64);
    EXPECT_EQ(SceneObject::Find("box/lid"), handles[2].get()) << "it lives until then";
    RunFrames();
    EXPECT_FALSE(handles[0]);
    EXPECT_FALSE(handles[2]);
    EXPECT_EQ(SceneObject::Find("box"), nullptr);
    EXPECT_TRUE(handles[1]);
    RunFrames();
    EXPECT_FALSE(handles[1]);
}

TEST_F(SceneObjectTest, ListOfTheFrameMayChangeWhileItRuns) {
    SceneObject& a = SceneObject::Create("a");
    SceneObject& b = SceneObject::Create("b");
    SceneObject& c = SceneObject::Create("c");
    for (SceneObject* object : {&a, &b, &c}) object->Add<Probe>();
    RunFrames();
    Noted();
    // Changes the list while it is being run: b must lose its turn, and d is created and enabled
    // at once but gets no frame before the next one.
    reactions["a.frame"] = [&](Probe&) {
        DestroyNow(&b);
        SceneObject::Create("d").Add<Probe>();
    };
    reactions["c.frame"] = [](Probe& p) { DestroyNow(&p.Owner()); };
    RunFrames();
    EXPECT_EQ(Noted(), (Lines{"a.frame", "b.disabled", "b.destroyed", "d.created", "d.enabled",
                              "c.frame", "c.disabled", "c.destroyed"}));
    // Comes before the frame hooks. Although a leaves and returns here, it keeps its place ahead
    // of d.
    reactions["d.started"] = [&](Probe&) {
        a.SetActive(false);
        a.SetActive(true);
    };
    RunFrames();
    EXPECT_EQ(Noted(), (Lines{"d.started", "a.disabled", "a.enabled", "a.frame", "d.frame"}))
        << "the order of adding holds, whatever came and went";
}

TEST_F(SceneObjectTest, AFailingHookDoesNotStopTheOthers) {
    SceneObject::Create("a").Add<Probe>();
    SceneObject::Create("b").Add<Probe>();
    // Both hooks of a fail within one frame: a failed start does not cancel its frame, and b still
    // gets its own turn last.
    for (const char* hook : {"a.started", "a.frame"}) {
        reactions[hook] = [](Probe&) { throw std::runtime_error("slipped"); };
    }
    RunFrames();
    EXPECT_EQ(log.Take(), (Lines{"slipped (a.Probe)", "slipped (a.Probe)"}));
    const Lines noted = Noted();
    EXPECT_EQ(noted.back(), "b.frame");
}

TEST_F(SceneObjectTest, CopyLeadsItsReferencesToItself) {
    SceneObject& elsewhere = SceneObject::Create("elsewhere");
    SceneObject& source = SceneObject::CreateTemplate("house");
    SceneObject& door = SceneObject::CreateTemplate("door");
    door.GetTransform().SetParent(&source.GetTransform(), false);
    Probe& outer = source.Add<Probe>();
    // A SubProbe behind a Handle<Probe>, so the copied reference has to lead to the derived
    // component on the new door.
    Probe& inner = door.Add<SubProbe>();
    outer.number = 7;
    outer.secret = 8;
    outer.friendly = &inner;
    // Covers the three kinds of reference: one inside the copied tree, which must lead to the new
    // door, one outside it and an empty one, which both stay as they are.
    outer.others = {&door, &elsewhere, nullptr};
    source.GetTransform().SetLocalPosition({1, 2, 3});
    source.SetTag("Home");
    source.SetLayer(5);
    EXPECT_EQ(Noted(), Lines()) << "nothing of a template runs";
    EXPECT_EQ(SceneObject::Find("house"), nullptr);

    reactions["house(Clone).created"] = [](Probe& p) {
        EXPECT_EQ(p.number, 7) << "filled before the first hook";
        EXPECT_TRUE(p.friendly);
    };
    // The hooks run inside this call, parent before child. Only the root gets "(Clone)" added to
    // its name; the door keeps its own.
    SceneObject& copy = Instantiate(source);
    EXPECT_EQ(Noted(), (Lines{"house(Clone).created", "house(Clone).enabled", "door.created",
                              "door.enabled"}));
    const Probe& copied = *copy.Get<Probe>();
    SceneObject& copiedDoor = copy.GetTransform().Child(0)->Owner();
    EXPECT_EQ(copied.secret, 0);
    EXPECT_EQ(copied.friendly.get(), copiedDoor.Get<SubProbe>());
    EXPECT_EQ(copied.others, (std::vector<Handle<SceneObject>>{&copiedDoor, &elsewhere, nullptr}));
    EXPECT_EQ(copy.GetTransform().Position(), Vector3(1, 2, 3));
    EXPECT_EQ(copy.Tag(), "Home");
    EXPECT_EQ(copy.Layer(), 5);
    EXPECT_EQ(SceneObject::Find("house(Clone)/door"), &copiedDoor);
    DestroyNow(&source);
}

TEST_F(SceneObjectTest, CopyStandsWhereItShould) {
    SceneObject& shelf = SceneObject::Create("shelf");
    shelf.GetTransform().SetPosition({10, 0, 0});
    SceneObject& box = SceneObject::Create("box", &shelf.GetTransform());
    box.GetTransform().SetLocalPosition({1, 0, 0});
    SceneObject& truck = SceneObject::Create("truck");
    truck.GetTransform().SetPosition({0, 0, 5});
    const auto place = [](SceneObject& copy) { return copy.GetTransform().Position(); };
    // Without a parent the copy stands where the source stands in the world: 10 from the shelf
    // plus 1 of its own.
    EXPECT_EQ(place(Instantiate(box)), Vector3(11, 0, 0));
    // With a parent the local position is kept instead, so (1,0,0) below the truck at (0,0,5)
    // gives (1,0,5). Passing true as in the next line keeps the world position.
    EXPECT_EQ(place(Instantiate(box, &truck.GetTransform())), Vector3(1, 0, 5));
    EXPECT_EQ(place(Instantiate(box, &truck.GetTransform(), true)), Vector3(11, 0, 0));
    EXPECT_EQ(place(Instantiate(box, {3, 3, 3}, kNoRotation)), Vector3(3, 3, 3));

    box.SetActive(false);
    // The copy takes over the source's own active flag.
    EXPECT_FALSE(Instantiate(box).ActiveSelf());
    truck.SetActive(false);
    box.SetActive(true);
    box.Add<Probe>();
    Noted();
    Instantiate(box, &truck.GetTransform());
    EXPECT_EQ(Noted(), Lines()) << "created only when the truck wakes up";
    truck.SetActive(true);
    EXPECT_EQ(Noted(), (Lines{"box(Clone).created", "box(Clone).enabled"}));
}

TEST_F(SceneObjectTest, MessagesReachEveryComponentThatKnowsThem) {
    SceneObject& box = SceneObject::Create("box");
    box.Add<Probe>();
    box.Add<SubProbe>();
    Noted();
    const Value five[] = {ScriptNumber::Whole(5)};
    // The result counts the components that were called. A method that throws still counts, with a
    // log line for each, whereas a wrong number of arguments counts as unknown and gives 0.
    EXPECT_EQ(box.SendMessage("Hear", five), 2);
    EXPECT_EQ(Noted(), (Lines{"box.heard 5", "box.heard 5"}));
    EXPECT_EQ(box.SendMessage("Complain"), 2);
    EXPECT_EQ(log.Take(), (Lines{"Complain: ouch (box.Probe)", "Complain: ouch (box.SubProbe)"}));
    EXPECT_EQ(box.SendMessage("Hear"), 0) << "one argument is missing";
    EXPECT_EQ(log.Take(), Lines{"no component has a method Hear (box)"});
    // The last argument turns off the complaint about a missing receiver; a log line here would
    // fail the teardown.
    EXPECT_EQ(box.SendMessage("Nothing", {}, false), 0);

    // The first receiver destroys the object in the middle of the message, so the second must be
    // skipped.
    reactions["box.heard 5"] = [](Probe& p) { DestroyNow(&p.Owner()); };
    Noted();
    box.SendMessage("Hear", five);
    const Lines noted = Noted();
    EXPECT_EQ(std::count(noted.begin(), noted.end(), "box.heard 5"), 1) << "the second is gone";
}

TEST_F(SceneObjectTest, ComponentsAreFoundByKindAndPlace) {
    SceneObject& root = SceneObject::Create("root");
    SceneObject& hidden = SceneObject::Create("hidden", &root.GetTransform());
    SceneObject& leaf = SceneObject::Create("leaf", &root.GetTransform());
    hidden.SetActive(false);
    Probe& inHidden = hidden.Add<Probe>();
    SubProbe& inLeaf = leaf.Add<SubProbe>();
    // The hidden child comes first but is inactive, so it is passed over unless true is given. The
    // same goes for a search that starts at the inactive object itself.
    EXPECT_EQ(root.GetInChildren<Probe>(), &inLeaf);
    EXPECT_EQ(root.GetInChildren<Probe>(true), &inHidden);
    EXPECT_EQ(hidden.GetInChildren<Probe>(), nullptr);
    // The search upwards begins with the object itself, so it finds the leaf's own transform and
    // not the root's.
    EXPECT_EQ(leaf.GetInParents<Transform>(), &leaf.GetTransform());
    EXPECT_EQ(leaf.Get("Probe"), &inLeaf);
    EXPECT_EQ(leaf.Get("Prob"), nullptr);
    EXPECT_EQ(World::All<Probe>(), std::vector<Handle<Probe>>{&inLeaf});

    EXPECT_EQ(root.Add("Probe"), root.Get<Probe>());
    // A second transform and an unknown name are both refused with null and one log line each.
    EXPECT_EQ(root.Add("Transform"), nullptr);
    EXPECT_EQ(root.Add("Nonsense"), nullptr);
    EXPECT_EQ(log.Take().size(), 2u);
    Noted();
}

TEST_F(SceneObjectTest, SceneChangeKeepsWhatAsksForIt) {
    const Handle<SceneObject> kept = &SceneObject::Create("kept");
    const Handle<SceneObject> gone = &SceneObject::Create("gone");
    const Handle<SceneObject> source = &SceneObject::CreateTemplate("template");
    kept->KeepAcrossScenes();
    // Spares the object that asked to be kept and the template, which never had to ask.
    World::Clear();
    EXPECT_TRUE(kept);
    EXPECT_FALSE(gone);
    EXPECT_TRUE(source);
}

}  // namespace
}  // namespace engine
