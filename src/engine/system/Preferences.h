#pragma once

#include <string>
#include <string_view>

namespace engine {

/// The small values that a player's device keeps between runs. A worker writes all changes of about
/// a second together, whole or not at all. A key keeps the kind of its value; decimal texts and
/// whole numbers are read as each other, anything else counts as missing. Main thread only.
class Preferences {
public:
    /// Starts from "preferences.txt" in the data folder; a damaged file gives one log line and is
    /// set aside. Until this call the values live in memory only.
    static void Open(const std::string& dataFolder);

    static bool Has(std::string_view key);
    static int GetInt(std::string_view key, int missing = 0);
    static float GetFloat(std::string_view key, float missing = 0);
    static std::string GetString(std::string_view key, std::string_view missing = {});

    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetString(std::string_view key, std::string_view value);

    static void Delete(std::string_view key);
    static void DeleteAll();

    /// All changes so far are on the disk when this returns. For what must outlive a crash, and
    /// before the system may end the client without a word.
    static void Save();
    /// Has changes written when their time has come. The frame calls it.
    static void RunFrame();
};

}  // namespace engine
