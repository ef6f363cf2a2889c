#pragma once

#include "engine/base/Math.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Component.h"

namespace engine {

/// The root of widgets, and any part below it that is sorted on its own.
class Canvas final : public Component {
public:
    enum class Mode { Screen = 0, Camera = 1, World = 2 };

    Mode mode = Mode::Screen;
    Handle<engine::Camera> worldCamera;
    /// Below another canvas: keep the order of its own in place of the parent's.
    bool overrideSorting = false;
    int sortingOrder = 0;
    /// Screen canvases are scaled so that this size fits the screen; by the width at 0, the height
    /// at 1.
    Vector2 referenceSize{1280, 720};
    float matchWidthOrHeight = 0;

    /// Pixels for each unit.
    float ScaleFactor() const;
    Canvas& Root();

    /// Brings layout and meshes of all canvases up to date now.
    static void UpdateAll();
};

/// Fades everything below it, and can take it out of the player's reach.
class CanvasGroup final : public Component {
public:
    float alpha = 1;
    bool interactable = true;
    bool blocksPointer = true;
};

/// Cuts off what lies outside its rectangle.
class Mask final : public Component {
public:
    bool showGraphic = true;
};

}  // namespace engine
