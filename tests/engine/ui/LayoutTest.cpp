/*
 * Checks where layout groups put their children and how large they make them, and that a failure
 * in one group leaves others alone. A test adds a LineGroup, GridGroup or ContentFitter to the
 * fixture's group, gives it children, runs a frame and compares rectangles. Layout happens in
 * Engine::RunFrame or at once through LayoutPart::RebuildNow, so a size read before either is out
 * of date. With a ContentFitter the group takes its size from its content instead of handing its
 * own down.
 */
#include <limits>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/ui/Label.h"
#include "engine/ui/layout/ContentFitter.h"
#include "engine/ui/layout/GridGroup.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LineGroup.h"
#include "tests/engine/text/SampleFont.h"
#include "tests/engine/ui/WidgetTest.h"

namespace engine {
namespace {

class LayoutTest : public WidgetTest {
protected:
    LayoutTest() : group(&Add<RectTransform>("group", {60, 50}, {100, 60})) {}

    RectTransform& AddChild(Vector2 size) {
        auto& child = SceneObject::Create("child", &group->GetTransform()).Add<RectTransform>();
        child.SetSizeDelta(size);
        return child;
    }
    /// By its upper left corner in the group, y down.
    Rect PlaceOf(const RectTransform& child) const {
        // Both rectangles are relative to their own pivots, so the child's position is needed to
        // relate them. The child's top edge taken from the group's top edge turns y, which grows
        // upwards, into a distance downwards.
        const Rect own = child.Rect();
        const Rect all = group->Rect();
        const Vector2 at(child.GetTransform().LocalPosition());
        return {at.x + own.x - all.x, all.y + all.height - at.y - own.y - own.height, own.width,
                own.height};
    }

