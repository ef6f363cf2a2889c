#pragma once

#include <string>

namespace game {

/// The character in play and its server, as the texts that the editions report.
struct RoleTexts {
    /// Without a character, and with `withRole` false, the character's texts keep their defaults.
    static RoleTexts Current(bool withRole = true);
    std::string LogLine() const;

    bool hasRole = false;
    std::string name;
    std::string level = "1";
    std::string id = "0";
    std::string diamonds;
    std::string serverId;
    std::string serverName;
};

}  // namespace game
