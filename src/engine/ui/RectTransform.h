#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace engine {

class Camera;
class Canvas;
class CanvasGroup;
class Graphic;
class Mask;

/// The rectangle of a widget. Anchors tie its edges to the parent's rectangle; the pivot is the
/// point of it that stands at the object's place, so moving the object and moving the rectangle are
/// one thing. Sizes are in the units of the canvas, y up. It goes only with its object, since the
/// widgets and the layout rely on it.
class RectTransform final : public Component {
public:
    /// A new one: anchors and pivot in the middle, 100 by 100.
    Vector2 AnchorMin() const { return anchorMin_; }
    void SetAnchorMin(Vector2 anchor);
    Vector2 AnchorMax() const { return anchorMax_; }
    void SetAnchorMax(Vector2 anchor);
    Vector2 Pivot() const { return pivot_; }
    void SetPivot(Vector2 pivot);

    /// Of the pivot from the anchors' reference point.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);
    /// How much larger than the distance of the anchors.
    Vector2 SizeDelta() const { return sizeDelta_; }
    void SetSizeDelta(Vector2 size);
    /// From the lower left anchor to the lower left corner, and the same for the upper right.
    Vector2 OffsetMin() const;
    void SetOffsetMin(Vector2 offset);
    Vector2 OffsetMax() const;
    void SetOffsetMax(Vector2 offset);

    /// In the object's own space: the pivot is the origin. Right at once after any change.
    engine::Rect Rect() const;
    Vector2 Size() const;
    /// Wherever the anchors are.
    void SetSize(Vector2 size);
    /// Grows with each change of the size.
    unsigned SizeVersion() const { return sizeVersion_; }
    /// What lays it out, if anything does, does so anew in this frame.
    void MarkLayout();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnParentChanged(bool keptWorld) override;

private:
    friend class Canvas;
    friend class CanvasGroup;
    friend class CanvasDrawer;
    friend class Graphic;
    friend class LayoutPart;
    friend class Mask;

    void Dispose() override;
    const RectTransform* Above() const;
    /// The point between the anchors from which the pivot is measured, in the parent's space.
    Vector2 Reference() const;
    /// Keeps the anchored position, and lets the children follow when the rectangle has changed.
    void Settle();

    Vector2 anchorMin_{0.5f};
    Vector2 anchorMax_{0.5f};
    Vector2 pivot_{0.5f};
    Vector2 sizeDelta_{100};
    Vector2 reference_{0};  // where the object's place counts from now
    engine::Rect settled_;  // that the children know
    unsigned sizeVersion_ = 1;

    // The active parts of the object that the drawing walks over.
    Graphic* graphic_ = nullptr;
    Canvas* canvas_ = nullptr;
    CanvasGroup* group_ = nullptr;
    Mask* mask_ = nullptr;
    int layoutParts_ = 0;
};

/// Converts a screen point into the space of a rectangle, for a camera or, without one, for a
/// canvas that lies on the screen. False when the camera looks along the rectangle, or away from it
/// there.
bool ScreenToLocal(const RectTransform& rect, Vector2 screen, Camera* camera, Vector2& local);

}  // namespace engine
