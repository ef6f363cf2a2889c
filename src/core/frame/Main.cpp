/*
 * Connects the engine's component callbacks to the frame driver. The first component to be created
 * claims a static handle, and the later callbacks compare themselves with it, so duplicates stay
 * idle. When the claimed instance is destroyed, the quit event goes out before the wait for the
 * background jobs.
 */
#include "core/frame/Main.h"

#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Coroutine_Runner.h"
#include "core/frame/Updater.h"
#include "core/jobs/ThreadManager.h"
#include "core/util/Debuger.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Device.h"

namespace game {

Main& Main::Instance() {
    if (Main* instance = instance_.get()) return *instance;
    engine::SceneObject* owner = engine::SceneObject::Find("GameMain");
    if (owner == nullptr) {
        owner = &engine::SceneObject::Create("GameMain");
        owner->KeepAcrossScenes();
    }
    Main& made = owner->GetOrAdd<Main>();
    made.OnCreated();  // on an inactive object it has not woken yet
    return made;
}

void Main::OnCreated() {
    // Instance() calls this by hand and the engine may call it too, so a repeated call must change
    // nothing.
    if (instance_) return;
    instance_ = this;
    Owner().GetOrAdd<Coroutine_Runner>();
}

void Main::OnStarted() {
    if (instance_.get() == this) engine::Device::NeverSleep();
}

void Main::OnFrame() { Run(&Updater::OnUpdate); }
void Main::OnLateFrame() { Run(&Updater::OnLateUpdate); }

void Main::Run(void (Updater::*step)()) const {
    if (instance_.get() != this) return;
    try {
        (Updater::Instance().*step)();
    } catch (const std::exception& e) {
        Debuger::LogError(e);
    }
}

void Main::OnDestroyed() {
    if (instance_.get() != this) return;
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_QUIT_GAME);
    ThreadManager::Instance().WaitForStopped();
}

}  // namespace game
