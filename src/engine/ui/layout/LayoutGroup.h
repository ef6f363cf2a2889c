#pragma once

#include <vector>

#include "engine/text/TextSettings.h"
#include "engine/ui/layout/LayoutPart.h"

namespace engine {

struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;

    friend bool operator==(const Padding&, const Padding&) = default;
};

struct LayoutGroupFields {
    Padding padding;
    TextAnchor childAlignment = TextAnchor::UpperLeft;

    friend bool operator==(const LayoutGroupFields&, const LayoutGroupFields&) = default;
};

/// Places its active children.
class LayoutGroup : public LayoutPart, public LayoutGroupFields {
public:
    /// What the children need together.
    virtual LayoutWish Wish(int direction) const = 0;
    virtual void Arrange(int direction) = 0;

protected:
    bool TakeChanges() override;

    std::vector<RectTransform*> Children() const;
    /// In the direction: both paddings, the one before the first child, and the room between them.
    float PaddingSum(int direction) const;
    float PaddingStart(int direction) const;
    float InnerSize(int direction) const;
    /// Where something of that size begins, from the left or the top.
    float Start(int direction, float size) const;
    /// 0 to 1 from the left or the top.
    float Alignment(int direction) const;
    /// From the left or the top of this rectangle.
    static void Put(RectTransform& child, int direction, float start, float size);

private:
    LayoutGroupFields seen_;
    unsigned seenTree_ = 0;
};

}  // namespace engine
