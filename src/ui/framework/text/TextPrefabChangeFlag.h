#pragma once

#include "engine/scene/Component.h"

namespace game {

/// Tells the link text on its object how to size itself, and its parent, to what it shows.
class TextPrefabChangeFlag final : public engine::Component {
public:
    bool CanChange = false;    // a bubble that grows by lines; else one line that grows wider
    bool FixedChange = false;  // never resize
    bool isOpposite = false;   // the bubble is mirrored: the speaker is on the other side
    float MinHeight = 30;      // of one line
    float MinWidth = 400;
};

}  // namespace game
