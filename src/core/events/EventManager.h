#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "core/events/EventBus.h"
#include "core/frame/Singleton.h"
#include "core/util/Debuger.h"
#include "engine/base/Value.h"

namespace game {

// The payload shapes of `EventManager`.
using EventHandler = engine::Delegate<void()>;
using EventHandler1 = engine::Delegate<void(std::int64_t)>;
using EventHandler2 = engine::Delegate<void(std::int64_t, std::int64_t)>;
using EventHandler3 = engine::Delegate<void(std::int64_t, std::int64_t, std::int64_t)>;
using EventHandler4 =
    engine::Delegate<void(std::int64_t, std::int64_t, std::int64_t, std::int64_t)>;
using EventHandler5 =
    engine::Delegate<void(std::int64_t, std::int64_t, std::int64_t, const std::string&)>;
using EventHandler6 = engine::Delegate<void(const engine::Value&)>;
using EventHandler7 = engine::Delegate<void(const std::string&)>;
using EventHandler8 =
    engine::Delegate<void(const std::string&, const std::string&, std::int64_t, std::int64_t)>;
using EventHandler9 = engine::Delegate<void(std::int64_t, std::int64_t, const std::string&)>;
using EventHandler10 = engine::Delegate<void(std::int64_t, const engine::Vector3&)>;

/// The immediate bus of the client's own code. A sender names an event and passes a payload; the
/// observers of that event whose type has the payload's shape run at once, on the sender's thread.
/// One that throws is logged and ends the send; the sender sees nothing of it.
class EventManager : public Singleton<EventManager>,
                     public EventBus<EventHandler, EventHandler1, EventHandler2, EventHandler3,
                                     EventHandler4, EventHandler5, EventHandler6, EventHandler7,
                                     EventHandler8, EventHandler9, EventHandler10> {
public:
    /// Any whole number travels as a 64-bit one; nothing else turns into it.
    struct Long {
        template <std::integral T>
            requires(!std::same_as<T, bool>)
        Long(T given) : value(static_cast<std::int64_t>(given)) {}

        std::int64_t value;
    };

    void SendEvent(int enumEventName) { Send<EventHandler>(enumEventName); }
    void SendEvent(int enumEventName, Long datax) {
        Send<EventHandler1>(enumEventName, datax.value);
    }
    void SendEvent(int enumEventName, Long datax, Long datay) {
        Send<EventHandler2>(enumEventName, datax.value, datay.value);
    }
    void SendEvent(int enumEventName, Long datax, Long datay, Long dataz) {
        Send<EventHandler3>(enumEventName, datax.value, datay.value, dataz.value);
    }
    void SendEvent(int enumEventName, Long datax, Long datay, Long dataz, Long datau) {
        Send<EventHandler4>(enumEventName, datax.value, datay.value, dataz.value, datau.value);
    }
    void SendEvent(int enumEventName, Long datax, Long datay, Long dataz,
                   const std::string& datas) {
        Send<EventHandler5>(enumEventName, datax.value, datay.value, dataz.value, datas);
    }
    /// What is neither a whole number nor a text is boxed.
    template <class T>
        requires(!std::convertible_to<T, Long> && !std::convertible_to<T, std::string>)
    void SendEvent(int enumEventName, T datax) {
        Send<EventHandler6>(enumEventName, engine::Value(std::move(datax)));
    }
    void SendEvent(int enumEventName, const std::string& datax) {
        Send<EventHandler7>(enumEventName, datax);
    }
    void SendEvent(int enumEventName, const std::string& datax, const std::string& datay,
                   Long dataz, Long data) {
        Send<EventHandler8>(enumEventName, datax, datay, dataz.value, data.value);
    }
    void SendEvent(int enumEventName, Long datax, Long datay, const std::string& dataz) {
        Send<EventHandler9>(enumEventName, datax.value, datay.value, dataz);
    }
    void SendEvent(int enumEventName, Long datax, const engine::Vector3& pos) {
        Send<EventHandler10>(enumEventName, datax.value, pos);
    }

    /// Each of them without a payload.
    void SendEvent(const std::vector<int>& enumEvents) {
        for (const int event : enumEvents) SendEvent(event);
    }

private:
    friend class Singleton<EventManager>;
    EventManager() = default;

    template <class H, class... A>
    void Send(int enumEventName, const A&... payload) {
        try {
            Run<H>(enumEventName, payload...);
        } catch (const std::exception& e) {
            Debuger::LogError(e);
        }
    }
};

}  // namespace game
