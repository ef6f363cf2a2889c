/*
 * Drives the client from a Lua coroutine that moves on by one step per frame. `Start` builds the
 * Lua state, runs `kFunctions` with the `kClient` table as its argument and loads the script,
 * which `RunFrame` then resumes until its next yield. A request for a screenshot or for colours is
 * only noted in `play`; `TakeShot` serves it once the frame is drawn, and the script picks up the
 * outcome at its next step. Logged errors are checked before each step but the first, and again
 * when the script ends. Both `Fail` and `End` reset `play`, so code that runs after them has to
 * test it.
 */
#include "engine/play/PlayScript.h"

#include <SDL_keyboard.h>
#include <fmt/format.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/Engine.h"
#include "engine/base/ErrorWatch.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/input/PointerTarget.h"
#include "engine/lua/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Device.h"
#include "engine/system/Input.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

// What takes more than one frame is written in Lua, where a function can wait. A level given to
// `error` blames the line of the play script.
constexpr std::string_view kFunctions = R"(
local client = ...
local frame = coroutine.yield
local began, moved, ended = 0, 1, 3

find, lua, server, device = client.find, client.lua, client.server, client.device

expecterror = client.expectError

function include(name)
    local path = client.besideScript(name)
    return assert(load(client.read(path), "=" .. path))()
end

function log(text) client.print(tostring(text)) end

function wait(seconds)
    local due = client.clock() + (seconds or 0) - 0.0001
    repeat frame() until client.clock() >= due
end

function waitfor(condition, seconds)
    local due = client.clock() + (seconds or 10) - 0.0001
    while true do
        local result = condition()
        if result then return result end
        if client.clock() >= due then error("waited in vain", 2) end
        frame()
    end
end

local phases = {began = began, moved = moved, ended = ended, canceled = 4}

function finger(number, phase, x, y)
    if not (phases[phase] and x and y) then error("a finger has began, moved, ended or canceled at x, y", 2) end
    client.touch(number, phases[phase], x, y)
end

local function touch(phase, x, y)
    client.touch(0, phase, x, y)
    frame()
end

function tap(x, y)
    if type(x) == "string" then
        local found = find(x)
        if not (found and found.active and found.x) then error("cannot tap " .. x, 2) end
        x, y = found.x, found.y
    end
    touch(began, x, y)
    touch(ended, x, y)
end

function drag(x, y, toX, toY, seconds)
    touch(began, x, y)
    local start, part = client.clock(), 0
    while part < 1 do
        part = math.min((client.clock() - start + 0.001) / (seconds or 0.3), 1)
        touch(moved, x + (toX - x) * part, y + (toY - y) * part)
    end
    touch(ended, toX, toY)
end

function stick(x, y, seconds)
    local length = math.max(math.sqrt(x * x + y * y), 0.001)
    local fromX, fromY, reach = client.width() / 4, client.height() / 3, client.height() / 6
    x, y = fromX + x / length * reach, fromY + y / length * reach
    touch(began, fromX, fromY)
    client.touch(0, moved, x, y)
    wait(seconds)
    touch(ended, x, y)
end

function key(...)
    local names = {...}
    for i, name in ipairs(names) do
        names[i] = client.key(name) or error("there is no key " .. name, 2)
    end
    for _, name in ipairs(names) do client.press(name, true) end
    if #names == 1 and utf8.len(...) == 1 then client.type(...) end
    frame()
    for _, name in ipairs(names) do client.press(name, false) end
    frame()
end

function hold(name, meanwhile)
    name = client.key(name) or error("there is no key " .. name, 2)
    client.press(name, true)
    frame()
    meanwhile()
    client.press(name, false)
    frame()
end

function shot(name)
    client.shoot(name)
    frame()
    if client.missesShot() then error("no screenshot of " .. name, 2) end
end

function colors(boxes)
    for _, box in ipairs(boxes) do client.lookAt(table.unpack(box, 1, 4)) end
    frame()
    return client.colors()
end
)";

/// In pixels, from the lower left corner.
struct Box {
    int left;
    int low;
    // Exclusive, as is `high`: a box from 2 to 5 covers the columns 2, 3 and 4.
    int right;
    int high;
};

// All that belongs to one run. `Start` replaces it whole, so no announced error or pending request
// is carried over from an earlier run.
struct Play {
    Lua lua;
    lua_State* script = nullptr;  // the file as a coroutine; belongs to `lua`
    std::filesystem::path file;
    ErrorWatch errors;
    std::map<std::string, bool> expectedErrors;  // by a part of their text: whether one has come
    std::string shotsFolder;
    std::string shot;  // the file of the screenshot that is waited for
    std::vector<Box> lookedAt;
    ValueList colors;  // of what the script has looked at, once it is drawn
};

