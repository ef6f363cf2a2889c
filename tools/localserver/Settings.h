#pragma once

#include <map>
#include <string>
#include <string_view>

namespace game::server {

/// The settings of the build that the client uses too: one "key=value" per line; lines that begin
/// with # are notes. Keys and salts among them never reach a log.
class Settings {
public:
    /// Throws std::runtime_error when the file cannot be read.
    explicit Settings(const std::string& file);

    /// Throws std::runtime_error when it is missing.
    const std::string& Get(std::string_view key) const;

private:
    std::string file_;
    std::map<std::string, std::string, std::less<>> values_;
};

}  // namespace game::server
