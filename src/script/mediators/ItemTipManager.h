#pragma once

#include "engine/base/Value.h"

namespace game {

/// The tooltip of an item, which the scripts show.
class ItemTipManager {
public:
    /// `param` may hold, in this order: the item to compare with, whether the tag is shown, another
    /// item to compare with, and the kind of functions.
    static void Show(const engine::Value& id, const engine::Args& param);
};

}  // namespace game
