#pragma once

#include <string>
#include <string_view>

namespace game {

/// The public key of those who make the game's updates. It stands in the build settings of a
/// package that takes no others, as "update_key". Any thread.
class UpdateKey {
public:
    static bool IsSet();
    /// Whether the text was signed with the private half of the key.
    static bool HasSigned(std::string_view text, const std::string& signature);

    /// Whether the addresses of updates, and the passwords of players, may travel by https alone. A
    /// package with a key can permit plain http with the setting "allow_http=1".
    static bool NeedsHttps();
};

}  // namespace game
