#include "engine/base/Log.h"

#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/format.h>

#include <array>
#include <atomic>
#include <cstdint>
#include <cstdio>
#include <unordered_map>
#include <unordered_set>
#include <utility>

#include "engine/base/ErrorWatch.h"
#include "engine/base/Object.h"
#include "engine/base/Time.h"

namespace engine {

namespace {

std::mutex logLock;
LogCapture* capture = nullptr;
std::vector<std::string>* watchedErrors = nullptr;
std::atomic<void (*)(std::string_view)> infoSink = nullptr;
std::atomic<void (*)(std::string_view)> errorSink = nullptr;
thread_local const LogPlace* innermostPlace = nullptr;
thread_local bool printsEach = false;

/// How often an error has come in a row, and when it came last, in real seconds.
struct Repeat {
    int count = 0;
    float last = 0;
};

/// Guarded by `logLock`.
std::unordered_map<std::string, Repeat>& Repeats() {
    static auto& repeats = *new std::unordered_map<std::string, Repeat>;
    return repeats;
}

int CountError(const std::string& line) {
    constexpr float kPause = 0.5f;  // after so long it comes anew
    const float now = Time::Real();
    std::erase_if(Repeats(), [=](const auto& each) { return now - each.second.last > kPause; });
    Repeat& repeat = Repeats()[line];
    repeat.last = now;
    return ++repeat.count;
}

void Print(const std::string& line) {
    const int count = printsEach ? 1 : CountError(line);
    int power = 1;
    while (power < count) power *= 10;
    if (power != count) return;
    const std::string times = count > 1 ? fmt::format(" ({} times)", count) : "";
    std::fprintf(stderr, "error%s: %s\n", times.c_str(), line.c_str());
}

}  // namespace

void Log::Error(std::string_view text, const Object* context) {
    const std::string line = Write(text, context);
    if (const auto sink = errorSink.load()) sink(line);
}

void Log::PrintError(std::string_view text, const Object* context) { Write(text, context); }

std::string Log::Write(std::string_view text, const Object* context) {
    LogCapture::Entry entry{.line = std::string(text)};
    if (context != nullptr) entry.line += " (" + context->Text() + ")";
    for (const LogPlace* place = innermostPlace; place != nullptr; place = place->outer_) {
        if (entry.place.asset.empty() && !place->place_.asset.empty()) {
            entry.place = place->place_;
            entry.text = entry.line;
        }
        entry.line = place->text_ + ": " + entry.line;
    }
    if (entry.place.asset.empty()) entry.text = entry.line;
    const std::lock_guard lock(logLock);
    if (watchedErrors != nullptr) watchedErrors->push_back(entry.line);
    std::string line = entry.line;
    if (capture != nullptr) {
        capture->entries_.push_back(std::move(entry));
    } else {
        Print(line);
    }
    return line;
}

void Log::ForgetErrors() {
    const std::lock_guard lock(logLock);
    Repeats().clear();
}

void Log::ErrorOnce(const std::string& text) {
    static auto& said = *new std::unordered_set<std::string>;
    {
        const std::lock_guard lock(logLock);
        if (!said.insert(text).second) return;
    }
    Error(text);
}

void Log::SetInfoSink(void (*sink)(std::string_view)) { infoSink = sink; }
void Log::SetErrorSink(void (*sink)(std::string_view)) { errorSink = sink; }

void Log::Info(std::string_view text) {
    if (const auto sink = infoSink.load()) return sink(text);
    const std::lock_guard lock(logLock);
    std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
}

LogPlace::LogPlace(std::string text, DataPlace place)
    : outer_(std::exchange(innermostPlace, this)),
      text_(std::move(text)),
      place_(std::move(place)) {}

LogPlace::~LogPlace() { innermostPlace = outer_; }

PrintsEachError::PrintsEachError() : outer_(std::exchange(printsEach, true)) {}
PrintsEachError::~PrintsEachError() { printsEach = outer_; }

std::string CallStack() {
    std::array<void*, 32> callers;
    const int depth = backtrace(callers.data(), static_cast<int>(callers.size()));
    std::string text;
    for (int i = 1; i < depth; ++i) {  // without this function
        const void* caller = callers[static_cast<std::size_t>(i)];
        Dl_info module;
        if (dladdr(caller, &module) == 0) continue;
        const std::string_view path = module.dli_fname;
        text += fmt::format("{}+{:#x}\n", path.substr(path.rfind('/') + 1),
                            reinterpret_cast<std::uintptr_t>(caller) -
                                reinterpret_cast<std::uintptr_t>(module.dli_fbase));
    }
    return text;
}

ErrorWatch::ErrorWatch() {
    const std::lock_guard lock(logLock);
    watchedErrors = &lines_;
}

ErrorWatch::~ErrorWatch() {
    const std::lock_guard lock(logLock);
    if (watchedErrors == &lines_) watchedErrors = nullptr;
}

std::vector<std::string> ErrorWatch::Take() {
    const std::lock_guard lock(logLock);
    return std::exchange(lines_, {});
}

LogCapture::LogCapture() {
    const std::lock_guard lock(logLock);
    outer_ = std::exchange(capture, this);
}

LogCapture::~LogCapture() {
    const std::lock_guard lock(logLock);
    capture = outer_;
}

std::vector<std::string> LogCapture::Take() {
    std::vector<std::string> lines;
    for (Entry& entry : TakeEntries()) lines.push_back(std::move(entry.line));
    return lines;
}

std::vector<LogCapture::Entry> LogCapture::TakeEntries() {
    const std::lock_guard lock(logLock);
    return std::exchange(entries_, {});
}

}  // namespace engine
