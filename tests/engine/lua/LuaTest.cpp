/*
 * Exercises the bridge between C++ and Lua scripts from both ends: sample types are described
 * once, scripts act on them, and the checks read the outcome as Lua text and as C++ state. A
 * fixture gives its tests a fresh Lua state and a scene object named box, and turns an
 * expression's results or its error into one line of text, so a test can be a table of expressions
 * and expected texts. The sample service lives as long as the process, so what it still holds of a
 * state must be dropped after each fixture test. The last tests build their own states, because
 * they concern a state's end or the engine's clock.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <ctime>
#include <thread>

#include "engine/base/Log.h"
#include "engine/lua/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/lua/SlowScripts.h"
#include "engine/scene/SceneObject.h"
#include "tests/engine/Frame.h"

namespace engine {
namespace {

// The values leave a gap on purpose of nothing but the numbers themselves: a script's number has
// to match an enumerator, and the tests expect both 4 and -1 to be refused.
enum class Mood { Calm = 0, Wild = 3 };

/// A record that both sides share.
struct Parcel {
    Parcel() { ++alive; }
    explicit Parcel(std::string text) : label(std::move(text)) { ++alive; }
    // The declared copy constructor and destructor suppress the implicit move, so moving a Parcel
    // copies it and counts here too. Without this increment the destructor would take alive below
    // the number of living parcels.
    Parcel(const Parcel& other) : label(other.label) { ++alive; }
    ~Parcel() { --alive; }

    std::string label;
    static inline int alive = 0;
};

/// A service that lives as long as the process.
class Post {
public:
    // A binding that tried to hand scripts a copy would not compile, so scripts and C++ checks
    // work on the same instance.
    Post(const Post&) = delete;
    static Post& Instance() {
        // Built at the first call and kept from test to test. TearDown clears listeners and kept,
        // but mood and count hold the last value written, so a test has to write them before it
        // reads them.
        static Post post;
        return post;
    }

    void Add(Action listener) { listeners.Add(std::move(listener)); }
    bool Remove(const Action& listener) { return listeners.Remove(listener); }
    void Ring() { listeners(); }
    // The assignment yields kept, which is then copied into the result, so the service and the
    // caller share ownership of one Parcel. A parcel kept earlier loses this owner.
    std::shared_ptr<Parcel> Keep(std::shared_ptr<Parcel> parcel) {
        return kept = std::move(parcel);
    }
    float Weigh(const std::vector<float>& weights, float factor) const {
        float sum = 0;
        for (const float each : weights) sum += each;
        return sum * factor;
    }
    // No key gives no result, while an empty key is still a key and gives "!". That keeps nil and
    // '' apart on the way in and out.
    std::optional<std::string> Find(std::optional<std::string> key) const {
        return key ? std::optional(*key + "!") : std::nullopt;
    }
    void Fail() { throw std::runtime_error("the post is closed"); }
    // Runs the function before returning, so a script that calls this has C++ between two layers
    // of Lua, and errors must cross both.
    void Call(const LuaFunction& function) { Invoke<void>(function); }

    // The overloads differ in argument types and count, and the text returned tells which one was
    // chosen.
    static std::string Kind(int) { return "layer number"; }
    static std::string Kind(const std::string&) { return "layer name"; }
    static std::string Kind(SceneObject*) { return "object"; }
    static std::string Kind(float delay, Action) { return delay > 0 ? "later" : "now"; }
    static std::string Kind(SceneObject*, Action) { return "object, at once"; }

    Multicast<void()> listeners;
    std::shared_ptr<Parcel> kept;
    Mood mood = Mood::Calm;
    // Eight bits wide, so that a script can write a number that does not fit.
    std::uint8_t count = 0;

private:
    Post() = default;
};

// A free function that serves as a method: its first parameter takes the object before the colon.
// With times 2 and "hey", box gives "box: hey hey"; zero or a negative count leaves just "box:".
std::string Shout(const SceneObject& object, const std::string& words, int times) {
    std::string text = object.Name() + ":";
    while (times-- > 0) text += " " + words;
    return text;
}

class LuaTest : public testing::Test {
protected:
    // Runs once, before the first test's Lua exists, so the descriptions are there when SetUp
    // exposes the classes.
    static void SetUpTestSuite() {
        Describe<Mood>("Mood").Enumerator("Calm", Mood::Calm).Enumerator("Wild", Mood::Wild);
        Describe<Parcel>("Parcel").Constructor<std::string>().Field<&Parcel::label>("label");
        // The 1.0f after "Weigh" stands in for a factor that a script leaves out; the C++
        // signature has no default of its own. The casts on Kind each select one overload, since
        // the bare name of an overloaded function is ambiguous as a template argument.
        Describe<Post>("Post")
            .StaticProperty<&Post::Instance>("Instance")
            .Method<&Post::Add>("Add")
            .Method<&Post::Remove>("Remove")
            .Method<&Post::Ring>("Ring")
            .Method<&Post::Keep>("Keep")
            .Method<&Post::Weigh>("Weigh", 1.0f)
            .Method<&Post::Find>("Find")
            .Method<&Post::Fail>("Fail")
            .Method<&Post::Call>("Call")
            .Property<&Post::mood>("mood")
            .Property<&Post::count>("count")
            .Static<static_cast<std::string (*)(int)>(&Post::Kind)>("Kind")
            .Static<static_cast<std::string (*)(const std::string&)>(&Post::Kind)>("Kind")
            .Static<static_cast<std::string (*)(SceneObject*)>(&Post::Kind)>("Kind")
            .Static<static_cast<std::string (*)(float, Action)>(&Post::Kind)>("Kind")
            .Static<static_cast<std::string (*)(SceneObject*, Action)>(&Post::Kind)>("Kind");
        // Adds to a class of the engine from outside; the 2 fills in times.
        Describe<SceneObject>("SceneObject").Method<&Shout>("Shout", 2);
    }

    void SetUp() override {
        lua.ExposeClasses("Core");
        // Needs Core, so it follows ExposeClasses. It makes both classes global for the test
        // scripts and reads Post.Instance without parentheses, because that is described as a
        // property.
        lua.Run(
            "for name, class in pairs({Post = Core.Post, SceneObject = "
            "Core.SceneObject}) do _G[name] = class end post = Post.Instance",
            "setup");
    }
    void TearDown() override {
        // The service outlives this test's Lua. Callbacks and parcels left in it would reach the
        // next test, with callbacks that point into a state already gone.
        Post::Instance().kept.reset();
        Post::Instance().listeners.Clear();
        World::Quit();
        EXPECT_EQ(lua_gettop(lua.State()), 0) << "somebody left a value on the stack";
    }

    /// The results of an expression, or what it failed with, as one text.
    std::string Eval(const std::string& expression) {
        try {
            std::string text;
            // The leading return makes a chunk of the expression, and the chunk name is why
            // expected errors start with "test:1:". Booleans appear as the engine writes them,
            // True and False, not as Lua does.
            for (const Value& value : lua.Run("return " + expression, "test")) {
                text += (text.empty() ? "" : " ") + (value.IsNull() ? "nil" : value.Text());
            }
            return text;
        } catch (const LuaError& e) {
            const std::string message = e.what();
            // Keeps the first line, so whatever follows it in the message does not matter to the
            // comparison. Without a line break, find gives npos and the whole message stays.
            return message.substr(0, message.find('\n'));
        }
    }
    // Cases run in order in the same state, so one may depend on the effects of those before it.
    void Expect(const std::vector<std::pair<const char*, const char*>>& cases) {
        for (const auto& [expression, result] : cases)
            EXPECT_EQ(Eval(expression), result) << expression;
    }

    SceneObject& box = SceneObject::Create("box");
    Lua lua;
};

TEST_F(LuaTest, ReachesDescribedClasses) {
    lua.Run(R"(
        local Vector3 = Core.Vector3
        box = SceneObject.Find("box")
        box.transform.position = Vector3(1, 2, 3) + Vector3(1, 0, 0)
        box.name = "crate"
        post.mood = Core.Mood.Wild
    )",
            "test");
    EXPECT_EQ(box.Name(), "crate");
    EXPECT_EQ(box.GetTransform().Position(), Vector3(2, 2, 3));
    EXPECT_EQ(Post::Instance().mood, Mood::Wild);
    // The table lookup with box as key is stricter than ==: Lua finds keys by raw equality and
    // ignores __eq, so both ways to the object must give the same Lua value. Reading an unknown
    // field gives nil, but writing one fails.
    Expect({{"box == SceneObject.Find('crate')", "True"},
            {"box.transform.gameObject == box", "True"},
            {"box.transform.position == Core.Vector3(2, 2, 3)", "True"},
            {"({[box] = 'key'})[SceneObject.Find('crate')]", "key"},
            {"tostring(box)", "crate"},
            {"box.nothing", "nil"},
            {"Core.Nothing", "nil"},
            {"pcall(function() box.nothing = 1 end)",
             "False test:1: SceneObject has no field nothing to write"},
            {"pcall(function() box.activeSelf = true end)",
             "False test:1: SceneObject has no field activeSelf to write"}});
}

TEST_F(LuaTest, ACollectionTakesManySteps) {
    // A global keeps these tables reachable, so the collector has live data to go through as well
    // as garbage.
    lua.Run("kept = {} for i = 1, 20000 do kept[i] = {i} end", "test");
    lua.Collect();
    const std::size_t kept = lua.Memory();
    lua.Run("do local garbage = {} for i = 1, 20000 do garbage[i] = {i} end end", "test");
    const std::size_t all = lua.Memory();
    int steps = 0;
    // Stops once half of the garbage is gone: with 2 MB kept and 4 MB in all, that is at 3 MB. The
    // limit of 1000 ends the loop if memory does not fall.
    for (; lua.Memory() > (kept + all) / 2 && steps < 1000; ++steps) lua.Step();
    // The bounds hold a step between two extremes: doing so much that a frame would stall, and so
    // little that garbage piles up.
    EXPECT_GT(steps, 4);
    EXPECT_LT(steps, 100);
}

TEST_F(LuaTest, OverloadsAreChosenByTheArguments) {
    // After this, gone still holds a value in Lua, but its object is destroyed.
    lua.Run(
        "box = SceneObject.Find('box') gone = SceneObject.Instantiate(box) "
        "SceneObject.DestroyNow(gone)",
        "test");
    // A whole 8 takes the int overload, while 0.5 falls to the one with a float and goes without
    // its Action. '8' stays a string although Lua could convert it. Both nil and a destroyed
    // object fit a SceneObject pointer, and trailing nils do not count as extra arguments.
    Expect({{"Post.Kind(8)", "layer number"},
            {"Post.Kind('8')", "layer name"},
            {"Post.Kind(box)", "object"},
            {"Post.Kind(nil)", "object"},
            {"Post.Kind(gone)", "object"},
            {"Post.Kind(0.5, print)", "later"},
            {"Post.Kind(box, print)", "object, at once"},
            {"Post.Kind(0.5)", "later"},
            {"Post.Kind('8', nil, nil)", "layer name"},
            {"Post.Kind({})", "test:1: no overload of Post.Kind takes (table)"},
            {"Post.Kind(8, 2.5)", "test:1: no overload of Post.Kind takes (number, number)"},
            {"Post.Kind(box, print, box)",
             "test:1: no overload of Post.Kind takes (SceneObject, function, SceneObject)"}});
}

TEST_F(LuaTest, ParametersRefuseWhatTheirTypeExcludes) {
    // The infinity case shows that factor does not arrive as infinity: 1 times infinity would not
    // be less than math.huge. In the vector case 1e38 * 10 exceeds the range of float, and the
    // second multiplication refuses the vector that came out of the first.
    Expect({{"post:Weigh({1}, 0 / 0)",
             "test:1: bad argument #2 to 'Weigh' (number expected, got NaN)"},
            {"post:Weigh({1}, math.huge) < math.huge", "True"},
            {"Core.Vector3(1e38, 0, 0) * 10 * 0",
             "test:1: bad argument #1 to 'mul' (finite numbers expected, got Vector3)"},
            {"pcall(function() post.mood = 4 end)", "False test:1: there is no Mood 4"},
            {"pcall(function() post.mood = -1 end)", "False test:1: there is no Mood -1"},
            {"post:Call(nil)", "test:1: bad argument #1 to 'Call' (function expected, got nil)"}});
}

TEST_F(LuaTest, TrailingArgumentsMayBeLeftOut) {
    lua.Run("box = SceneObject.Find('box')", "test");
    // An explicit nil counts as left out: {1, 2} sums to 3 and is multiplied by the default 1, not
    // by 0.
    Expect({{"post:Weigh({1, 2})", "3"},
            {"post:Weigh({1, 2}, 2)", "6"},
            {"post:Weigh({1, 2}, nil)", "3"},
            {"box:Shout('hey')", "box: hey hey"},
            {"box:Shout('hey', 1)", "box: hey"},
            {"SceneObject.Instantiate(box).name", "box(Clone)"}});
    const Value hey[] = {"hey"};
    // The default lies in the description, not in the Lua glue, so a C++ call by name with one
    // argument also says "hey" twice.
    EXPECT_EQ(box.GetClass().Call(static_cast<Object*>(&box), "Shout", hey), Value("box: hey hey"))
        << "also in a call by name";
}

TEST_F(LuaTest, ValuesCrossAsTheyAre) {
    // 'a\0b' is three bytes and the added "!" makes four, so strings must cross by length and not
    // end at the zero. Called straight from pcall, a method has no calling script line and no
    // name, hence no "test:1:" and a '?' in the message.
    Expect({{"post:Find('a')", "a!"},
            {"post:Find(nil)", "nil"},
            {"post:Find('')", "!"},
            {"#post:Find('a\\0b')", "4"},
            {"pcall(post.Weigh, post, {1, 'x'})", "False in a table: number expected, got string"},
            {"pcall(post.Weigh, post, 5)",
             "False bad argument #2 to '?' (table expected, got number)"},
            {"pcall(post.Weigh)", "False bad argument #1 to '?' (Post expected, got nil)"}});
    lua.Run("post.count = 258 parcel = Core.Parcel('red') parcel.label = 'blue'", "test");
    // 258 - 256 = 2.
    EXPECT_EQ(Post::Instance().count, 2) << "wraps, as scripts count on";
    // rawequal bypasses __eq, so the parcel must come back as the very same Lua value, not as a
    // second wrapper that compares equal.
    Expect(
        {{"post:Keep(parcel) == parcel", "True"}, {"rawequal(post:Keep(parcel), parcel)", "True"}});
    EXPECT_EQ(Post::Instance().kept->label, "blue");
    lua.Run("parcel = nil", "test");
    lua.Collect();
    // With the script's reference collected, kept is the last owner. A count of 1 also shows that
    // no copy was made on the way. The counter is static, so this relies on earlier tests having
    // released their parcels.
    EXPECT_EQ(Parcel::alive, 1);
    Post::Instance().kept.reset();
    EXPECT_EQ(Parcel::alive, 0);
}

TEST_F(LuaTest, DestroyedObjectsAreNil) {
    lua.Run("box = SceneObject.Find('box') lid = SceneObject.Instantiate(box, box.transform)",
            "test");
    Expect({{"box.transform:Child(0) == lid.transform", "True"}});
    lua.Run("SceneObject.DestroyNow(lid)", "test");
    // In C++ a destroyed object reads as null, which Eval prints as nil. In the script it is still
    // a value that reports its own error, and its method can be fetched but not called.
    Expect(
        {{"box.transform:Child(0)", "nil"},
         {"lid", "nil"},
         {"pcall(function() return lid.name end)", "False test:1: SceneObject: the object is gone"},
         {"pcall(lid.Shout, lid, 'a')", "False SceneObject: the object is gone"}});
    const std::vector<Value> results = lua.Run("return lid", "test");
    EXPECT_TRUE(results.at(0).IsNull());
}

TEST_F(LuaTest, SameFunctionIsTheSameCallback) {
    lua.Run(
        "calls = 0 function listen() calls = calls + 1 end "
        "post:Add(listen) post:Add(listen) post:Add(function() calls = calls + 10 end)",
        "test");
    // The anonymous listener is now referenced by the service alone, and must survive the
    // collection for the sum to come out.
    lua.Collect();
    Post::Instance().Ring();
    // listen was added twice and the other once: 1 + 1 + 10 = 12. A removal takes out one entry,
    // so listen can be removed twice and the third try fails. The next ring reaches the anonymous
    // listener alone: 12 + 10 = 22.
    Expect({{"calls", "12"},
            {"post:Remove(listen)", "True"},
            {"post:Remove(function() end)", "False"},
            {"post:Remove(listen)", "True"},
            {"post:Remove(listen)", "False"}});
    Post::Instance().Ring();
    Expect({{"calls", "22"}});

    // A callback of C++ goes through a script and is still itself.
    const Action action = Action::Closure([] {});
    // Returns its arguments untouched, so an equal result means that the Action was unwrapped on
    // its way back rather than wrapped again as a Lua function.
    const auto same = lua.Run("return function(...) return ... end", "test");
    const auto function = *same.at(0).If<std::shared_ptr<LuaFunction>>();
    EXPECT_EQ(Invoke<Action>(*function, action), action);
    const Value boxed[] = {action};
    EXPECT_EQ(function->Call(boxed), ValueList{action});
}

TEST_F(LuaTest, CallsTakeAnyNumberOfValues) {
    const ValueList results =
        lua.Run("return function(...) return select('#', ...), ... end", "test");
    // Well beyond the 20 free stack slots Lua guarantees a C function, so the call must ask for
    // more room both for arguments and results. The count comes back in front of them, which makes
    // 201.
    ValueList arguments(200, "a");
    const ValueList echo = (*results[0].If<std::shared_ptr<LuaFunction>>())->Call(arguments);
    EXPECT_EQ(echo.size(), 201u);
    EXPECT_EQ(echo.front(), Value(ScriptNumber::Whole(200)));
    EXPECT_EQ(echo.back(), Value("a"));
}

TEST_F(LuaTest, ErrorsCrossBothWaysWithoutLeaks) {
    Expect({{"pcall(post.Fail, post)", "False the post is closed"},
            {"pcall(function() post:Fail() end)", "False test:1: the post is closed"}});
    // Three layers: a script calls C++, which calls a script, which calls C++, which throws.
    lua.Run("function deep() post:Keep(Core.Parcel('p')) post:Fail() end", "test");
    const std::string message = Eval("post:Call(deep)");
    // Script layers may put their own position in front, so only the end of the text is fixed.
    EXPECT_TRUE(message.ends_with("the post is closed")) << message;
    // Lua can raise any value. A table or nil has no message text, yet must arrive as a LuaError
    // like the syntax error below.
    EXPECT_THROW(lua.Run("error({})", "test"), LuaError);
    EXPECT_THROW(lua.Run("error(nil)", "test"), LuaError);
    EXPECT_THROW(lua.Run("if", "test"), LuaError);
    EXPECT_NE(Eval("post:Call(function() error('script') end)").find("script"), std::string::npos);

    // The recursion passes through C++ at each turn and uses up the native stack too, so it must
    // be stopped as a Lua error before that runs out.
    const std::string endless =
        Eval("(function() function again() post:Call(again) end again() end)()");
    EXPECT_NE(endless.find("stack overflow"), std::string::npos) << endless;
    // The state must still work after the overflow.
    Expect({{"1 + 1", "2"}});
}

TEST_F(LuaTest, CoroutinesOfScriptsMayCallTheClient) {
    // Calls into C++ must run on the coroutine that makes them, before and after a yield. The log
    // gathers "x", then "y" from the resume; Fail then ends the coroutine and pcall returns false.
    // Since pcall is not last in the list, Lua keeps just its first result, so the error text does
    // not show.
    Expect({{R"((function()
                local log = ""
                local co = coroutine.wrap(function(a)
                    post:Call(function() log = log .. a end)
                    a = coroutine.yield()
                    post:Call(function() log = log .. a end)
                    post:Fail()
                end)
                co("x")
                return pcall(co, "y"), log
            end)())",
             "False xy"}});
    EXPECT_EQ(lua_gettop(lua.State()), 0);
}

// Each of these scripts goes on until the log names it.
TEST_F(LuaTest, AScriptThatKeepsTheFrameIsNamedOnceWithItsCallers) {
    // Static, because a lambda has to be without captures to serve as a C function for Lua.
    static LogCapture log;
    static std::vector<std::string> named;
    lua_register(lua.State(), "isNamed", [](lua_State* state) {
        // Gathers lines over all calls instead of replacing them, so a second report in the same
        // frame would show up in the count.
        for (std::string& line : log.Take()) named.push_back(std::move(line));
        lua_pushboolean(state, !named.empty());
        return 1;
    });
    lua.Run("function hang()\nrepeat until isNamed() end", "loop");
    SlowScripts::Watch(lua, /*seconds=*/0.05f);
    SlowScripts::NextFrame();
    // Spends 0.07 seconds of processor time, above the limit of 0.05, outside any script. The
    // script that runs next must not be blamed for it.
    for (const std::clock_t start = std::clock(); std::clock() - start < CLOCKS_PER_SEC * 0.07;) {
    }
    lua.Run("isNamed()", "innocent");
    EXPECT_EQ(named, std::vector<std::string>()) << "the client itself was slow";
    // The second hang() returns at once, as named is already filled. The other scripts put
    // coroutines, and in the last one C++ as well, between hang and its caller; the report must
    // still find its way to the caller's line.
    for (const char* script :
         {"hang() hang()", "coroutine.wrap(function() hang() end)() hang()",
          "assert(coroutine.resume(coroutine.create(function() coroutine.wrap(hang)() end)))",
          "coroutine.wrap(function() post:Call(function() hang() end) end)()"}) {
        SCOPED_TRACE(script);
        named.clear();
        SlowScripts::NextFrame();
        // The final isNamed() collects lines logged after the loop ended, so that a repeated
        // report is not missed.
        lua.Run(script + std::string(" isNamed()"), "caller");
        ASSERT_EQ(named.size(), 1u);
        EXPECT_NE(named[0].find("loop:2:"), std::string::npos) << named[0];
        EXPECT_NE(named[0].find("caller:1:"), std::string::npos) << named[0];
    }
}

