#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace game {

/// Part of the HUD that name plates and speech bubbles give way to, as nobody could read them below
/// it: what its object draws, or the rectangle of one that draws nothing itself.
class TitleFreeArea : public engine::Component {
public:
    /// Whether one that is shown in this frame meets the box, which is in the plates' units.
    static bool Meets(const engine::Rect& box);
    /// How far such a box has to move to the side to meet none: 0 when it may stay, or when it
    /// finds no room within `most`.
    static float Aside(const engine::Rect& box, float most);

    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace game
