#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "data/settings/SettingFlagType.h"

namespace game {

/// The player's settings by number (`SettingFlagType`). They are stored in the preferences, for the
/// device or, with `related_player`, for the character that is logged in. Before the login a read
/// for the character falls back to the device's value, and a write stores nothing.
///
/// Two tables in memory mirror the integers that were written in this run, for reads during play.
/// They are not loaded from the preferences: scripts copy what they need after the login.
class SystemSetting {
public:
    enum class QualitySetting : std::int32_t { LOW = 0, MIDDLE = 1, HIGH = 2 };

    /// A float is stored as an integer, multiplied by this.
    static constexpr float intpercent = 10000;

    /// The level of `engine::Quality`, which is also number 1 of the device's table in memory.
    static QualitySetting quality();
    static void SetQuality(QualitySetting quality);

    // ---- the preferences ----

    static void SetInt(int key, int value, bool related_player);
    static void SetFloat(int key, float value, bool related_player);
    static void SetString(int key, const std::string& value, bool related_player);
    static int GetInt(int key, bool related_player, int defaultvalue = 0);
    static float GetFloat(int key, bool related_player, float defaultvalue = 0);
    static std::string GetString(int key, bool related_player,
                                 const std::string& defaultvalue = {});
    static bool Haskey(int key, bool related_player);
    static void DeleteKey(int key, bool related_player);
    /// Also deletes the preferences that are not settings.
    static void DeleteAll();
    /// All that was written is on the disk when this returns.
    static void Save();

    // ---- the tables in memory; numbers outside 0 to 199 are ignored ----

    static void SetConfigInt(int type, int value, bool related_player);
    static void SetPlayerConfigInt(int type, int value);
    static int GetConfigInt(int type, bool related_player, int default_value = 0);
    static int GetPlayerConfigInt(int type, int default_value);

    // ---- setters that also apply the setting ----

    /// 1, 3 and 5 select a quality; another value is stored and leaves the quality as it is.
    static void SetSystemPerformance(int value);
    static void SetJoystack(bool isFollow);
    static void ConfigBlockOtherPlayers(bool block);
    static void ConfigBlockSmallMonsters(bool block);
    static void ConfigBlockOtherPets(int block);
    static void ConfigBlockOtherWings(int block);
    static void ConfigBlockOtherHeadTitle(int block);
    static void ConfigBlockOtherGuildName(int block);
    static void ConfigBlockBossSkillEff(int block);
    static void ConfigBlockLowHpWarning(int block);
    static void ConfigMaxFps(int maxFps);
    static void ConfigMaxPlayerInScreen(int num);

private:
    using Table = std::array<std::optional<int>, 200>;

    /// Returns null for a number outside the table.
    static std::optional<int>* Entry(int type, bool related_player);

    static inline Table configInt_;
    static inline Table playerConfigInt_;
};

}  // namespace game
