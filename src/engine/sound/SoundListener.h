#pragma once

#include "engine/scene/Component.h"

namespace engine {

/// The ear; the last one that was enabled counts. Without any, only sounds that have no place are
/// heard.
class SoundListener final : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;
};

}  // namespace engine
