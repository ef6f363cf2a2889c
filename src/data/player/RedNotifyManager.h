#pragma once

#include <cstdint>

#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// Has the scripts show or hide a red dot below an object.
class RedNotifyManager {
public:
    static constexpr std::int32_t kDefaultType = 2;

    /// Returns the dot; null while the scripts have no such function.
    static engine::Transform* config(engine::Transform* tranParent, bool isShow,
                                     std::int32_t type = kDefaultType,
                                     engine::Vector2 pos = engine::Vector2(0)) {
        return onConfig_(tranParent, isShow, type, pos);
    }

private:
    static inline ScriptCall<callback::FuncTransWithTransBoolIntVector2> onConfig_{
        "RedNotifyManager", "config"};
};

}  // namespace game
