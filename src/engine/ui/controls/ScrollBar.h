#pragma once

#include "engine/ui/controls/ScrollView.h"

namespace engine {

/// Shows which part of a view's content is seen, from the top to the bottom, and scrolls when it is
/// dragged. While all of the content fits, the bar is scaled to nothing.
class ScrollBar final : public Component, public PointerHandler {
public:
    Handle<ScrollView> view;
    Handle<RectTransform> handle;  // its anchors follow the content

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnLateFrame() override;

private:
    /// Lower end and length of the handle, as parts of the bar.
    struct Span {
        float low = 0, length = 1;
    };
    Span Seen() const;
    /// The place of a pointer, as a part of the bar.
    bool Find(const PointerEvent& event, float& place) const;

    float grip_ = 0;  // from the lower end of the handle to the finger
};

}  // namespace engine
