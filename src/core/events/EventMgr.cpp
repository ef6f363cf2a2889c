/*
 * Takes events from any thread into a locked queue and empties it on the frame update, looking up
 * the receivers by id. The lock covers the queue alone, so listeners must be added and removed on
 * the thread that runs OnUpdate.
 */
#include "core/events/EventMgr.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <utility>

#include "core/frame/Updater.h"

namespace game {

void EventMgr::Init(GameManager&) {
    Updater::Instance().onUpdate.Add(engine::Action::To<&EventMgr::OnUpdate>(this));
}

void EventMgr::SendEvent(engine::Args args) {
    // A null in the queue would look like its end to OnUpdate and stop delivery early.
    if (!args || args->empty()) return;
    const std::lock_guard lock(lock_);
    events_.push(std::move(args));
}

void EventMgr::RegistEventListener(int key, engine::SceneObject* eventObject) {
    auto& listeners = listeners_[key];
    if (std::ranges::find(listeners, eventObject) == listeners.end())
        listeners.emplace_back(eventObject);
}

void EventMgr::RemoveEventListener(int key, engine::SceneObject* eventObject) {
    std::erase(listeners_[key], eventObject);
}

void EventMgr::OnUpdate() {
    while (const engine::Args event = Next()) Deliver(event);
}

engine::Args EventMgr::Next() {
    // Held only while one event is taken out, so a receiver can call SendEvent during delivery
    // without blocking on this non-recursive mutex.
    const std::lock_guard lock(lock_);
    if (events_.empty()) return nullptr;
    engine::Args event = std::move(events_.front());
    events_.pop();
    return event;
}

void EventMgr::Deliver(const engine::Args& event) {
    const std::optional<int> id = IdOf(event);
    if (!id || !listeners_.contains(*id)) return;
    // With the copy, a receiver removed during this event is still called, and one added waits for
    // the next.
    const auto listeners = listeners_[*id];  // a receiver may change the list
    for (const auto& listener : listeners) {
        engine::SceneObject* object = listener.get();
        if (object == nullptr || !object->ActiveInHierarchy()) return;
        object->SendMessage("onEvent", std::array{engine::Value(event)});
    }
}

int EventMgr::Count() const {
    std::size_t count = 0;
    for (const auto& [id, listeners] : listeners_) count += listeners.size();
    return static_cast<int>(count);
}

std::optional<int> EventMgr::IdOf(const engine::Args& event) {
    if (!event || event->empty()) return std::nullopt;
    // Parsing the text form lets the number 12 and the text "12" both give the id 12.
    return engine::ParseInt(event->front().Text());
}

}  // namespace game