TEST_F(LuaTest, TextOnlyAndNothingOfTheMachine) {
    // An explicit mode 'b' does not open the way to bytecode either. The chains of or give nil
    // only if none of the functions is there, and require must not hand out a fuller os than the
    // global one.
    Expect(
        {{"load(string.dump(function() end))", "nil attempt to load a binary chunk (mode is 't')"},
         {"load(string.dump(function() end), 'x', 'b')",
          "nil attempt to load a binary chunk (mode is 't')"},
         {"load('return a', 'x', 't', {a = 5})()", "5"},
         {"io", "nil"},
         {"debug", "nil"},
         {"dofile or loadfile or package.loadlib or package.searchpath", "nil"},
         {"os.execute or os.remove or os.getenv or os.exit", "nil"},
         {"require('os').execute or require('os').remove", "nil"},
         {"(pcall(require, 'io'))", "False"}});
    // The signature that precompiled Lua chunks begin with. It must be refused both when run
    // directly and when a loader supplies it.
    const std::string bytecode = "\x1bLua";
    EXPECT_THROW(lua.Run(bytecode, "test"), LuaError);
    lua.AddLoader([&](const std::string&) { return bytecode; });
    EXPECT_EQ(Eval("pcall(require, 'evil')").substr(0, 5), "False");
}

