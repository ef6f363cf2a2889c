#include "platform/standin/LocalCrashAgent.h"

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <charconv>
#include <csignal>
#include <cstdlib>
#include <ctime>
#include <exception>
#include <filesystem>
#include <list>
#include <map>
#include <string_view>
#include <system_error>
#include <utility>

namespace game {

namespace {

struct FatalSignal {
    int number;
    const char* name;
    struct sigaction before;
};

std::array<FatalSignal, 5> fatalSignals = {{{SIGSEGV, "SIGSEGV", {}},
                                            {SIGBUS, "SIGBUS", {}},
                                            {SIGFPE, "SIGFPE", {}},
                                            {SIGILL, "SIGILL", {}},
                                            {SIGABRT, "SIGABRT", {}}}};
std::terminate_handler terminateBefore = nullptr;

// A signal handler must not allocate or lock, so all that it needs is prepared.
std::atomic<int> folderDescriptor = -1;
std::atomic<const char*> valuesText = "";
std::atomic_flag isReported;
std::array<char, 64 * 1024> signalStack;  // the main thread's own stack may be what overflowed

void Write(int file, std::string_view text) {
    [[maybe_unused]] const auto written = write(file, text.data(), text.size());
}

/// Only the first call of a process writes a report.
void WriteReport(std::string_view kind, std::string_view cause) {
    if (isReported.test_and_set()) return;
    std::array<char, 40> name = {"crash-"};
    char* end = std::to_chars(&name[6], &name[30], std::time(nullptr)).ptr;
    std::string_view(".txt").copy(end, 4);
    const int file = openat(folderDescriptor, name.data(), O_WRONLY | O_CREAT | O_APPEND, 0600);
    if (file < 0) return;

    for (const std::string_view text : {kind, cause}) Write(file, text);
    for (const char* text : {"\n", valuesText.load(), "\n"}) Write(file, text);
    std::array<void*, 64> callers;
    backtrace_symbols_fd(callers.data(), backtrace(callers.data(), callers.size()), file);
    close(file);
}

void OnSignal(int number, siginfo_t* info, void*) {
    for (const FatalSignal& signal : fatalSignals) {
        if (signal.number != number) continue;
        WriteReport("signal: ", signal.name);
        sigaction(number, &signal.before, nullptr);
    }
    // A faulting instruction runs again by itself; a signal that was sent has to be sent again.
    if (info->si_code <= 0) raise(number);
}

void OnTerminate() {
    try {
        if (std::current_exception()) throw;
    } catch (const std::exception& e) {
        WriteReport("uncaught exception: ", e.what());
    } catch (...) {  // reported as the abort that follows
    }
    terminateBefore();
    std::abort();
}

}  // namespace

void LocalCrashAgent::Watch(const std::string& folder) {
    std::error_code ignored;  // without the folder there are no reports, which is no reason to stop
    std::filesystem::create_directories(folder, ignored);
    const int before = folderDescriptor.exchange(open(folder.c_str(), O_DIRECTORY | O_CLOEXEC));
    if (before >= 0) close(before);
    if (terminateBefore != nullptr) return;

    void* caller = nullptr;
    backtrace(&caller, 1);  // the first call loads a library, which a handler must not do
    const stack_t stack{.ss_sp = signalStack.data(), .ss_size = signalStack.size()};
    sigaltstack(&stack, nullptr);
    struct sigaction action {};
    action.sa_sigaction = &OnSignal;
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    for (FatalSignal& signal : fatalSignals) sigaction(signal.number, &action, &signal.before);
    terminateBefore = std::set_terminate(&OnTerminate);
}

void LocalCrashAgent::SetValue(const std::string& name, const std::string& value) {
    static auto& values = *new std::map<std::string, std::string>;
    static auto& texts = *new std::list<std::string>;  // a crashing thread may read an older one
    if (std::exchange(values[name], value) == value) return;
    std::string& text = texts.emplace_back();
    for (const auto& [key, content] : values) text += key + ": " + content + "\n";
    valuesText = text.c_str();
}

}  // namespace game
