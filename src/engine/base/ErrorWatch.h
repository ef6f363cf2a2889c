#pragma once

#include <string>
#include <vector>

namespace engine {

/// Keeps a copy of the log's error entries, from all threads, as long as it lives. They are still
/// printed. There is one at a time; Log.cpp implements it.
class ErrorWatch {
public:
    ErrorWatch();
    ~ErrorWatch();
    ErrorWatch(const ErrorWatch&) = delete;
    ErrorWatch& operator=(const ErrorWatch&) = delete;

    /// Returns the entries since the last call.
    std::vector<std::string> Take();

private:
    std::vector<std::string> lines_;  // guarded by the log's lock
};

}  // namespace engine
