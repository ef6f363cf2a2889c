/*
 * Decides by parts of a name whether its value must be hidden in logs.
 */
#include "core/config/SecretName.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "engine/base/Text.h"

namespace game {

bool IsSecretName(std::string_view name) {
    const std::string lowered = engine::Lowered(name);
    // Compared with the lowered name, so new entries must be in lower case. A match anywhere
    // counts: "PassCount" is hidden because of "pass".
    constexpr std::string_view kSigns[] = {"appid", "key",  "secret", "token",
                                           "pwd",   "pass", "sign",   "salt"};
    return std::ranges::any_of(
        kSigns, [&](std::string_view sign) { return lowered.find(sign) != std::string::npos; });
}

}  // namespace game