TEST_F(LuaTest, ModulesComeFromTheLoaders) {
    int asked = 0;
    // nullopt says that this loader has no such module; an exception says that looking for it
    // failed.
    lua.AddLoader([&](const std::string& path) -> std::optional<std::string> {
        ++asked;
        if (path == "broken") return "return +";
        if (path == "lost") throw std::runtime_error("the disk is gone");
        if (path != "a.b") return std::nullopt;
        return "return {name = ...}";
    });
    Expect({{"require('a.b').name", "a.b"}, {"require('a.b').name", "a.b"}});
    // The second require is answered from Lua's table of loaded modules, so the loader is not
    // asked again.
    EXPECT_EQ(asked, 1);
    // A syntax error, a throwing loader and a module nobody has must each name the path that was
    // asked for.
    for (const char* path : {"broken", "lost", "none"}) {
        EXPECT_NE(Eval("require('" + std::string(path) + "')").find(path), std::string::npos)
            << path;
    }
}

TEST_F(LuaTest, ChunksMayHaveTheirOwnGlobals) {
    const auto mine = lua.NewTable();
    mine->Set("x", 5);
    // Both the read of x and the write of y go to the given table, so the state's shared globals
    // never see y.
    lua.Run("y = x", "test", mine.get());
    EXPECT_EQ(mine->Get("y"), Value(ScriptNumber::Whole(5)));
    Expect({{"y", "nil"}});
}

