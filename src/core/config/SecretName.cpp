#include "core/config/SecretName.h"

#include <algorithm>
#include <cctype>
#include <string_view>

namespace game {

bool IsSecretName(std::string name) {
    for (char& letter : name) letter = static_cast<char>(std::tolower(letter));
    constexpr std::string_view kSigns[] = {"appid", "key",  "secret", "token",
                                           "pwd",   "pass", "sign",   "salt"};
    return std::ranges::any_of(
        kSigns, [&](std::string_view sign) { return name.find(sign) != std::string::npos; });
}

}  // namespace game
