#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

// What the template of a window hands to its script, entry by entry.
namespace game {

struct UIComponents {
    std::string name;
    engine::Handle<engine::SceneObject> go;
};

struct UIComponentsList {
    std::string name;
    std::vector<engine::Handle<engine::SceneObject>> list;
};

struct UITransformList {
    std::vector<engine::Handle<engine::Transform>> list;
};

struct PreSetField {
    std::string name;
    std::string value;
};

/// A text that never changes, by its number in the language table.
struct StaticTextComponents {
    engine::Handle<engine::Label> text;
    std::int32_t languageKey = 0;
};

}  // namespace game
