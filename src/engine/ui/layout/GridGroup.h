#pragma once

#include "engine/ui/layout/LayoutGroup.h"

namespace engine {

struct GridGroupFields {
    /// Horizontal fills one row after the other, vertical one column after the other.
    enum class Axis { Horizontal = 0, Vertical = 1 };
    enum class Constraint { Flexible = 0, Columns = 1, Rows = 2 };

    Vector2 cellSize{100};
    Vector2 spacing{0};
    Axis startAxis = Axis::Horizontal;
    Constraint constraint = Constraint::Flexible;
    int constraintCount = 2;

    friend bool operator==(const GridGroupFields&, const GridGroupFields&) = default;
};

/// Places its children in cells of equal size.
class GridGroup final : public LayoutGroup, public GridGroupFields {
public:
    LayoutWish Wish(int direction) const override;
    void Arrange(int direction) override;

protected:
    bool TakeChanges() override;

private:
    /// How many cells stand side by side, or one below the other.
    int CellsAlong(int direction, int children) const;
    float Length(int direction, int cells) const;

    GridGroupFields seen_;
};

}  // namespace engine
