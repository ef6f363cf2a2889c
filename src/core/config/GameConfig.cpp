/*
 * Loads the package's settings through a web request, decrypts them and keeps them as text, which
 * the typed getters convert on each call. Init starts the Load routine, Load hands the text to
 * Parse, and only then does the caller's action run. The download limits come separately, from a
 * script table, through InitLuaGameConfig.
 */
#include "core/config/GameConfig.h"

#include <algorithm>
#include <utility>

#include "core/config/AppConst.h"
#include "core/config/BuildSettings.h"
#include "core/config/SecretName.h"
#include "core/frame/Coroutine_Runner.h"
#include "core/util/Debuger.h"
#include "core/util/FileDecrypt.h"
#include "engine/Engine.h"
#include "engine/base/Text.h"
#include "engine/base/Value.h"
#include "engine/lua/Lua.h"
#include "engine/system/WebRequest.h"

namespace game {

namespace {

/// An entry of a script's table; 0 for what is not an integer.
std::int64_t WholeNumber(const engine::LuaTable& table, const char* name) {
    return engine::ParseLong(table.Get(name).Text()).value_or(0);
}

}  // namespace

// Copies the addresses once, so BuildSettings::Read has to run before the first use of this
// singleton.
GameConfig::GameConfig() {
    default_log_url = BuildSettings::Get("default_log_url");
    default_sugestback_url = BuildSettings::Get("default_sugestback_url");
}

void GameConfig::Init(engine::Action action) {
    bCompInit_ = false;
    Coroutine_Runner::Instance->StartRoutine(Load(std::move(action)));
}

engine::Routine GameConfig::Load(engine::Action action) {
    const std::string address =
        AppConst::GetWWWLoadPath(AppConst::streamingPath() + AppConst::GameConfig, true);
    const auto request = engine::WebRequest::Start(engine::WebCall::Get(address));
    co_await request->Done();

    const engine::WebAnswer& answer = request->Answer();
    if (answer.error.empty()) {
        Parse(FileDecrypt::DecryptFileForByte(answer.bytes));
        // The action runs before bCompInit_ is set, so IsCompInit is still false inside it.
        action();
    } else {
        Debuger::LogError("the package configuration " + address + " failed: " + answer.error);
        engine::Engine::Quit(1);  // without it there is nothing to show, and nothing to wait for
    }
    // Also reached after a failure: the flag says that loading has ended, not that it succeeded.
    bCompInit_ = true;
}

void GameConfig::Parse(std::string text) {
    // A "\r\n" becomes two line ends; the empty line between them has no two parts and is skipped
    // below.
    std::ranges::replace(text, '\r', '\n');
    for (const std::string_view line : engine::Split(engine::WithoutMark(text), '\n')) {
        const auto parts = engine::Split(engine::Trimmed(line), '=');
        // A value can't contain =, unlike in BuildSettings: "a=b=c" splits into three parts and
        // the whole line is dropped.
        if (parts.size() != 2) continue;
        const std::string key(parts[0]);
        dicAllData_[key] = parts[1];
        const std::string shown(IsSecretName(key) ? "***" : parts[1]);
        Debuger::PrintLog("包体内版本加载完毕==>" + key + " = " + shown);
    }
    // A missing key gives -1 and leaves the type as it was, `full` at first; "package_type=2"
    // makes it `small`.
    if (const std::int32_t type = GetIntValue("package_type"); type >= 0) {
        packageType_ = static_cast<ePackageType>(type);
    }
}

const std::string* GameConfig::Find(std::string_view key) const {
    const auto found = dicAllData_.find(key);
    return found == dicAllData_.end() ? nullptr : &found->second;
}

std::int32_t GameConfig::GetIntValue(std::string_view key) const {
    const std::string* value = Find(key);
    return value == nullptr ? -1 : engine::ParseInt(*value).value_or(0);
}

float GameConfig::GetFloatValue(std::string_view key) const {
    return engine::ParseFloat(GetStringValue(key)).value_or(0);
}

bool GameConfig::GetBoolValue(std::string_view key) const { return GetStringValue(key) == "1"; }

std::string GameConfig::GetStringValue(std::string_view key) const {
    const std::string* value = Find(key);
    return value == nullptr ? std::string() : *value;
}

void GameConfig::InitLuaGameConfig() {
    const engine::Value global = scriptGlobal("GameConfig");
    const auto* found = global.If<std::shared_ptr<engine::LuaTable>>();
    if (found == nullptr) return;
    const engine::LuaTable& table = **found;
    // The shift by 10 turns kilobytes into bytes: 300 becomes 307'200, which is also the default.
    // An entry that is missing or no integer ends up as 0, and the getters then answer with their
    // defaults.
    silentLimitBytes_ = WholeNumber(table, "silent_limit_bytes") << 10;  // both are kilobytes
    timeOutTick_ = static_cast<std::int32_t>(WholeNumber(table, "timeout_check_tick"));
    timeOutBytes_ = WholeNumber(table, "timeout_check_bytes") << 10;
}

}  // namespace game
