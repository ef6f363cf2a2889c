#pragma once

#include <vector>

#include "engine/base/Delegate.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// The lifetime of an effect, and how much of it is shown: at each start it switches on as many of
/// its detail levels as the frame rate allows. Parts that are in no level are always shown.
class DestroyForTime final : public engine::Component {
public:
    using OnDestroyEffect = engine::Delegate<void(engine::SceneObject* go, bool forceDistroy)>;
    using Parts = std::vector<engine::Handle<engine::SceneObject>>;

    /// What ends every effect; the effect manager's, which takes it back into the pool.
    static inline OnDestroyEffect monDestroyEffect;
    static void SetDestroyEffect(OnDestroyEffect onDestroyEffect, bool forceDistroy);

    // Shown down to 15, 4, 3 and 2 frames a second below `DefaultFps`.
    Parts EffectBase;
    Parts EffectLevel1;
    Parts EffectLevel2;
    Parts EffectLevel3;
    int DefaultFps = 30;  // the engine's frame limit from the first frame on
    float time = 0.1f;    // seconds of game time
    float timeMultiplier = 1;
    bool mbRemove = false;  // the end has been reported
    float fStartTime = 0;

    /// Chooses the detail levels, and drops the callbacks that were added.
    void OnStart();
    /// Hides all levels.
    void Init();
    static void ChangeVisible(const Parts& objs, bool IsBase);
    static void ChangeInVisible(const Parts& objs);
    static float CurrentFps();

    /// Reports the end; without a callback it destroys the object.
    void Clear();
    /// Ends it now.
    void Suicide();
    /// Starts the lifetime again.
    void Reset();
    void DestroyWithoutCallback();
    /// Runs at the next end, after the shared one.
    void SetDestroyEffectCallBack(OnDestroyEffect callback);

    void OnCreated() override { OnStart(); }
    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    void ReportEnd();

    engine::Multicast<void(engine::SceneObject*, bool)> finishedCallback_;
};

}  // namespace game