TEST_F(LuaTest, TablesHonourTheirMetatables) {
    const auto results = lua.Run(R"(
        return setmetatable({a = 1}, {__index = function(_, key)
            if key == "bad" then error("do not touch") end
            return key .. "?"
        end}))",
                                 "test");
    const auto table = *results.at(0).If<std::shared_ptr<LuaTable>>();
    // __index is asked only about missing keys, so "a" gives the stored 1 and "b" gives "b?". An
    // error inside it must reach C++ as an exception, and so must a nil key, which Lua tables do
    // not accept.
    EXPECT_EQ(table->Get("a"), Value(ScriptNumber::Whole(1)));
    EXPECT_EQ(table->Get("b"), Value("b?"));
    EXPECT_THROW(table->Get("bad"), LuaError);
    EXPECT_THROW(table->Set(nullptr, 1), LuaError);
    // Entries lists what is stored: answers from __index are not added.
    EXPECT_EQ(table->Entries().size(), 1u);
}

TEST(Lua, MayEndBeforeWhatPointsIntoIt) {
    // Declared outside the block, so these outlive the state, and their destructors also run after
    // it is gone. Reading the dead table gives null, while calling the function, directly or
    // through the Action, throws.
    std::shared_ptr<LuaFunction> function;
    std::shared_ptr<LuaTable> table;
    Action action;
    {
        Lua lua;
        const auto results = lua.Run("return function() return 1 end, {}", "test");
        function = *results[0].If<std::shared_ptr<LuaFunction>>();
        table = *results[1].If<std::shared_ptr<LuaTable>>();
        action = Bind<Action>::FromFunction(function);
    }
    EXPECT_TRUE(table->Get("a").IsNull());
    EXPECT_THROW(function->Call({}), LuaError);
    EXPECT_THROW(action(), LuaError);
}

