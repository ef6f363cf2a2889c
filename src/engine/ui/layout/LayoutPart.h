#pragma once

#include "engine/ui/RectTransform.h"

namespace engine {

/// What a widget asks of the layout group above it, in one direction.
struct LayoutWish {
    float min = 0;
    float preferred = 0;
    float flexible = 0;  // its share of what is left over
};

/// A component that takes part in the layout. Its fields can simply be set: they are compared once
/// in each frame, after the late callbacks, and what they change is laid out then.
class LayoutPart : public Component {
public:
    /// Lays out this part of the tree at once.
    static void RebuildNow(RectTransform& root);
    /// Lays out what has changed since the last call.
    static void RunFrame();

    /// Direction 0 is the width, 1 the height. The height may depend on the width, which is set
    /// first.
    static LayoutWish WishOf(const RectTransform& rect, int direction);

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    /// Whether a field is another than at the last call.
    virtual bool TakeChanges() = 0;

private:
    template <class F>
    static void ForEachChild(const RectTransform& rect, const F& call);
    static void Fit(RectTransform& rect, int direction);
    static void Arrange(RectTransform& rect, int direction);
};

}  // namespace engine
