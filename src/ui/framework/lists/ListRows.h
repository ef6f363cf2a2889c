#pragma once

#include <cstddef>

#include "engine/scene/SceneObject.h"

namespace game {

/// The sprites of an entry of a menu, unless a script names others.
inline constexpr const char* kEntrySprite = "commonbtn_btn_noselect";
inline constexpr const char* kSelectedEntrySprite = "commonbtn_btn_selectbtn";

/// Returns the parent's child at that index, activated. Where there is none, it appends an instance
/// of `source`.
inline engine::Transform& ReuseOrAddRow(engine::Transform& parent, std::size_t index,
                                        const engine::SceneObject& source) {
    engine::Transform* row = parent.Child(index);
    if (row == nullptr) {
        row = &Instantiate(source, &parent).GetTransform();
        row->SetLocalScale(engine::Vector3(1));
        row->SetLocalPosition(engine::Vector3(0));
    }
    row->Owner().SetActive(true);
    return *row;
}

}  // namespace game
