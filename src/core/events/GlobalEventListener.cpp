/*
 * Stands as a single receiver per id on the queued bus and passes each event on to its own
 * callbacks. Its registration there follows the callbacks: made with the first, withdrawn with the
 * last.
 */
#include "core/events/GlobalEventListener.h"

#include "core/events/EventMgr.h"
#include "core/util/Debuger.h"
#include "engine/scene/SceneObject.h"

namespace game {

void GlobalEventListener::AddEventListener(int enumEventName,
                                           const GlobalEventHandler& callbackAction,
                                           const std::string& strClassName) {
    RegistEvent(enumEventName, strClassName, callbackAction);
    // False when an empty callback was ignored and the id has no other; repeated registration is
    // harmless, as EventMgr lists an object once per id.
    if (HasObservers(enumEventName)) {
        EventMgr::Instance().RegistEventListener(enumEventName, &Owner());
    }
}

void GlobalEventListener::DelEventListener(int enumEventName,
                                           const GlobalEventHandler& callbackAction,
                                           const std::string& strClassName) {
    RemoveEvent(enumEventName, strClassName, callbackAction);
    if (!HasObservers(enumEventName)) {
        EventMgr::Instance().RemoveEventListener(enumEventName, &Owner());
    }
}

void GlobalEventListener::onEvent(const engine::Args& param) {
    const std::optional<int> event = EventMgr::IdOf(param);
    // The bus also finds receivers by an id that came as text; callbacks hear numbers only.
    if (!event || param->front().Is<std::string>()) return;
    try {
        Run<GlobalEventHandler>(*event, param);
    } catch (const std::exception& e) {
        Debuger::LogErrorFormat("[全局事件出错，请检查观察者对象是否被销毁\n{0}", e.what());
    }
}

}  // namespace game
