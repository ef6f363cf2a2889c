#pragma once

#include <string>

namespace game {

/// Stands in for the agent of the crash-report service. A fatal signal or an uncaught exception on
/// any thread leaves a file "crash-<seconds since 1970>.txt" with the cause, the values and the
/// call stack. Nothing is sent anywhere, and the process then ends as it would have without the
/// agent.
class LocalCrashAgent {
public:
    /// Installs the handlers. Their reports go into the folder, which is created.
    static void Watch(const std::string& folder);
    /// Every later report carries the value.
    static void SetValue(const std::string& name, const std::string& value);
};

}  // namespace game
