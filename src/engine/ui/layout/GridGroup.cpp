/*
 * Lays children out in cells of equal size, filling lines along startAxis. CellsAlong settles the
 * number of columns or rows and Length turns a number of cells into a size; Wish and Arrange both
 * build on them. In a flexible grid that fills rows, the number of rows follows from the present
 * width, so the width has to be set before the height is asked for.
 */
#include "engine/ui/layout/GridGroup.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

int Lines(int children, int inLine) { return children / inLine + (children % inLine != 0 ? 1 : 0); }

}  // namespace

bool GridGroup::TakeChanges() {
    const bool isSame = seen_ == *this;
    seen_ = *this;
    // The base is asked first, as || would otherwise skip it and leave its remembered fields old.
    return LayoutGroup::TakeChanges() || !isSame;
}

float GridGroup::Length(int direction, int cells) const {
    const auto count = static_cast<float>(cells);
    // The last cell has no spacing after it: 3 cells of 100 with spacing 10 take 320.
    return cells > 0 ? count * (cellSize[direction] + spacing[direction]) - spacing[direction] : 0;
}

int GridGroup::CellsAlong(int direction, int children) const {
    const int count = std::max(constraintCount, 1);
    if (constraint != Constraint::Flexible) {
        const bool isFixed = (constraint == Constraint::Columns) == (direction == 0);
        return isFixed ? count : Lines(children, count);
    }
    // As many as fit along the start axis, and then as many as are needed.
    const int first = static_cast<int>(startAxis);
    const float pitch = cellSize[first] + spacing[first];
    const float room = InnerSize(first) + spacing[first];
    // An inner size of 320 gives 330 / 110 = 3. The small addition makes up for a quotient that
    // rounding left just under a whole number, and a pitch of 0 or less puts all children in one
    // line.
    const int fitting = std::max(pitch > 0 ? ToInt(room / pitch + 0.001f) : children, 1);
    return direction == first ? fitting : Lines(children, fitting);
}

LayoutWish GridGroup::Wish(int direction) const {
    const int count = static_cast<int>(Children().size());
    const bool isFree = constraint == Constraint::Flexible && direction == 0;
    // A free width is not derived from the present width but asks for a near square: 10 children
    // give 4 columns.
    const int preferred = isFree ? ToInt(std::ceil(std::sqrt(static_cast<float>(count))))
                                 : CellsAlong(direction, count);
    const float around = PaddingSum(direction);
    return {Length(direction, isFree ? 1 : preferred) + around,
            Length(direction, preferred) + around, 0};
}

void GridGroup::Arrange(int direction) {
    const std::vector<RectTransform*> children = Children();
    const int count = static_cast<int>(children.size());
    if (count == 0) return;
    const bool isAlong = direction == static_cast<int>(startAxis);
    const int inLine = std::max(CellsAlong(static_cast<int>(startAxis), count), 1);
    const int used = isAlong ? std::min(inLine, count) : Lines(count, inLine);
    const float start = Start(direction, Length(direction, used));
    for (int i = 0; i < count; ++i) {
        const auto cell = static_cast<float>(isAlong ? i % inLine : i / inLine);
        Put(*children[static_cast<std::size_t>(i)], direction,
            start + cell * (cellSize[direction] + spacing[direction]), cellSize[direction]);
    }
}

}  // namespace engine
