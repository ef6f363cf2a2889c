#pragma once

#include <set>
#include <string>

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"

namespace game {

/// The frame driver: ordered channels of callbacks, so that the order of the whole client's frame
/// is fixed in one place. A channel that changes while it runs takes the change from its next run
/// on; an exception ends the rest of the frame's channels.
class Updater : public Singleton<Updater> {
public:
    using Channel = engine::Multicast<void()>;

    /// Real seconds between two slow updates of an actor.
    static constexpr float GhostSlowDeltaTime = 0.1f;

    /// The frame: one posted action, then the channels in the order below.
    void OnUpdate();
    void OnLateUpdate();

    Channel onSysUpdate;       // camera and the player's own movement
    Channel onUpdate;          // everything general
    Channel onGhostUpdate;     // one entry per living actor
    Channel onHPFlyNumUpdate;  // damage numbers
    Channel onNoticeUpdate;    // notices
    Channel onLateUpdate;

    /// Named registrations: a second add under a name that is taken does nothing.
    void AddUpdate(const std::string& type, engine::Action action);
    void RemoveUpdate(const std::string& type, const engine::Action& action);
    void AddLateUpdate(const std::string& type, engine::Action action);
    void RemoveLateUpdate(const std::string& type, const engine::Action& action);

    /// Seconds spent in each channel since somebody last read and zeroed them.
    float totalUpdateTime = 0;
    float totalGhostUpdateTime = 0;
    float totalHPFlyNumUpdateTime = 0;
    float totalNoticeUpdateTime = 0;
    float totalLastUpdateTime = 0;

private:
    friend class Singleton<Updater>;
    Updater() = default;

    std::set<std::string> setUpdateList_;
    std::set<std::string> setLateUpdateList_;
};

}  // namespace game
