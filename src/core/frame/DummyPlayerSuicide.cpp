/*
 * Skips its first frame, then subtracts frame time from the lifetime and destroys the owner at
 * zero.
 */
#include "core/frame/DummyPlayerSuicide.h"

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

namespace game {

void DummyPlayerSuicide::OnFrame() {
    if (!std::exchange(hasRun_, true)) return;
    m_fLife -= engine::Time::Frame();
    if (m_fLife <= 0) engine::Destroy(&Owner());
}

}  // namespace game
