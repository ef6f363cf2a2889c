#pragma once

#include <string>

#include "core/events/EventBus.h"
#include "engine/base/Value.h"
#include "engine/scene/Component.h"

namespace game {

using GlobalEventHandler = engine::Delegate<void(const engine::Args&)>;

/// Receives on the queued bus for many and hands each event, as the whole array, to the callbacks
/// that are registered for its id. Scripts use it.
class GlobalEventListener : public engine::Component, private EventBus<GlobalEventHandler> {
public:
    /// The one that woke last, or null.
    static GlobalEventListener* Instance() { return instance_.get(); }

    /// A second callback of one name for one id is ignored.
    void AddEventListener(int enumEventName, const GlobalEventHandler& callbackAction,
                          const std::string& strClassName);
    void DelEventListener(int enumEventName, const GlobalEventHandler& callbackAction,
                          const std::string& strClassName);

    void onEvent(const engine::Args& param);

    void OnCreated() override { instance_ = this; }

private:
    static inline engine::Handle<GlobalEventListener> instance_;
};

}  // namespace game
