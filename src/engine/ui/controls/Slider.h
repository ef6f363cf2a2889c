#pragma once

#include "engine/ui/controls/Control.h"
#include "engine/ui/controls/ControlEvent.h"

namespace engine {

/// A value between two limits, from the left to the right. Its fill reaches from the left of its
/// parent's rectangle to the value, and its handle stands there.
class Slider final : public Control {
public:
    ControlEvent<float> onChanged;
    Handle<RectTransform> fill, handle;
    float minimum = 0, maximum = 1;
    bool wholeNumbers = false;

    float Value() const { return value_; }
    /// Tells the listeners while it is active.
    void SetValue(float value);

    void OnEnabled() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

private:
    float Limited(float value) const;
    void Show();
    void Follow(Vector2 screenPoint);

    float value_ = 0;
};

}  // namespace engine