    Handle<RectTransform> group;
};

TEST_F(LayoutTest, LinesShareTheirRoom) {
    const struct {
        const char* name;
        void (*set)(LineGroup&);
        void (*ask)(LayoutElement& first, LayoutElement& second);
        Rect first, second;
    } cases[] = {
        {"evenly",
         [](LineGroup&) {},
         [](LayoutElement&, LayoutElement&) {},
         {0, 0, 100, 30},
         {0, 30, 100, 30}},
        {"as they ask, with padding and spacing",
         [](LineGroup& line) {
             // Of the 60 units in height, 4 go to padding and 6 to spacing. The first child takes
             // the 10 it prefers and the flexible second the remaining 40, from 2 + 10 + 6 = 18
             // on.
             line.padding = {5, 5, 2, 2};
             line.spacing = 6;
             line.expandChildHeight = false;
         },
         [](LayoutElement& first, LayoutElement& second) {
             first.preferredHeight = 10;
             second.flexibleHeight = 1;
         },
         {5, 2, 90, 10},
         {5, 18, 90, 40}},
        {"less than they ask",
         [](LineGroup& line) { line.vertical = false; },
         [](LayoutElement& first, LayoutElement& second) {
             // The minimums take 60 of the 100 units, while the preferred widths would need 140.
             // The 40 left over are half of the missing 80, so both children get half way: 40 + 20
             // and 20 + 20.
             first.minWidth = 40;
             first.preferredWidth = 80;
             second.minWidth = 20;
             second.preferredWidth = 60;
         },
         {0, 0, 60, 60},
         {60, 0, 40, 60}},
        {"not at all, at the lower right",
         [](LineGroup& line) {
             // The children keep their own sizes and go to the right as one block, from 100 - 20 -
             // 30 = 50 on. Their lower edges meet the group's, so their tops are at 60 - 10 and 60
             // - 20.
             line.vertical = line.controlChildWidth = line.controlChildHeight = false;
             line.expandChildWidth = line.expandChildHeight = false;
             line.childAlignment = TextAnchor::LowerRight;
         },
         [](LayoutElement&, LayoutElement&) {},
         {50, 50, 20, 10},
         {70, 40, 30, 20}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        auto& line = group->Owner().Add<LineGroup>();
        RectTransform& first = AddChild({20, 10});
        RectTransform& ignored = AddChild({99, 99});
        RectTransform& second = AddChild({30, 20});
        // If this child or the inactive one below were counted, the expected rectangles would not
        // come out.
        ignored.Owner().Add<LayoutElement>().ignoreLayout = true;
        AddChild({99, 99}).Owner().SetActive(false);
        c.set(line);
        c.ask(first.Owner().Add<LayoutElement>(), second.Owner().Add<LayoutElement>());
        Engine::RunFrame();
        EXPECT_EQ(PlaceOf(first), c.first);
        EXPECT_EQ(PlaceOf(second), c.second);
        EXPECT_EQ(ignored.Size(), Vector2(99));
        // The cases share one group, so it must be bare again for the next. The loop ends because
        // DestroyNow takes a child out of its parent at once.
        DestroyNow(&line);
        while (group->GetTransform().ChildCount() > 0) {
            DestroyNow(&group->GetTransform().Child(0)->Owner());
        }
    }
}

TEST_F(LayoutTest, GridsFillTheirLines) {
    auto& grid = group->Owner().Add<GridGroup>();
    grid.cellSize = {30, 20};
    grid.spacing = {4, 2};
    std::vector<RectTransform*> cells;
    for (int i = 0; i < 4; ++i) cells.push_back(&AddChild({1, 1}));
    Engine::RunFrame();
    // Three cells and two gaps need 3 * 30 + 2 * 4 = 98 of the 100 units, so the fourth cell opens
    // a second line at 20 + 2.
    EXPECT_EQ(PlaceOf(*cells[2]), (Rect{68, 0, 30, 20}));
    EXPECT_EQ(PlaceOf(*cells[3]), (Rect{0, 22, 30, 20}));

    grid.startAxis = GridGroup::Axis::Vertical;
    Engine::RunFrame();
    // Downwards two cells need 42 of the 60 units and three would need 64, so the third opens a
    // new column at 30 + 4.
    EXPECT_EQ(PlaceOf(*cells[1]), (Rect{0, 22, 30, 20}));
    EXPECT_EQ(PlaceOf(*cells[2]), (Rect{34, 0, 30, 20}));

    // What changes is laid out in the same frame, and at once where that is asked for.
    grid.constraint = GridGroup::Constraint::Columns;
    grid.constraintCount = 1;
    grid.startAxis = GridGroup::Axis::Horizontal;
    group->Owner().Add<ContentFitter>();
    LayoutPart::RebuildNow(*group);
    // One column of four cells is 4 * 20 + 3 * 2 = 86 high. The fitter changes the height and
    // leaves the width alone.
    EXPECT_EQ(group->Size(), Vector2(100, 86));
    EXPECT_EQ(PlaceOf(*cells[3]), (Rect{0, 66, 30, 20}));
    // An inactive cell gives up its place, so the last one moves up from 66 to 2 * 22 = 44.
    cells[0]->Owner().SetActive(false);
    Engine::RunFrame();
    EXPECT_EQ(group->Size(), Vector2(100, 64));
    EXPECT_EQ(PlaceOf(*cells[3]), (Rect{0, 44, 30, 20}));
    DestroyNow(&cells[1]->Owner());
    Engine::RunFrame();
    EXPECT_EQ(group->Size(), Vector2(100, 42));
    // Rounding up with (cells + columns - 1) / columns would overflow an int here. Two cells in
    // one line must still give a height of 20.
    grid.constraintCount = std::numeric_limits<int>::max();
    Engine::RunFrame();
    EXPECT_EQ(group->Size(), Vector2(100, 20));
}

TEST_F(LayoutTest, RectangleStaysAsLongAsItsObject) {
    auto& line = group->Owner().Add<LineGroup>();
    Engine::RunFrame();
    LogCapture log;
    // Both attempts to destroy the rectangle alone are refused with a message, and layout goes on
    // with it. It ends together with its object.
    DestroyNow(group.get());
    Destroy(group.get());
    Engine::RunFrame();
    EXPECT_EQ(log.Take().size(), 2u);
    ASSERT_TRUE(group);
    line.padding.left = 4;
    Engine::RunFrame();
    DestroyNow(&group->Owner());
    EXPECT_FALSE(group);
}

/// Places nothing, and fails at its first attempt.
class ClumsyGroup : public LayoutGroup {
public:
    LayoutWish Wish(int) const override { return {}; }
    void Arrange(int) override {
        if (++attempts == 1) throw std::runtime_error("slipped");
    }

    int attempts = 0;
};

TEST_F(LayoutTest, FailureCostsOneLayoutAlone) {
    LogCapture log;
    auto& clumsy = group->Owner().Add<ClumsyGroup>();
    RectTransform& other = Add<RectTransform>("other", {60, 50}, {100, 60});
    // This group has nothing to do with the clumsy one and must be laid out in the very frame in
    // which that one fails.
    other.Owner().Add<LineGroup>();
    auto& child = SceneObject::Create("child", &other.GetTransform()).Add<RectTransform>();
    Engine::RunFrame();
    EXPECT_EQ(log.Take(),
              std::vector<std::string>{"a layout group failed: slipped (group.RectTransform)"});
    EXPECT_EQ(child.Size(), Vector2(100, 60));
    clumsy.padding.left = 1;
    Engine::RunFrame();
    // The exception in the first frame left out the second direction, so that frame counts one
    // attempt and the next one two.
    EXPECT_EQ(clumsy.attempts, 3) << "once more for each direction";
}

TEST_F(LayoutTest, BubblesGrowWithTheirText) {
    Font::SetDefault(&LoadSampleFont());
    auto& line = group->Owner().Add<LineGroup>();
    line.padding = {10, 10, 5, 5};
    line.expandChildWidth = line.expandChildHeight = false;
    group->Owner().Add<ContentFitter>();
    auto& label = AddChild({1, 1}).Owner().Add<Label>();
    label.SetContent("one");
    Engine::RunFrame();
    const float oneLine = group->Size().y;
    EXPECT_GT(oneLine, 20);
    label.SetContent("so many words that they need a second line");
    Engine::RunFrame();
    EXPECT_GT(group->Size().y, oneLine + 10);
    // Padding of 10 on either side leaves 80 of the 100 units, and the text has to break its lines
    // there.
    EXPECT_LE(label.Rectangle().Size().x, 80);
    EXPECT_EQ(group->Size().y, label.PreferredHeight() + 10);
}

TEST_F(LayoutTest, WhatFitsATextFitsItOnEveryScreen) {
    Font::SetDefault(&LoadSampleFont());
    auto& label = group->Owner().Add<Label>();
    label.SetContent("Power 120");
    group->Owner().Add<ContentFitter>().fitWidth = true;
    Engine::RunFrame();
    const float width = group->Size().x;
    canvas->referenceSize = {150, 75};
    Engine::RunFrame();
    // Without a change in the preferred width the last check would pass even if nothing had been
    // laid out again.
    ASSERT_NE(label.PreferredWidth(), width);
    EXPECT_EQ(group->Size().x, label.PreferredWidth());
}

}  // namespace
}  // namespace engine
