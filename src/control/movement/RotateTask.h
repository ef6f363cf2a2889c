#pragma once

#include "core/events/DataPacket.h"
#include "engine/base/Delegate.h"
#include "engine/scene/Transform.h"

namespace game {

/// Turns a transform to an orientation over a given time. A request that arrives while a rotation
/// with a callback runs finishes that one and is itself dropped; one without a callback is
/// replaced.
class RotateTask {
public:
    using Callback = engine::Delegate<void(const DataPacket::Pointer&)>;

    /// Less than 10 degrees are done at once, inside the call.
    void Rotate(engine::Transform& trans, const engine::Quaternion& rot, float duration,
                const Callback& onCompAction, DataPacket::Pointer param);
    /// Until it faces the point.
    void Rotate(engine::Transform& trans, engine::Vector3 tgt, float duration,
                const Callback& onCompAction, DataPacket::Pointer param);
    /// Advances by one frame.
    void Update();

    bool IsRunning() const { return isRunning_; }

private:
    void Finish();

    engine::Handle<engine::Transform> turned_;
    engine::Quaternion from_ = engine::kNoRotation;
    engine::Quaternion to_ = engine::kNoRotation;
    float seconds_ = 0;
    float progress_ = 0;  // 0 to 1
    bool isRunning_ = false;
    Callback onComplete_;
    DataPacket::Pointer argument_;
};

}  // namespace game
