#include "render/materials/afterimages/CanYing.h"

#include <utility>

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

namespace game {

void CanYing::Run(float delay, float playtime, float snapshotInterval, float life,
                  std::string shader) {
    CollectRenderers();
    const float now = engine::Time::Game();
    lastSnapshotTime_ = now;
    startTime_ = now + delay;
    endTime_ = now + playtime;
    interval = snapshotInterval;
    lifeCycle = life;
    shaderName = std::move(shader);
}

void CanYing::OnFrame() {
    const float now = engine::Time::Game();
    if (now > endTime_) {
        engine::Destroy(this);
    } else if (now >= startTime_ && now - lastSnapshotTime_ > interval) {
        lastSnapshotTime_ = now;
        TakeSnapshot(lifeCycle);
    }
}

}  // namespace game
