#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace game::server {

/// The keys that a connection may get; both sides have them, and the server names one by its
/// number. They are kept enciphered, as Base64 texts joined by ";".
class SessionKeys {
public:
    /// `key` has 16 characters. Throws std::runtime_error when a text is not a key.
    SessionKeys(std::string_view texts, std::string_view key);

    std::size_t Count() const { return keys_.size(); }
    /// By its number, which counts from 1.
    const std::string& Get(std::size_t number) const { return keys_.at(number - 1); }

private:
    std::vector<std::string> keys_;
};

}  // namespace game::server
