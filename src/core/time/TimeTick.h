#pragma once

#include <string_view>

namespace game {

/// For developers who time a path through the code: put calls along it and read the log.
class TimeTick {
public:
    /// Logs the milliseconds since the last call.
    static void Print(std::string_view strTag);
};

}  // namespace game
