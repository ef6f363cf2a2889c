#pragma once

#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Object;

/// The engine's own log, on the error stream: one line per entry, any thread.
class Log {
public:
    static void Error(std::string_view text, const Object* context = nullptr);
    static void Info(std::string_view text);
};

/// Who called, innermost first, a line each: the module and the offset in it, which its symbol file
/// turns into a name.
std::string CallStack();

/// Collects the error entries instead of printing them, as long as it lives. For tests.
class LogCapture {
public:
    LogCapture();
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    /// The entries so far; the next call starts anew.
    std::vector<std::string> Take();

private:
    friend class Log;

    LogCapture* outer_;
    std::vector<std::string> lines_;  // guarded by the log's lock
};

}  // namespace engine
