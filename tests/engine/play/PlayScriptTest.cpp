/*
 * Runs small Lua scripts against a live client and checks the exit code, the printed output and
 * the logged errors. Playing sets up a tiny scene with a Sign, which records the input it sees,
 * and a tap area that changes the sign's text. Play writes the script to a file, starts the clock
 * and the script, and lets the engine run until it ends. Scripts reach the game's side through
 * host functions, which a test sets before it calls Play.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/input/TapArea.h"
#include "engine/lua/Describe.h"
#include "engine/play/PlayScript.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Device.h"
#include "engine/system/Input.h"

namespace engine {
namespace {

using Lines = std::vector<std::string>;

/// Shows in its text what the player last did.
struct Sign : Component {
    std::string text = "nothing";

    // Adds to the text instead of replacing it, so one string tells all input in order: key("a")
    // gives " A" as a pressed key and then "a" as typed text.
    void OnFrame() override {
        for (const char* key : {"A", "Left Ctrl", "Return"}) {
            if (Input::KeyDown(key)) text = (text + " ") + key;
        }
        text += Input::Typed();
        for (const Touch& touch : Input::Touches()) {
            // The start is kept in `from` over the frames of a drag, since the end of the touch
            // comes later.
            if (touch.phase == TouchPhase::Began) from = touch.position;
            if (touch.phase == TouchPhase::Ended) way = touch.position - from;
        }
    }
    Vector2 from{0};
    Vector2 way{0};
};

class Playing : public testing::Test {
protected:
    void SetUp() override {
        // Makes both fields readable from Lua under these names; scripts can then write
        // find("button").text.
        Describe<Sign>("Sign").Property<&Sign::text>("text").Property<&Sign::way>("way");
        SceneObject& root = SceneObject::Create("root");
        SceneObject& button = SceneObject::Create("button", &root.GetTransform());
        sign = &button.Add<Sign>();
        TapArea& area = button.Add<TapArea>();
        // The area reaches from 10 to 30 on both axes, so its middle is the 20, 20 that a script
        // sees as the button's place.
        area.area = {10, 10, 20, 20};
        area.onTap = Action::Closure([this] { sign->text = "tapped"; });
        SceneObject::Create("hidden").SetActive(false);
    }
    void TearDown() override {
        // The host's closures may refer to variables of the test body, which no longer exist here,
        // so they are dropped first.
        PlayScript::SetHost({});
        Engine::Stop();
    }

    /// Runs the client to its end and gives the exit code.
    int Play(const std::string& script) {
        const std::string file = testing::TempDir() + "/play.lua";
        // The temporary stream is closed at the end of this statement, so the whole script is on
        // disk before Start gets the file.
        std::ofstream(file) << script;
        // A fixed step of 1/64 s has an exact binary form, so waits end after a whole number of
        // frames on every machine.
        Time::Start(1.0f / 64);
        // Log and output are caught before the script starts, so that even a syntax error is seen.
        LogCapture log;
        testing::internal::CaptureStdout();
        PlayScript::Start(file);
        const int exitCode = Engine::Run();
        output = testing::internal::GetCapturedStdout();
        errors = log.Take();
        return exitCode;
    }

    Handle<Sign> sign;
    std::string output;
    Lines errors;
};

TEST_F(Playing, AScriptUsesTheClientAsAPersonWould) {
    // The tap at 200, 200 lies outside the button and changes nothing. An inactive object is still
    // found, while an unknown name gives nil.
    EXPECT_EQ(Play(R"(
        local function text() return find("root/button").text end
        log(text())
        tap("root/button")
        log(text())
        tap(200, 200)
        key("a")
        key("Left Ctrl", "Return")
        log(text())
        drag(100, 100, 160, 180, 0.2)
        local button = find("button")
        log(button.x .. " " .. button.y .. " " .. tostring(button.active))
        log(find("hidden").active)
        log(find("nobody"))
    )"),
              0);
    EXPECT_EQ(output, "nothing\ntapped\ntapped Aa Left Ctrl Return\n20.0 20.0 true\nfalse\nnil\n");
    EXPECT_EQ(errors, Lines());
    // The drag from (100, 100) to (160, 180) covers 60 and 80.
    EXPECT_EQ(sign->way, Vector2(60, 80));
}

TEST_F(Playing, WaitsFollowTheClock) {
    EXPECT_EQ(Play(R"(
        wait(1)
        log(waitfor(function() return find("button").text == "nothing" and "at once" end, 1))
        wait(0.5)
    )"),
              0);
    EXPECT_EQ(output, "at once\n");
    // One frame to begin with, 64 for the full second and 32 for the half. A waitfor whose
    // condition already holds costs no frame.
    EXPECT_EQ(Time::FrameCount(), 1 + 64 + 32);
}

TEST_F(Playing, WhatFailsEndsTheClientAndNamesTheLine) {
    const struct {
        const char* script;
        const char* error;
    } cases[] = {
        {"\nwait(0.1)\nwaitfor(function() end, 0.1)", "play.lua:3: waited in vain"},
        {"\n\n\nfind('button').text.x.y = 1", "play.lua:4: "},
        {"\ntap('hidden')", "play.lua:2: cannot tap hidden"},
        {"\nkey('Excape')", "play.lua:2: there is no key Excape"},
        {"\nwait('long')", "play.lua:2: in main chunk"},
        {"\ndevice('network', 'fast')", "play.lua:2: no device has network fast"},
        {"lua('\\nerror()')", "the game says no"},
        {"\nthis is no script", "play.lua:2: syntax error"},
    };
    // This host refuses whatever it is asked, which serves the one case that calls lua; its C++
    // exception has to end the script like any other error.
    PlayScript::SetHost(
        {[](const std::string&) -> Value { throw LuaError("the game says no"); }, {}});
    for (const auto& c : cases) {
        SCOPED_TRACE(c.script);
        EXPECT_EQ(Play(c.script), 1);
        // A failure is logged once and not repeated by the layers it passes through.
        ASSERT_EQ(errors.size(), 1u);
        EXPECT_NE(errors[0].find(c.error), std::string::npos) << errors[0];
    }
}

TEST_F(Playing, AnErrorInTheLogHasToBeAnnounced) {
    // An announcement holds for the rest of the run and for every error that contains its text. An
    // error that was not announced stops the script at its next wait, or else at the end. It is
    // too late to announce it afterwards, and an announced error that does not come is a failure
    // too.
    const struct {
        const char* script;
        const char* failure;  // empty for a run that passes
    } cases[] = {
        {"expecterror('lamp') lua('the lamp is out') wait() lua('the lamp is out')", ""},
        {"lua('the lamp is out')\nwait()\nwait()", "play.lua:2:"},
        {"lua('the lamp is out')", "has logged an error: the lamp is out"},
        {"lua('the lamp is out') wait() expecterror('lamp')", "has logged an error"},
        {"expecterror('lamp') lua('the lamp is out') lua('no oil')", "an error: no oil"},
        {"expecterror('lamp') wait()", "has not come: lamp"},
    };
    const auto logIt = [](const std::string& text) {
        Log::Error(text);
        return Value();
    };
    PlayScript::SetHost({logIt, {}});
    for (const auto& c : cases) {
        SCOPED_TRACE(c.script);
        EXPECT_EQ(Play(c.script), *c.failure == '\0' ? 0 : 1);
        // The game's own errors are in the log as well, so the verdict is looked for in the last
        // entry.
        EXPECT_NE(errors.back().find(c.failure), std::string::npos) << errors.back();
    }
}

TEST_F(Playing, OnlyTheLastLineMayMakeTheClientQuit) {
    // From here on a tap on the button quits the client, in place of changing the sign.
    sign->GetTransform().Owner().Get<TapArea>()->onTap = Action::Closure([] { Engine::Quit(); });
    EXPECT_EQ(Play("tap('button')"), 0);
    // The wait still has to run when the client quits, so the script has not reached its end and
    // the run fails.
    EXPECT_EQ(Play("tap('button') wait()"), 1);
    EXPECT_EQ(errors, Lines{"the play script failed: the client has quit before its end"});
}

TEST_F(Playing, TwoRunsGiveTheSameOutput) {
    // Random numbers, the date, the clock and the order of pairs would normally differ between
    // runs. The loop also changes entries and removes one while it walks the table, which the walk
    // has to bear.
    const std::string script = R"(
        local prices = {7, gold = 5, silver = 3, iron = 2, wood = 1, fish = 4, salt = 6, wine = 8}
        for i = 1, 9 do
            wait(math.random())
            log(os.date() .. " " .. os.clock())
            for name, price in pairs(prices) do
                log(name .. price)
                prices[name], prices.salt = i, nil
            end
        end
    )";
    EXPECT_EQ(Play(script), 0);
    const std::string first = output;
    // Keys come sorted, the number 1 with its price 7 first. Salt is missing because the first
    // step has removed it before its turn.
    EXPECT_NE(first.find("17\nfish4\ngold5\niron2\nsilver3\nwine8\nwood1\n"), std::string::npos);
    EXPECT_EQ(Play(script), 0);
    EXPECT_EQ(output, first);
}

TEST_F(Playing, ValuesOfTheGameComeAsCopies) {
    // A second Lua state plays the game. It is separate from the script's own state, so tables
    // have to be carried across by value.
    Lua game;
    PlayScript::SetHost({[&](const std::string& code) { return game.Run(code, "game").at(0); },
                         [](const std::string& line) { return "server: " + line; }});
    // The script changes its copy of the bag and then finds the game's bag as it was. A function
    // cannot be carried over and arrives as the text "function".
    EXPECT_EQ(Play(R"(
        local bag = lua("bag = {'sword', {gold = 5}, worn = true, use = print} return bag")
        log(bag[1] .. bag[2].gold .. tostring(bag.worn) .. bag.use)
        bag[1] = "nothing"
        log(lua("return bag[1]"))
        log(lua("return nil"))
        log(server("time"))
    )"),
              0);
    EXPECT_EQ(output, "sword5truefunction\nsword\nnil\nserver: time\n");
}

TEST_F(Playing, TheDeviceCanBeChanged) {
    EXPECT_EQ(Play(R"(
        device("network", "none")
        device("size", "600x800")
        device("model", "Toaster")
    )"),
              0);
    EXPECT_EQ(Device::Network(), Reachability::None);
    // 600 by 800 is higher than wide, so the device counts as held upright.
    EXPECT_EQ(Device::Turned(), Orientation::Portrait);
    EXPECT_EQ(Device::Model(), "Toaster");
    // Leaving out the value, or giving nil, takes back what was set. Device state is reached
    // through static calls, so it would otherwise last beyond the script.
    EXPECT_EQ(Play("device('network') device('model', nil) device('size', '1280x720')"), 0);
    EXPECT_NE(Device::Model(), "Toaster");
}

}  // namespace
}  // namespace engine
