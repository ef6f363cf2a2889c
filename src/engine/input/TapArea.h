#pragma once

#include "engine/base/Delegate.h"
#include "engine/input/PointerHandler.h"
#include "engine/input/PointerTarget.h"

namespace engine {

/// A rectangle of the screen that takes taps.
class TapArea final : public PointerTarget, public PointerHandler {
public:
    Rect area;  // pixels from the lower left
    Action onTap;

    bool Contains(Vector2 point) const override { return area.Contains(point); }
    std::optional<Vector2> Middle() const override { return area.Center(); }
    void OnPointerClick(const PointerEvent&) override { onTap(); }
};

}  // namespace engine
