#pragma once

#include <memory>

#include "engine/base/Math.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Component.h"

namespace engine {

class CanvasDrawer;
class RectTransform;

/// The root of widgets. On the screen and before a camera it fills the screen, wherever its object
/// was; in the world it stands where its object does. Nested in another canvas it gives its widgets
/// a mesh and draw calls of their own, and may sort them on their own.
class Canvas final : public Component {
public:
    enum class Mode { Screen = 0, Camera = 1, World = 2 };

    Canvas();
    ~Canvas() override;

    /// With `Camera` and no camera it lies on the screen.
    Mode mode = Mode::Screen;
    Handle<engine::Camera> worldCamera;
    float planeDistance = 100;  // before the camera
    /// Below another canvas: keep the order of its own in place of the parent's. Then pointers hit
    /// its widgets only with a `PointerReceiver` on its object.
    bool overrideSorting = false;
    int sortingOrder = 0;
    /// A canvas that fills the screen is scaled so that this size just fits into it; the longer
    /// side gets extra room. The zero vector makes a unit one pixel.
    Vector2 referenceSize{1280, 720};

    /// Pixels for each unit.
    float ScaleFactor() const { return Root().scaleFactor_; }
    /// The topmost active canvas above, or this one.
    const Canvas& Root() const;
    /// Through which pointers meet the widgets; null for those on the screen.
    engine::Camera* EventCamera() const;
    /// The higher one is in front.
    int PointerOrder() const;
    /// From that camera, along its view.
    float Distance() const;

    /// Makes the canvases a source of the cameras' draw lists.
    static void Start();
    /// Brings layout and meshes of all canvases up to date now.
    static void UpdateAll();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class CanvasDrawer;

    bool FillsScreen() const;
    /// Takes size and place of the screen.
    void Fit();

    float scaleFactor_ = 1;
    std::unique_ptr<CanvasDrawer> drawer_;
};

/// Converts a screen point into the space of a rectangle, as pointers meet its canvas.
bool PointerToLocal(const RectTransform& rect, Vector2 screen, Vector2& local);

/// Fades everything below it, and can take it out of the player's reach.
class CanvasGroup final : public Component {
public:
    float alpha = 1;
    bool interactable = true;
    bool blocksPointer = true;

    void OnEnabled() override;
    void OnDisabled() override;
};

/// Cuts off what lies outside its rectangle.
class Mask final : public Component {
public:
    bool showGraphic = true;

    void OnEnabled() override;
    void OnDisabled() override;
};

/// Lets pointers hit the widgets of a canvas that is sorted on its own.
class PointerReceiver final : public Component {};

}  // namespace engine
