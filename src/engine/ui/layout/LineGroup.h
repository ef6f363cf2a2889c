#pragma once

#include "engine/ui/layout/LayoutGroup.h"

namespace engine {

struct LineGroupFields {
    bool vertical = true;
    float spacing = 0;
    /// Children get the size that they ask for, instead of keeping theirs.
    bool controlChildWidth = true, controlChildHeight = true;
    /// They share what is left over.
    bool expandChildWidth = true, expandChildHeight = true;

    friend bool operator==(const LineGroupFields&, const LineGroupFields&) = default;
};

/// Places its children side by side or one below the other.
class LineGroup final : public LayoutGroup, public LineGroupFields {
public:
    LayoutWish Wish(int direction) const override;
    void Arrange(int direction) override;

protected:
    bool TakeChanges() override;

private:
    bool IsAlong(int direction) const { return (direction == 1) == vertical; }
    bool Controls(int direction) const {
        return direction == 0 ? controlChildWidth : controlChildHeight;
    }
    LayoutWish WishOfChild(const RectTransform& child, int direction) const;

    LineGroupFields seen_;
};

}  // namespace engine
