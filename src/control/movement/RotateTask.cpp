#include "control/movement/RotateTask.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/base/Time.h"

namespace game {

void RotateTask::Rotate(engine::Transform& trans, const engine::Quaternion& rot, float duration,
                        const Callback& onCompAction, DataPacket::Pointer param) {
    if (onComplete_) return Finish();
    turned_ = &trans;
    from_ = trans.Rotation();
    to_ = glm::dot(from_, rot) < 0 ? -rot : rot;  // the shorter way round
    seconds_ = duration;
    progress_ = 0;
    isRunning_ = true;
    onComplete_ = onCompAction;
    argument_ = std::move(param);
    if (engine::AngleBetween(from_, to_) < 10) Finish();
}

void RotateTask::Rotate(engine::Transform& trans, engine::Vector3 tgt, float duration,
                        const Callback& onCompAction, DataPacket::Pointer param) {
    const engine::Vector3 direction = tgt - trans.Position();
    Rotate(trans,
           direction == engine::Vector3(0) ? trans.Rotation() : engine::LookRotation(direction),
           duration, onCompAction, std::move(param));
}

void RotateTask::Update() {
    if (!isRunning_) return;
    progress_ = seconds_ > 0 ? progress_ + engine::Time::Frame() / seconds_ : 1;
    if (progress_ >= 1 || !turned_) return Finish();
    turned_->SetRotation(glm::normalize(from_ * (1 - progress_) + to_ * progress_));
}

void RotateTask::Finish() {
    if (turned_) turned_->SetRotation(to_);
    isRunning_ = false;
    // The callback may start the next rotation.
    const Callback callback = std::exchange(onComplete_, nullptr);
    callback(std::exchange(argument_, nullptr));
}

}  // namespace game
