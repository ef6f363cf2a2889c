#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace game {

/// Bobs its rectangle about two units up and down from its anchor.
class ItemMoveRound final : public engine::Component {
public:
    /// A power of two that sets the pace: 1 moves in every frame, 128 in every eighth.
    int MAX_BIT = 128;
    float Speed = 0.2f;  // units per move

    void OnFrame() override;

private:
    std::int64_t divider_ = 1;  // doubles in each frame
    float direction_ = 1;
    float y_ = 0;
};

}  // namespace game
