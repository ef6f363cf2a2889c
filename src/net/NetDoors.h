#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Value.h"

namespace game {

/// What the connection needs of scripts and tools. `app` fills it before the first connect; an
/// empty door gives nothing.
struct NetDoors {
    /// Asks the scripts' data as `GameDataLoad.GetDataForLua` does, with one argument, and gives
    /// the first cell of the answer: "GetEncryptKeyCount" and "GetEncryptKey".
    static inline engine::Delegate<engine::Value(const std::string& query, std::int32_t argument)>
        getDataForLua;
    /// `LanguageMnager.Get`
    static inline engine::Delegate<std::string(std::int32_t id)> text;
    /// The scripts' function "GetData": a message has come that `NetWorkUtils` routes to them.
    static inline engine::Delegate<void(std::int32_t msgKey)> getData;
    /// `TestLogInfo.SendTestLogInfo` with the type `NetHandle`
    static inline engine::Delegate<void(const std::string& name, float milliseconds,
                                        std::int32_t count)>
        logTimes;
};

}  // namespace game