// Null while no script runs. The functions in `kClient` use it unchecked, because the script is
// resumed only by `RunFrame`, which has tested it.
std::unique_ptr<Play> play;

// Kept outside `Play`, so a host can be set before `Start` and outlasts `Stop`. It is never
// deleted, which keeps its functions from being destroyed among the other statics at exit.
PlayScript::Host& TheHost() {
    static auto& host = *new PlayScript::Host;
    return host;
}

/// Where a person would tap an object, if it can be seen on the screen.
std::optional<Vector2> PlaceOf(const SceneObject& object) {
    if (const auto* target = object.GetInChildren<PointerTarget>()) return target->Middle();
    return std::nullopt;
}

/// The text that any component of the object shows.
Value TextOf(const SceneObject& object) {
    // The first component whose class has a `text` property decides; without one the result is
    // null.
    for (const auto& component : object.Components()) {
        const Member* text = component->GetClass().FindMember("text", Member::Kind::Property);
        if (text != nullptr) return text->invoke(static_cast<Object*>(component.get()), {});
    }
    return {};
}

// Gives the script nil for an unknown path. `x` and `y` are left out when the object has no place
// on the screen, which is what `tap` tests before it touches.
Value Find(std::string_view path) {
    const SceneObject* object = SceneObject::Find(path);
    if (object == nullptr) return {};
    ValueMap found{{"active", object->ActiveInHierarchy()}, {"text", TextOf(*object)}};
    if (const auto place = PlaceOf(*object)) {
        found.emplace_back("x", place->x);
        found.emplace_back("y", place->y);
    }
    return std::make_shared<const ValueMap>(std::move(found));
}

/// Functions and tables belong to the scripts that made them, so tables come as copies and what
/// else has no meaning elsewhere as its text.
void PushCopy(lua_State* state, const Value& value, int depth = 0) {
    // Ends the recursion for a table that contains itself. The outermost value has depth 0, so one
    // at depth 20 still passes and one at 21 throws.
    if (depth > 20) throw BadValue("the table holds itself, or too many others");
    if (const auto* table = value.If<std::shared_ptr<LuaTable>>()) {
        // Each level keeps its table, a key and a value on the stack while it recurses, and Lua
        // guarantees a C function only 20 free slots.
        luaL_checkstack(state, 4, nullptr);
        lua_newtable(state);
        for (const auto& [key, each] : (*table)->Entries()) {
            // Lua raises an error for a nil key, even in a raw set.
            if (key.IsNull()) continue;
            PushCopy(state, key, depth + 1);
            PushCopy(state, each, depth + 1);
            lua_rawset(state, -3);
        }
        return;
    }
    const bool isPlain = value.IsNull() || value.Is<bool>() || value.Is<ScriptNumber>();
    PushValue(state, isPlain ? value : Value(value.Text()));
}

// Pushes its result itself, since `PushCopy` needs the state of the calling script. The 1 tells
// Lua how many results lie on the stack.
int RunInGame(lua_State* state) {
    return Guarded(state, [state] {
        const auto code = Bind<std::string>::Get(state, 1);
        if (!TheHost().lua) throw std::runtime_error("there is no game to run it in");
        PushCopy(state, TheHost().lua(code));
        return 1;
    });
}

// Without a server this gives no value, whereas `RunInGame` throws without a game.
std::optional<std::string> AskServer(const std::string& line) {
    if (!TheHost().server) return std::nullopt;
    return TheHost().server(line);
}

// A missing value goes to `Override` as an empty text. What `Override` turns down is thrown as an
// error.
void SetDevice(const std::string& name, const std::optional<std::string>& value) {
    if (Device::Override(name, value.value_or(""))) return;
    throw std::runtime_error(fmt::format("no device has {} {}", name, value.value_or("")));
}

// The numbers in `phases` of `kFunctions` (0, 1, 3 and 4) arrive here as a `TouchPhase`, so the
// two must be changed together.
void PostTouch(int finger, TouchPhase phase, float x, float y) {
    Input::PostTouch(finger, phase, {x, y});
}

// Going to the key code and back gives SDL's own spelling, so "a" becomes "A". For an unknown name
// there is no value, and `key` and `hold` raise their error.
std::optional<std::string> KeyName(const std::string& name) {
    const SDL_Keycode key = SDL_GetKeyFromName(name.c_str());
    if (key == SDLK_UNKNOWN) return std::nullopt;
    return SDL_GetKeyName(key);
}

// The flush makes each line appear at once even when stdout is a pipe, which is buffered in
// blocks.
void Print(const std::string& text) {
    std::fprintf(stdout, "%s\n", text.c_str());
    std::fflush(stdout);
}

