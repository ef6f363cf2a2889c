#pragma once

#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace game {

/// The windows that are shown before the scripts and their windows are there. Their templates lie
/// in the package, outside the content update.
class StartWindow {
public:
    /// A new one that fills the screen; null, with a log line, when the package lacks it.
    static engine::SceneObject* Make(const std::string& name);

    /// Over all others.
    static void ToFront(const engine::SceneObject& window);

    // Of what stands at a path below a window; nothing happens when it is missing.
    static void SetText(const engine::SceneObject& window, std::string_view path,
                        std::string_view text);
    static void SetActive(const engine::SceneObject& window, std::string_view path, bool isActive);
    /// Takes the place of what the button did before.
    static void SetClick(const engine::SceneObject& window, std::string_view path,
                         engine::Action action);
};

}  // namespace game
