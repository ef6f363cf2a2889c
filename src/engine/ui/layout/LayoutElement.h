#pragma once

#include "engine/ui/layout/LayoutPart.h"

namespace engine {

struct LayoutElementFields {
    bool ignoreLayout = false;
    float minWidth = -1, minHeight = -1;
    float preferredWidth = -1, preferredHeight = -1;
    float flexibleWidth = -1, flexibleHeight = -1;

    friend bool operator==(const LayoutElementFields&, const LayoutElementFields&) = default;
};

/// What a widget asks of the layout group above it; -1 leaves a value to the widget itself.
class LayoutElement final : public LayoutPart, public LayoutElementFields {
public:
    /// Puts its values in the place of others.
    void Apply(LayoutWish& wish, int direction) const;

protected:
    bool TakeChanges() override;

private:
    LayoutElementFields seen_;
};

}  // namespace engine
