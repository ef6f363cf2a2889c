/*
 * Registers the logger, the immediate event buses and the queued bus under the names that scripts
 * use. DescribeBuses does the work; the templates above it adapt the C++ buses, whose observers
 * are typed by payload, to script functions that accept any payload. What the immediate buses have
 * in common is described once, in DescribeBus, and each bus then adds its own methods.
 */
#include "core/events/BusBindings.h"

#include "core/events/EventConnLua.h"
#include "core/events/EventManager.h"
#include "core/events/EventMgr.h"
#include "core/events/GlobalEventListener.h"
#include "core/frame/GameManager.h"
#include "core/util/Debuger.h"
#include "core/util/LocalizedText.h"
#include "engine/lua/Describe.h"

namespace game {

namespace {

using engine::Describe;
using engine::Value;
using Function = std::shared_ptr<engine::LuaFunction>;

// ---- the logger ----

void Silence() {}

// The context is optional for scripts, since the registration below gives nullptr as its default;
// the two branches pick the matching overload of Debuger.
void LogError(const Value& message, const engine::Object* context) {
    if (context != nullptr) {
        Debuger::LogError(message.Text(), *context);
    } else {
        Debuger::LogError(message.Text());
    }
}

// Fills the placeholders first, so Debuger receives a finished text.
void LogErrorFormat(const std::string& format, const engine::ValueList& arguments) {
    Debuger::LogError(LocalizedText::Fill(format, arguments));
}

// ---- the immediate buses ----

// A script's function is one observer for all payloads, and gets what is sent.
template <class Bus, class Events>
void RegistEvent(Bus& bus, const Events& events, engine::GivenText owner,
                 const Function& observer) {
    // Passing the bus to a lambda that takes EventBus<H...> lets the compiler deduce its handler
    // types H from the base class. The expansion then makes one delegate per handler type, all
    // from the same script function, so a bus with a new payload form needs no change here.
    [&]<class... H>(EventBus<H...>& all) {
        all.RegistEvent(events, std::string(owner), engine::Bind<H>::FromFunction(observer)...);
    }(bus);
}

template <class Bus, class Events>
void RemoveEvent(Bus& bus, const Events& events, engine::GivenText owner,
                 const Function& observer) {
    // The delegates are built again from the function, as nothing is kept from RegistEvent. A
    // script therefore has to pass the function itself once more, together with the events and the
    // owner.
    [&]<class... H>(EventBus<H...>& all) {
        all.RemoveEvent(events, std::string(owner), engine::Bind<H>::FromFunction(observer)...);
    }(bus);
}

// Gives each combination of argument types a plain function whose address can be a template
// argument for Method.
template <class Bus, class... A>
void SendEvent(Bus& bus, const A&... arguments) {
    bus.SendEvent(arguments...);
}

template <class Bus>
Describe<Bus> DescribeBus(const char* name) {
    using Events = std::vector<int>;
    // Names that appear twice are overloads: one takes a single event number, the other a list of
    // them. The sends described here carry no payload.
    return Describe<Bus>(name)
        .template StaticProperty<&Bus::Instance>("Instance")
        .template Method<&RegistEvent<Bus, int>>("RegistEvent")
        .template Method<&RegistEvent<Bus, Events>>("RegistEvent")
        .template Method<&RemoveEvent<Bus, int>>("RemoveEvent")
        .template Method<&RemoveEvent<Bus, Events>>("RemoveEvent")
        .template Method<&SendEvent<Bus, int>>("SendEvent")
        .template Method<&SendEvent<Bus, Events>>("SendEvent")
        .template Method<&Bus::ClearAllEvent>("ClearAllEvent")
        .template Method<&Bus::Count>("Count");
}

// The first argument is always a single event number, so scripts can send a payload to one event
// at a time but not to a list.
template <class... A>
constexpr auto kSend = &SendEvent<EventManager, int, A...>;

}  // namespace

void DescribeBuses() {
    Describe<Debuger> debuger("Debuger");
    // Scripts can call these names, but all lead to Silence: nothing is logged or drawn, and a
    // failed Assert does not stop the script.
    for (const char* silent : {"Log", "LogFormat", "LogWarning", "LogWarningFormat", "LogException",
                               "Break", "Assert", "DrawLine", "DrawRay"}) {
        debuger.Static<&Silence>(silent);
    }
    debuger.Static<&LogError>("LogError", nullptr)
        .Static<&LogErrorFormat>("LogErrorFormat")
        .Static<&Debuger::PrintLog>("PrintLog")
        .Static<&Debuger::SaveLog>("SaveLog")
        .StaticProperty<&Debuger::LogSavePath>("LogSavePath")
        .StaticProperty<&Debuger::OnOff, &Debuger::SetOnOff>("OnOff")
        .StaticProperty<&Debuger::actionUpdown, &Debuger::SetActionUpdown>("actionUpdown")
        .StaticProperty<&Debuger::userName, &Debuger::SetUserName>("userName")
        .StaticProperty<&Debuger::charName, &Debuger::SetCharName>("charName")
        .StaticProperty<&Debuger::charID, &Debuger::SetCharID>("charID")
        .StaticProperty<&Debuger::channelID, &Debuger::SetChannelID>("channelID");

    using Long = std::int64_t;
    // Overloads with the same number of arguments differ only by type, as with Long, string and
    // Value for a single payload. Put new ones before the Value form, which would otherwise take
    // their calls.
    DescribeBus<EventManager>("EventManager")
        .Method<kSend<Long>>("SendEvent")
        .Method<kSend<Long, Long>>("SendEvent")
        .Method<kSend<Long, Long, Long>>("SendEvent")
        .Method<kSend<Long, Long, Long, Long>>("SendEvent")
        .Method<kSend<Long, Long, Long, std::string>>("SendEvent")
        .Method<kSend<std::string>>("SendEvent")
        .Method<kSend<std::string, std::string, Long, Long>>("SendEvent")
        .Method<kSend<Long, Long, std::string>>("SendEvent")
        .Method<kSend<Long, engine::Vector3>>("SendEvent")
        .Method<kSend<Value>>("SendEvent");  // the last: it takes whatever is left

    // Apart from the shared methods, scripts get PopDataPacket here; sends on this bus have no
    // payload overloads.
    DescribeBus<EventConnLua>("EventConnLua").Method<&EventConnLua::PopDataPacket>("PopDataPacket");

    // ---- the queued bus ----

    Describe<EventMgr>("EventMgr")
        .StaticProperty<&EventMgr::Instance>("Instance")
        .Method<&EventMgr::Init>("Init")
        .Method<&EventMgr::Count>("Count")
        .Method<&EventMgr::RegistEventListener>("RegistEventListener")
        .Method<&EventMgr::RemoveEventListener>("RemoveEventListener")
        .Method<&SendEvent<EventMgr, engine::Args>>("SendEvent")
        .Method<&EventMgr::OnUpdate>("OnUpdate")
        .Method<&EventMgr::Dispose>("Dispose");
    // A separate listener object with its own instance; scripts add and remove their listeners on
    // it and can call onEvent directly.
    Describe<GlobalEventListener>("GlobalEventListener")
        .StaticProperty<&GlobalEventListener::Instance>("Instance")
        .Method<&GlobalEventListener::AddEventListener>("AddEventListener")
        .Method<&GlobalEventListener::DelEventListener>("DelEventListener")
        .Method<&GlobalEventListener::onEvent>("onEvent");
}

}  // namespace game
