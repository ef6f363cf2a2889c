// Calls every described member from Lua with bad arguments, in the running client. A script error
// is a fine answer; a crash, a sanitizer report or a call that does not return is not. Before that
// it asks for the answers that answers.lua expects.
//
// The client runs in a child process, which is started again behind each member that fails, so one
// run names them all. ONLY=PREFIX in the environment limits it, as in ONLY=Tween.GoTo.
#include <fmt/format.h>
#include <sys/mman.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>
#include <vector>

#include "app/Client.h"
#include "app/Options.h"
#include "engine/Engine.h"
#include "engine/lua/LuaStack.h"
#include "engine/system/Window.h"
#include "script/lua/LuaComponent.h"
#include "ui/framework/windows/UIMgr.h"

namespace game {
namespace {

using engine::Class;
using engine::Member;
using engine::Value;

constexpr int kSecondsPerCall = 10;  // of processor time; a loaded machine does not count
constexpr int kStartFrames = 3000;

/// Shared between the two processes.
struct Progress {
    std::size_t next = 0;  // index of the first member that was not begun
    int calls = 0;
    int failures = 0;
    bool isDone = false;
    char call[300] = {};  // the running one
};
Progress* progress = nullptr;
std::FILE* verdicts = nullptr;  // the original output; the client's own goes to a file

void Announce(const std::string& call) {
    *fmt::format_to_n(progress->call, sizeof(progress->call) - 1, "{}", call).out = '\0';
    ++progress->calls;
    const itimerval limit{.it_interval = {}, .it_value = {kSecondsPerCall, 0}};
    setitimer(ITIMER_PROF, &limit, nullptr);
}

void Fail(const std::string& text) {
    ++progress->failures;
    fmt::print(verdicts, "FAILED {}\n", text);
    std::fflush(verdicts);
}

Value Table(engine::ValueMap fields) {
    return std::make_shared<const engine::ValueMap>(std::move(fields));
}

Value Record(const Member& member) {
    constexpr const char* kKinds[] = {"method", "static", "property", "static property", "new"};
    const engine::CallSignature& signature =
        *(member.assign ? member.assign : member.invoke).signature;
    engine::ValueList parameters;
    for (int i = 1; i <= signature.parameters; ++i)
        parameters.emplace_back(signature.types[i].name());
    return Table({{"class", member.owner->Name()},
                  {"name", member.name},
                  {"kind", kKinds[static_cast<int>(member.kind)]},
                  {"result", member.invoke.signature->types[0].name()},
                  {"parameters", Value::List(std::move(parameters))}});
}

Value Record(const Class& type) {
    engine::ValueList members;
    for (const Member& member : type.Members()) members.push_back(Record(member));
    engine::ValueList numbers;
    for (const auto& [name, number] : type.Enumerators()) numbers.emplace_back(number);
    return Table({{"name", type.Name()},
                  {"base", type.Base() != nullptr ? Value(type.Base()->Name()) : Value()},
                  {"isComponent", type.create != nullptr},
                  {"enumerators", Value::List(std::move(numbers))},
                  {"members", Value::List(std::move(members))}});
}

std::string ReadFile(const std::string& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator(file), {}};
}

Value RunScript(const std::string& name, const engine::ValueList& arguments) {
    const std::string text = "return function(...) " + ReadFile(SCRIPTS "/" + name) + " end";
    return engine::LuaFunction::In(LuaComponent::luaEnv().Run(text, name)[0])->Call(arguments)[0];
}

[[noreturn]] void RunClient(const Options& options) {
    engine::Engine::Start(options.engine);
    const Client client(options);
    for (int i = 0; UIMgr::Instance().GetUI(UINameEnum::LoginUI) == nullptr; ++i) {
        if (i == kStartFrames) throw std::runtime_error("the login window does not come up");
        engine::Engine::RunFrame();
    }

    engine::ValueList classes;
    std::vector<const Member*> members;
    for (const Class* type : Class::All()) {
        classes.push_back(Record(*type));
        for (const Member& member : type->Members()) members.push_back(&member);
    }
    const auto exercise = engine::LuaFunction::In(
        RunScript("calls.lua", {Value::List(std::move(classes)), RunScript("objects.lua", {})}));
    using Say = engine::Delegate<void(const std::string&)>;
    if (progress->next == 0) {
        const Value wrong = RunScript("answers.lua", {});
        for (const auto& text : engine::Bind<std::vector<std::string>>::From(wrong)) Fail(text);
    }
    const char* only = std::getenv("ONLY");
    while (progress->next < members.size()) {
        const Member& member = *members[progress->next++];
        const std::string name = member.owner->Name() + "." + member.name;
        if (only != nullptr && !name.starts_with(only)) continue;
        engine::Invoke<void>(*exercise, Record(member), Say::To<&Announce>(), Say::To<&Fail>(),
                             engine::Action::To<&engine::Engine::RunFrame>());
        if (member.owner->Name() == "Window") {
            engine::Window::SetSize(options.engine.width, options.engine.height);
        }
    }
    progress->isDone = true;
    std::_Exit(0);  // the calls have left the client in no state for a clean end
}

/// The sanitizer's report, or else the last lines of the client's output.
std::string Evidence(const std::string& output) {
    constexpr std::size_t kMax = 1500;
    for (const char* mark : {"ERROR: AddressSanitizer", "runtime error: "}) {
        const std::size_t at = output.rfind(mark);
        if (at != std::string::npos) return output.substr(output.rfind('\n', at) + 1, kMax);
    }
    return output.substr(output.size() - std::min(output.size(), kMax / 5));
}

int Supervise(const Options& options) {
    progress = new (mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE,
                         MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Progress;
    verdicts = fdopen(dup(STDOUT_FILENO), "w");
    while (!progress->isDone) {
        const std::size_t first = progress->next;
        std::filesystem::remove_all(options.engine.dataFolder);
        std::filesystem::create_directories(options.engine.dataFolder);
        const std::string output = options.engine.dataFolder + ".txt";
        if (fork() == 0) {
            std::filesystem::current_path(options.engine.dataFolder);  // for relative file names
            if (!std::freopen(output.c_str(), "w", stderr)) std::_Exit(1);
            dup2(STDERR_FILENO, STDOUT_FILENO);
            RunClient(options);
        }
        int status = 0;
        wait(&status);
        if (progress->isDone) break;
        const int signal = WIFSIGNALED(status) ? WTERMSIG(status) : 0;
        const char* how = signal == SIGPROF ? "does not return"
                          : signal != 0     ? strsignal(signal)
                                            : "ends the client";
        Fail(fmt::format("{}: {}\n{}", progress->call, how, Evidence(ReadFile(output))));
        if (progress->next == first) break;  // the start itself fails
    }
    fmt::print("{} calls, {} failures\n", progress->calls, progress->failures);
    return progress->failures == 0 && progress->calls > 0 ? 0 : 1;
}

}  // namespace
}  // namespace game

int main(int argc, char** argv) {
    setenv("GALLIUM_NOOP", "1", 1);  // draw calls are issued, but nothing is rasterised
    return game::Supervise(game::ReadOptions({argv + 1, argv + argc}));
}
