#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// The console's lines that begin with "!": commands for the client itself and for its scripts.
class ClientGMFunc {
public:
    using Words = std::vector<std::string_view>;

    /// Fills the table of commands when it is empty.
    static void Init();
    /// Runs the command that the first word names after its "!", if there is one, and hands the
    /// words on to the scripts. A command whose arguments are missing or unreadable does nothing.
    static void CallFunc(Words words);
    /// Hands the words to the scripts as they are.
    static void CallScripts(const Words& words);

    /// What "!open" opens: its last argument.
    static inline std::string uiWindowName;

private:
    static inline std::map<std::string_view, void (*)(const Words&)> commands_;
};

}  // namespace game
