#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "core/Upcall.h"
#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"
#include "engine/base/Value.h"
#include "engine/scene/Routine.h"

namespace game {

/// How much of the resources the installed package holds.
enum class ePackageType : std::int32_t {
    full = 0,
    first = 1,  // the rest follows in resource packs
    small = 2   // next to nothing: the server has it all
};

/// The settings that come with the installed package, one "key=value" per line of
/// "game_config.txt", and the limits for downloads, which scripts set.
class GameConfig : public Singleton<GameConfig> {
public:
    /// Returns a global variable of the scripts.
    static inline Upcall<engine::Value(const std::string& name)> scriptGlobal{
        "GameConfig::scriptGlobal"};

    // Where logs and players' feedback go when the package names no address.
    static inline std::string default_log_url;
    static inline std::string default_sugestback_url;

    /// Reads the package's file and then calls `action`. Without the file it is never called.
    void Init(engine::Action action);
    bool IsCompInit() const { return bCompInit_; }

    /// -1 when the key is missing, 0 for what is not an integer.
    std::int32_t GetIntValue(std::string_view key) const;
    float GetFloatValue(std::string_view key) const;
    /// Only "1" is true.
    bool GetBoolValue(std::string_view key) const;
    std::string GetStringValue(std::string_view key) const;

    /// Numbers without a name come from the file, too.
    ePackageType PackageType() const { return packageType_; }

    /// Takes the limits from the script table "GameConfig", if there is one.
    void InitLuaGameConfig();
    /// Of a download in the background, per second.
    std::int64_t SilentLimitBytes() const {
        return silentLimitBytes_ <= 0 ? 307'200 : silentLimitBytes_;
    }
    std::int32_t TimeOutTick() const { return timeOutTick_ < 1 ? 5000 : timeOutTick_; }
    std::int64_t TimeOutBytes() const { return timeOutBytes_ <= 0 ? 1024 : timeOutBytes_; }

private:
    friend class Singleton<GameConfig>;
    GameConfig();

    engine::Routine Load(engine::Action action);
    void Parse(std::string text);
    const std::string* Find(std::string_view key) const;

    std::map<std::string, std::string, std::less<>> dicAllData_;
    bool bCompInit_ = false;
    ePackageType packageType_ = ePackageType::full;
    std::int64_t silentLimitBytes_ = 0;
    std::int32_t timeOutTick_ = 0;
    std::int64_t timeOutBytes_ = 0;
};

}  // namespace game
