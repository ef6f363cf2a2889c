#pragma once

#include "engine/scene/Component.h"
#include "engine/text/TextGenerator.h"
#include "engine/ui/RectTransform.h"

namespace engine {

/// What a widget asks of the layout group above it; -1 leaves a value to the widget itself.
class LayoutElement final : public Component {
public:
    bool ignoreLayout = false;
    float minWidth = -1, minHeight = -1;
    float preferredWidth = -1, preferredHeight = -1;
    float flexibleWidth = -1, flexibleHeight = -1;
};

struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
};

/// Places its children. The normal pass comes after the late callbacks.
class LayoutGroup : public Component {
public:
    Padding padding;
    TextAnchor childAlignment = TextAnchor::UpperLeft;

    virtual Vector2 PreferredSize() const = 0;
    virtual void Arrange() = 0;

    /// Lays out this part of the tree at once.
    static void RebuildNow(RectTransform& root);
};

class LineGroup final : public LayoutGroup {
public:
    bool vertical = true;
    float spacing = 0;
    bool controlChildWidth = true, controlChildHeight = true;
    bool expandChildWidth = true, expandChildHeight = true;

    Vector2 PreferredSize() const override;
    void Arrange() override;
};

class GridGroup final : public LayoutGroup {
public:
    enum class Axis { Horizontal = 0, Vertical = 1 };
    enum class Constraint { Flexible = 0, Columns = 1, Rows = 2 };

    Vector2 cellSize{100};
    Vector2 spacing{0};
    Axis startAxis = Axis::Horizontal;
    Constraint constraint = Constraint::Flexible;
    int constraintCount = 2;

    Vector2 PreferredSize() const override;
    void Arrange() override;
};

/// Gives its own rectangle the size that its content prefers.
class ContentFitter final : public Component {
public:
    bool fitWidth = false;
    bool fitHeight = true;
};

}  // namespace engine