TEST(Lua, FollowsTheEnginesClock) {
    Time::Start(0.5f);
    Lua lua;
    const ValueList first = lua.Run("return os.time(), math.random(1000)", "test");
    // Four frames of 0.5 seconds make the 2 seconds expected below, however long the test really
    // takes.
    RunFrames(4);
    const ValueList later = lua.Run("return os.time(), os.date('%Y-%m-%d %H:%M:%S')", "test");
    EXPECT_EQ(later[0].Number<int>() - first[0].Number<int>(), 2);
    EXPECT_EQ(later[1], Value("2024-01-01 00:00:02"));
    // A new state draws the same first number, so scripts' random numbers repeat from run to run.
    EXPECT_EQ(Lua().Run("return math.random(1000)", "test")[0], first[1]);
    // The clock is shared by the whole process, so the half-second step must not stay for later
    // tests.
    Time::Start(1.0f / 64);
}

TEST(Lua, ItsClockStandsWhileTheSystemStopsTheClient) {
    Time::Start();
    Lua lua;
    const auto clock = [&] {
        // Moves to a new frame first, so the script reads the time of that frame.
        Time::NextFrame();
        return lua.Run("return os.clock()", "test")[0].Number<float>();
    };
    const float before = clock();
    std::this_thread::sleep_for(std::chrono::seconds(1));
    const float after = clock();
    EXPECT_GT(after, before);
    // The sleep lasts a full second, but the frame after it may advance the scripts' clock by less
    // than half of one.
    EXPECT_LT(after, before + 0.5f);
    Time::Start(1.0f / 64);
}

}  // namespace
}  // namespace engine
