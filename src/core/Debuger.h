#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "engine/base/Delegate.h"

namespace game {

/// The client's logger. Only errors do anything: they go to the engine's log, through a repeat
/// filter into this run's log file, and to the upload callback when one is set. Any thread may call
/// it.
class Debuger {
public:
    // Silent in every build.
    static void Log(std::string_view) {}
    static void LogWarning(std::string_view) {}

    static void LogError(std::string_view message);
    static void LogError(std::string_view message, const engine::Object& context);
    static void LogError(const std::exception& failure);
    /// Fills {0}, {1}, ... with the arguments.
    template <class... A>
    static void LogErrorFormat(std::string_view format, const A&... arguments);

    /// The trace of the start-up, network and platform code: into the log file without the repeat
    /// filter, and into a cache that is uploaded when `isUpdown` asks for it.
    static void PrintLog(std::string_view message, bool isPrint, bool isUpdown);

    /// Appends one numbered line to this run's log file.
    static void SaveLog(std::string_view message);
    static void ErrorLogUpdown(std::string_view content);
    static std::string GetValidLog(std::string_view content);
    static std::string LogSavePath();
};

}  // namespace game
