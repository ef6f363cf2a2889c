/*
 * Holds at most one script extension at a time. Init connects the handlers to the scene events; a
 * completed load stores the table that the scripts give, and the start of the next change takes it
 * out and ends it. Script errors are caught on the way, so that other listeners still get the
 * event.
 */
#include "script/lua/GlobalManager.h"

#include <utility>

#include "core/events/EventNameDefine.h"
#include "core/util/Attempt.h"
#include "script/lua/LuaComponent.h"

namespace game {

namespace {

/// Calls a function of the extension, if it has it. An error in it is logged: others wait for the
/// same event.
void Call(const engine::LuaTable& extension, const char* name, const engine::ValueList& arguments) {
    if (const auto function = engine::LuaFunction::In(extension.Get(name))) {
        Attempt([&] { function->Call(arguments); });
    }
}

}  // namespace

void GlobalManager::Init(GameManager&) {
    using Handler = EventConnLuaHandler;
    events_.AddEvent(EventNameDefine::EVENT_SCENE_LOAD_COMPELTE,
                     Handler::To<&GlobalManager::OnSceneChangeCompleted>(this));
    events_.AddEvent(EventNameDefine::EVENT_SCENE_START_CHANGE,
                     Handler::To<&GlobalManager::OnSceneStartChange>(this));
    events_.AddEvent(EventNameDefine::EVENT_SCENE_TYPE_CHANGED,
                     Handler::To<&GlobalManager::OnSecenTypeChanged>(this));
}

void GlobalManager::Dispose() { events_.HandleEvent(false); }

void GlobalManager::OnSceneChangeCompleted(const DataPacket::Pointer&) {
    const std::int32_t scene = sceneId();
    // Cleared first, so that a failed or empty answer does not leave the table of an earlier scene
    // in place.
    onExtension_.reset();
    const auto results = Attempt([&] {
        return LuaComponent::CallGlobalLuaFunction("DoInstanceExt", {scene, false});
    });
    // `results` has no value after an error or without the function; the list in it is empty when
    // the function returns nothing.
    if (!results || results->empty()) return;
    if (const auto* extension = results->front().If<LuaTable>()) {
        onExtension_ = *extension;
        Call(*onExtension_, "OnFunc", {scene});
    }
}

void GlobalManager::OnSceneStartChange(const DataPacket::Pointer&) {
    // Taken out before the call, so a second start event finds nothing and does not run "Dispose"
    // again. The local pointer keeps the table alive meanwhile.
    if (const LuaTable extension = std::exchange(onExtension_, nullptr)) {
        Call(*extension, "Dispose", {});
    }
}

}  // namespace game