// Only notes the path; `TakeShot` writes the image in the same frame. Without a folder nothing is
// noted, so `shot` in the script succeeds after one frame.
void AskForShot(const std::string& name) {
    if (play->shotsFolder.empty()) return;
    std::filesystem::create_directories(play->shotsFolder);
    play->shot = play->shotsFolder + "/" + name + ".png";
}

// The path is still set here only if `TakeShot` could not save it. Taking it away reports the
// failure once and keeps `NeedsFrame` from asking for further frames because of it.
bool MissesShot() { return !std::exchange(play->shot, {}).empty(); }

// Clamps the box to the window, so that `ColorOf` cannot index outside the pixels. In a window 800
// wide, -20 to 900 becomes 0 to 800, and a box wholly to the right becomes 800 to 800, which is
// empty.
void LookAt(float left, float low, float right, float high) {
    const auto column = [](float x) {
        return static_cast<int>(std::clamp(x, 0.0F, 1.0F * Window::Width()));
    };
    const auto row = [](float y) {
        return static_cast<int>(std::clamp(y, 0.0F, 1.0F * Window::Height()));
    };
    play->lookedAt.push_back({column(left), row(low), column(right), row(high)});
}

/// The middle one of all values, for red, green and blue by itself: what lies behind a text.
Value ColorOf(const Box& box, const std::vector<std::uint8_t>& pixels) {
    // An empty box must stop here, because there would be no middle value to read below. Its null
    // still takes a place in the list, so the results stay in step with the boxes.
    if (pixels.empty() || box.left >= box.right || box.low >= box.high) return {};
    ValueList color;
    for (int channel = 0; channel < 3; ++channel) {
        std::vector<std::uint8_t> values;
        // Pixels have four bytes and rows follow each other from the lowest up. With a width of
        // 100, channel 1 of the pixel at x 3, y 2 is byte (2 * 100 + 3) * 4 + 1 = 813.
        for (int y = box.low; y < box.high; ++y) {
            for (int x = box.left; x < box.right; ++x)
                values.push_back(pixels[(std::size_t(y) * Window::Width() + x) * 4 + channel]);
        }
        // For an even count this is the upper of the two middle values: of four, the one at index
        // 2. `nth_element` puts it in place without sorting the rest.
        const auto middle = values.begin() + std::ptrdiff_t(values.size() / 2);
        std::nth_element(values.begin(), middle, values.end());
        color.emplace_back(*middle / 255.0);
    }
    return Value::List(std::move(color));
}

// Hands the colours over in the order of the `LookAt` calls and empties the list, so the next call
// starts afresh.
Value Colors() { return Value::List(std::exchange(play->colors, {})); }

// Starts as "has not come". Announcing the same text again resets it, so the error must then come
// once more.
void ExpectError(const std::string& text) { play->expectedErrors[text] = false; }

// An absolute name replaces the script's folder, as `/` does for paths.
std::string BesideScript(const std::string& name) { return play->file.parent_path() / name; }

// Serves `include` as well as `Start`, which turns the exception into a failed run.
std::string ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error(path + " cannot be read");
    return {std::istreambuf_iterator<char>(file), {}};
}

// `kFunctions` holds this table in a local, so the play script reaches just those entries that are
// handed on or wrapped there. The names must match the ones used in that text.
constexpr luaL_Reg kClient[] = {{"clock", &CallFree<&Time::Real>},
                                {"width", &CallFree<&Window::Width>},
                                {"height", &CallFree<&Window::Height>},
                                {"find", &CallFree<&Find>},
                                {"lua", &RunInGame},
                                {"server", &CallFree<&AskServer>},
                                {"device", &CallFree<&SetDevice>},
                                {"touch", &CallFree<&PostTouch>},
                                {"key", &CallFree<&KeyName>},
                                {"press", &CallFree<&Input::PostKey>},
                                {"type", &CallFree<&Input::PostText>},
                                {"print", &CallFree<&Print>},
                                {"shoot", &CallFree<&AskForShot>},
                                {"missesShot", &CallFree<&MissesShot>},
                                {"lookAt", &CallFree<&LookAt>},
                                {"colors", &CallFree<&Colors>},
                                {"expectError", &CallFree<&ExpectError>},
                                {"besideScript", &CallFree<&BesideScript>},
                                {"read", &CallFree<&ReadFile>},
                                {nullptr, nullptr}};

/// Makes a function of a text, on the stack. Throws `LuaError`.
void Load(lua_State* state, std::string_view text, const std::string& name) {
    // The mode "t" accepts source text and refuses precompiled chunks. A name that starts with "="
    // is shown in messages without decoration.
    if (luaL_loadbufferx(state, text.data(), text.size(), name.c_str(), "t") != LUA_OK) {
        throw LuaError(lua_tostring(state, -1));
    }
}

