#pragma once

#include "engine/scene/Component.h"

namespace game {

class Updater;

/// The one component through which the engine drives the client. It stands on "GameMain", and the
/// first one to wake is the instance for the rest of the process; any other does nothing.
class Main : public engine::Component {
public:
    /// Finds or makes "GameMain" when nobody has asked before.
    static Main& Instance();

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;
    /// Of the instance: the process ends, and all background jobs with it.
    void OnDestroyed() override;

private:
    /// A step of the frame driver. What it throws is logged, and the next frame runs normally.
    void Run(void (Updater::*step)()) const;

    static inline engine::Handle<Main> instance_;
};

}  // namespace game
