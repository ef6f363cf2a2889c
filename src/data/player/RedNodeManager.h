#pragma once

#include <cstdint>

#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// Reports red dots to the scripts.
class RedNodeManager {
public:
    /// For the tab of a window: the window's index, the tab's number from 1 on, and its button.
    static void SetTran(std::int32_t type, std::int32_t id, engine::Transform* tranParent) {
        onSetTran_(type, id, tranParent);
    }

private:
    static inline ScriptCall<callback::FuncWithInt2Trans> onSetTran_{"RedCheckExt", "SetTagTran"};
};

/// The scripts decide when red dots show; this class only gives them a name to find.
class RedCheckManager {};

}  // namespace game