// Logging has to come before `Stop`: `reason` may point to a string inside the Lua state that
// `Stop` drops.
void Fail(std::string_view reason) {
    Log::Error(fmt::format("the play script failed: {}", reason));
    PlayScript::Stop();
    Engine::Quit(1);
}

/// Returns the first error since the last call that the script has not announced.
std::optional<std::string> UnexpectedError() {
    for (const std::string& error : play->errors.Take()) {
        bool isExpected = false;
        // Goes through all announcements without a break, since one error may fulfil several. An
        // announcement also stays valid for later errors with the same text.
        for (auto& [text, hasCome] : play->expectedErrors) {
            if (error.find(text) != std::string::npos) isExpected = hasCome = true;
        }
        if (!isExpected) return error;
    }
    return std::nullopt;
}

/// Fails the run on such an error, and names the line that the script has reached.
bool CheckLog() {
    const std::optional<std::string> error = UnexpectedError();
    if (!error) return true;
    const std::string reason = "the client has logged an error: " + *error;
    // Writes the traceback of the script's coroutine to the main state's stack, leaving the
    // coroutine's own stack untouched.
    luaL_traceback(play->lua.State(), play->script, reason.c_str(), 0);
    Fail(lua_tostring(play->lua.State(), -1));
    return false;
}

// A script that has run through still fails if an announced error never came. `Fail` destroys the
// map that is being walked, so the loop must be left at once.
void End() {
    for (const auto& [text, hasCome] : play->expectedErrors) {
        if (!hasCome) return Fail("the announced error has not come: " + text);
    }
    PlayScript::Stop();
    if (Engine::Options().frames == 0) Engine::Quit();
}

}  // namespace

void PlayScript::Start(const std::string& file, const std::string& shotsFolder) {
    play = std::make_unique<Play>();
    play->file = file;
    play->shotsFolder = shotsFolder;
    lua_State* state = play->lua.State();
    try {
        Load(state, kFunctions, "=playing");
        // The table becomes the one argument of the `kFunctions` chunk, its `...`. The globals set
        // there are visible to the coroutine made below, as it shares them.
        luaL_newlib(state, kClient);
        lua_call(state, 1, 0);
        // The new thread stays on the main state's stack, which keeps the garbage collector from
        // taking it.
        play->script = lua_newthread(state);
        // This only compiles the script; the first `lua_resume` in `RunFrame` starts it.
        Load(play->script, ReadFile(file), "=" + file);
    } catch (const std::exception& e) {
        Fail(e.what());
    }
}

void PlayScript::SetHost(Host host) { TheHost() = std::move(host); }

void PlayScript::RunFrame() {
    if (!play) return;
    lua_State* script = play->script;
    // The script's first step may announce what was logged before the first frame.
    if (lua_status(script) == LUA_YIELD && !CheckLog()) return;
    int results = 0;
    // The first call starts the script and later ones continue it after its yield.
    const int status = lua_resume(script, nullptr, 0, &results);
    if (status == LUA_YIELD) {
        // Yielded values would otherwise pile up on the coroutine's stack.
        lua_pop(script, results);
    } else if (status == LUA_OK) {
        // The last step may have logged errors too. If `CheckLog` fails, `play` is gone and `End`
        // must not run.
        if (CheckLog()) End();
    } else {
        // A failed coroutine keeps its stack, so the traceback still shows where the error arose.
        // `luaL_tolstring` also copes with an error value that is not a string.
        luaL_traceback(play->lua.State(), script, luaL_tolstring(script, -1, nullptr), 0);
        Fail(lua_tostring(play->lua.State(), -1));
    }
}

bool PlayScript::NeedsFrame() {
    if (drawsEveryFrame || !Window::IsOffscreen() || !Time::IsFixed()) return true;
    // A script needs a frame just while a request is pending. Without a script it depends on
    // whether the engine is running.
    return play ? !play->shot.empty() || !play->lookedAt.empty() : !Engine::IsRunning();
}

void PlayScript::TakeShot() {
    if (!play) return;
    // The path is cleared only on success; what remains tells `MissesShot` of the failure.
    if (!play->shot.empty() && Window::SaveScreenshot(play->shot)) play->shot.clear();
    if (play->lookedAt.empty()) return;
    // Read back once for all boxes, and not at all when there are none.
    const std::vector<std::uint8_t> drawn = Window::Drawn();
    for (const Box& box : std::exchange(play->lookedAt, {}))
        play->colors.push_back(ColorOf(box, drawn));
}

// If the script ends or fails in this last step, `play` has been reset. If it is still set, the
// script was waiting for another frame.
void PlayScript::Finish() {
    RunFrame();
    if (play) Fail("the client has quit before its end");
}

void PlayScript::Stop() { play.reset(); }

}  // namespace engine
