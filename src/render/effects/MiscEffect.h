#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace game {

/// On a map's settings object: the dark frame around the screen, and the local player's light.
class MiscEffect final : public engine::Component {
public:
    bool m_bIsEnableDarkFrame = false;
    engine::Color m_DarkFrameColor{0, 0, 0, 0};
    bool m_bIsEnablePointLight = false;
    engine::Color m_PointLightColor{0, 0, 0, 0};
    float m_fPointLightRange = 0;
};

}  // namespace game
