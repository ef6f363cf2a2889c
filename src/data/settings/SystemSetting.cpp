/*
 * Stores settings by number in the preferences, mirrors integers in two tables in memory and, for
 * some settings, applies the new value to the running game. Integer and float writes go through
 * SetInt, which updates the memory side first and then the preferences under a key from WriteKey.
 * The two sides are read separately: GetInt does not look at the tables, and GetConfigInt does not
 * look at the preferences. The device's quality level is special, because engine::Quality holds it
 * in place of a table entry.
 */
#include "data/settings/SystemSetting.h"

#include <fmt/format.h>

#include <cstddef>

#include "actor/GhostBase.h"
#include "actor/registry/GhostMgr.h"
#include "actor/registry/GhostModelHide.h"
#include "control/input/joystackPanelControl.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/Engine.h"
#include "engine/base/Math.h"
#include "engine/draw/Quality.h"
#include "engine/post/PostProcessing.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Preferences.h"
#include "net/socket/Session.h"
#include "script/lua/ScriptCalls.h"
#include "script/mediators/LuaSystemSettingMediator.h"
#include "session/Global.h"

namespace game {

using engine::Preferences;

namespace {

// Number 101 gives "SystemSetting_101". The character's key ends in the same text, so the two
// scopes cannot share a key.
std::string GlobalKey(int number) { return fmt::format("SystemSetting_{}", number); }

/// Returns nothing for the character's scope while no character is logged in.
std::optional<std::string> WriteKey(int number, bool ofCharacter) {
    if (!ofCharacter) return GlobalKey(number);
    const std::string name = PlayerInfoMgr::Instance().getName().value_or("");
    // The session must be open before mLoginCharInfo is read below. With the name Hero, pid 7 and
    // number 108 the key becomes "Hero_7_SystemSetting_108".
    if (!Session::isOpen || name.empty()) return std::nullopt;
    return fmt::format("{}_{}_{}", name, Session::mLoginCharInfo->pid, GlobalKey(number));
}

// The fallback depends on the login alone. Once a character is logged in, a setting it has never
// stored yields the caller's default, not the device's value.
std::string ReadKey(int number, bool ofCharacter) {
    return WriteKey(number, ofCharacter).value_or(GlobalKey(number));
}

// In the character's scope the same number is an ordinary table entry, so the scope has to be
// checked as well.
bool IsQuality(int number, bool ofCharacter) {
    return number == SettingFlagType::QualityLevel && !ofCharacter;
}

// Turns 0.75 into 7500. GetFloat divides by the same factor, so changing it would alter the
// meaning of floats already stored.
int Scaled(float value) { return engine::ToInt(value * SystemSetting::intpercent); }

}  // namespace

SystemSetting::QualitySetting SystemSetting::quality() {
    return static_cast<QualitySetting>(engine::Quality::Level());
}

void SystemSetting::SetQuality(QualitySetting quality) {
    engine::Quality::SetLevel(static_cast<int>(quality));
}

// ---- the preferences ----

void SystemSetting::SetInt(int key, int value, bool related_player) {
    // This runs even when WriteKey returns nothing, so before the login a character's setting
    // changes in memory but is not stored.
    SetConfigInt(key, value, related_player);
    if (const auto name = WriteKey(key, related_player)) Preferences::SetInt(*name, value);
}

void SystemSetting::SetFloat(int key, float value, bool related_player) {
    SetInt(key, Scaled(value), related_player);
}

void SystemSetting::SetString(int key, const std::string& value, bool related_player) {
    // The tables hold integers only, so a string has no copy in memory and GetConfigInt cannot see
    // it.
    if (const auto name = WriteKey(key, related_player)) Preferences::SetString(*name, value);
}

int SystemSetting::GetInt(int key, bool related_player, int defaultvalue) {
    return Preferences::GetInt(ReadKey(key, related_player), defaultvalue);
}

float SystemSetting::GetFloat(int key, bool related_player, float defaultvalue) {
    // The default is scaled too, because GetInt works in stored units: a default of 0.5 goes in as
    // 5000 and comes out as 0.5. The divisor is a float, so the fraction survives.
    return static_cast<float>(GetInt(key, related_player, Scaled(defaultvalue))) / intpercent;
}

std::string SystemSetting::GetString(int key, bool related_player,
                                     const std::string& defaultvalue) {
    return Preferences::GetString(ReadKey(key, related_player), defaultvalue);
}

bool SystemSetting::Haskey(int key, bool related_player) {
    return Preferences::Has(ReadKey(key, related_player));
}

void SystemSetting::DeleteKey(int key, bool related_player) {
    Preferences::Delete(ReadKey(key, related_player));
}

// Leaves both tables as they are, so GetConfigInt still returns what was written in this run.
void SystemSetting::DeleteAll() { Preferences::DeleteAll(); }
void SystemSetting::Save() { Preferences::Save(); }

// ---- the tables in memory ----

std::optional<int>* SystemSetting::Entry(int type, bool related_player) {
    Table& table = related_player ? playerConfigInt_ : configInt_;
    // A negative number becomes a huge unsigned one, so the single comparison below rejects -1 as
    // well as 200; 199 is the last valid index.
    const auto index = static_cast<std::size_t>(type);
    return index < table.size() ? &table[index] : nullptr;
}

void SystemSetting::SetConfigInt(int type, int value, bool related_player) {
    // Must come before the table lookup: a value put into entry 1 of the device's table would
    // never be read, since GetConfigInt asks the engine for it.
    if (IsQuality(type, related_player)) return engine::Quality::SetLevel(value);
    if (std::optional<int>* entry = Entry(type, related_player)) *entry = value;
}

void SystemSetting::SetPlayerConfigInt(int type, int value) {
    SetConfigInt(type, value, /*related_player=*/true);
}

int SystemSetting::GetConfigInt(int type, bool related_player, int default_value) {
    if (IsQuality(type, related_player)) return engine::Quality::Level();
    const std::optional<int>* entry = Entry(type, related_player);
    // The default covers two cases: a number outside the table, and an entry that has not been
    // written in this run.
    return entry != nullptr ? entry->value_or(default_value) : default_value;
}

int SystemSetting::GetPlayerConfigInt(int type, int default_value) {
    return GetConfigInt(type, /*related_player=*/true, default_value);
}

// ---- setters that also apply the setting ----

void SystemSetting::SetSystemPerformance(int value) {
    SetInt(SettingFlagType::Performance, value, /*related_player=*/false);
    // The camera may be absent. Then only the post-processing step is skipped, while the value is
    // still stored and the quality still set.
    if (const engine::SceneObject* camera = Global::Instance().Camera_Game()) {
        // Only 5 turns the effects on. Any other value turns them off, even one such as 2 that
        // leaves the quality unchanged.
        if (auto* post = camera->Get<engine::PostProcessing>()) post->SetEnabled(value == 5);
    }
    if (value == 1) SetQuality(QualitySetting::LOW);
    if (value == 3) SetQuality(QualitySetting::MIDDLE);
    if (value == 5) SetQuality(QualitySetting::HIGH);
}

void SystemSetting::SetJoystack(bool isFollow) {
    SetInt(SettingFlagType::JoystickFollows, isFollow, /*related_player=*/false);
    joystackPanelControl::SetJoyStackState(isFollow);
}

void SystemSetting::ConfigBlockOtherPlayers(bool block) {
    SetInt(SettingFlagType::BlockOtherPlayers, block, /*related_player=*/true);
    // The setting says "block" and the manager wants "visible", hence the negation: blocking
    // stores 1 and passes false.
    GhostMgr::Instance().SetVisiblePlayer(!block);
}

void SystemSetting::ConfigBlockSmallMonsters(bool block) {
    SetInt(SettingFlagType::BlockSmallMonsters, block, /*related_player=*/true);
    GhostMgr::Instance().SetVisibleMonster(!block);
}

void SystemSetting::ConfigBlockOtherPets(int block) {
    SetInt(SettingFlagType::BlockOtherPets, block, /*related_player=*/true);
    // The call carries no value, so the new one has to be stored before it. The three setters that
    // follow keep the same order.
    LuaSystemSettingMediator::ChangePetShowState();
}

void SystemSetting::ConfigBlockOtherWings(int block) {
    SetInt(SettingFlagType::BlockOtherWings, block, /*related_player=*/true);
    LuaSystemSettingMediator::ChangeWingShowState();
}

void SystemSetting::ConfigBlockOtherHeadTitle(int block) {
    SetInt(SettingFlagType::BlockOtherHeadTitle, block, /*related_player=*/true);
    LuaSystemSettingMediator::ChangeHeadTitleState();
}

void SystemSetting::ConfigBlockOtherGuildName(int block) {
    SetInt(SettingFlagType::BlockOtherGuildName, block, /*related_player=*/true);
    LuaSystemSettingMediator::ChangeGuildNameState();
}

// Stores the value and notifies nobody, so it takes effect when the setting is next read.
void SystemSetting::ConfigBlockBossSkillEff(int block) {
    SetInt(SettingFlagType::BlockBossSkillEff, block, /*related_player=*/true);
}

void SystemSetting::ConfigBlockLowHpWarning(int block) {
    SetInt(SettingFlagType::BlockLowHpWarning, block, /*related_player=*/true);
}

void SystemSetting::ConfigMaxFps(int maxFps) {
    SetInt(SettingFlagType::ConfigMaxFps, maxFps, /*related_player=*/true);
    // The limit applies at once, even before the login, when SetInt stores no preference for the
    // character.
    engine::Engine::SetFrameLimit(maxFps);
}

void SystemSetting::ConfigMaxPlayerInScreen(int num) {
    SetInt(SettingFlagType::MaxPlayerInScreen, num, /*related_player=*/true);
    GhostModelHide::setPlayerMaxCount(num);
}

}  // namespace game
