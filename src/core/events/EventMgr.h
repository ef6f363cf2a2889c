#pragma once

#include <mutex>
#include <optional>
#include <queue>
#include <unordered_map>
#include <vector>

#include "core/frame/Manager.h"
#include "engine/base/Value.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// The queued bus, and the only one for every thread. An event is an array with the event's id
/// first and the payload after it; once per frame all queued events go to the scene objects that
/// receive their id, as a call of "onEvent" with the whole array.
class EventMgr : public Manager<EventMgr> {
public:
    void Init(GameManager& manager) override;
    void Dispose() override {}

    /// Any thread.
    void SendEvent(engine::Args args);
    template <class... A>
    void SendEvent(int event, A... payload) {
        SendEvent(std::make_shared<engine::ValueList>(
            engine::ValueList{engine::Value(event), engine::Value(std::move(payload))...}));
    }

    void RegistEventListener(int key, engine::SceneObject* eventObject);
    void RemoveEventListener(int key, engine::SceneObject* eventObject);

    /// Delivers everything that is queued, also what is queued meanwhile. A receiver that is gone
    /// or inactive ends its event: those registered after it get nothing.
    void OnUpdate();

    /// The receivers of all ids.
    int Count() const;

    /// The id of an event; nothing when the array does not begin with a whole number.
    static std::optional<int> IdOf(const engine::Args& event);

private:
    friend class Singleton<EventMgr>;
    EventMgr() = default;

    /// The oldest queued event, or null.
    engine::Args Next();
    void Deliver(const engine::Args& event);

    std::unordered_map<int, std::vector<engine::Handle<engine::SceneObject>>> listeners_;
    std::mutex lock_;
    std::queue<engine::Args> events_;  // guarded by the lock
};

}  // namespace game
