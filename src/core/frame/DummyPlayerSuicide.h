#pragma once

#include "engine/scene/Component.h"

namespace game {

/// Takes its scene object away after a while. It comes with templates.
class DummyPlayerSuicide : public engine::Component {
public:
    float m_fLife = 10;  // seconds left

    void OnFrame() override;

private:
    bool hasRun_ = false;  // the frame in which it appears does not count
};

}  // namespace game
