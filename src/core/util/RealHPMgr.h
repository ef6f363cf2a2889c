#pragma once

#include "engine/base/Delegate.h"
#include "engine/scene/Component.h"

namespace game {

/// Without behaviour; declared because templates and scripts may name it.
class RealHPMgr final : public engine::Component {
public:
    void SetCallback(engine::Delegate<void(float)> callback) { onExecute = std::move(callback); }
    int Add(float /*hp*/) { return 0; }
    void Set(int /*idx*/) {}

    engine::Delegate<void(float)> onExecute;  // never called
};

}  // namespace game
