/*
 * Runs script files as components of scene objects, in one Lua environment that they share.
 * Initilize runs the file with a fresh module table and binds the table's callbacks, which the
 * component's own event methods then call, beginning with OnCreated. Names that a module lacks are
 * looked up in LuaBaseUI and then in the globals, so modules share functions but keep their own
 * definitions. The static methods give other code access to globals and to the modules of objects.
 */
#include "script/lua/LuaComponent.h"

#include <utility>

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "engine/base/Time.h"
#include "engine/lua/LuaStack.h"
#include "engine/scene/SceneObject.h"
#include "script/lua/LuaRequireManager.h"

namespace game {

// ---- the environment ----

engine::Lua& LuaComponent::luaEnv() {
    // Made on first use and not deleted, so the environment is still there for objects that are
    // destroyed late in the shutdown.
    static engine::Lua& environment = [&]() -> engine::Lua& {
        auto& made = *new engine::Lua;
        made.ExposeClasses("Core");
        return made;
    }();
    // Scripts may define GetData after the environment exists, so the search is repeated at each
    // request until it succeeds.
    if (!GetData) {
        if (const auto function = engine::LuaFunction::In(environment.Globals()->Get("GetData"))) {
            GetData = engine::Bind<decltype(GetData)>::FromFunction(function);
        }
    }
    return environment;
}

const LuaTable& LuaComponent::LuaBaseUITable() {
    static const LuaTable& table = [&]() -> const LuaTable& {
        engine::Lua& lua = luaEnv();
        const engine::Value global = lua.Globals()->Get("LuaBaseUI");
        const auto* given = global.If<LuaTable>();
        const LuaTable base = given != nullptr ? *given : lua.NewTable();
        // Two steps of __index chain the tables: for a name such as "print" a module asks the
        // base, and the base, lacking it, asks the globals.
        const LuaTable toGlobals = lua.NewTable();
        toGlobals->Set("__index", lua.Globals());
        base->SetMetatable(*toGlobals);
        base->Set("__index", base);
        return *new LuaTable(base);
    }();
    return table;
}

LuaTable LuaComponent::BeforeDoString() {
    LuaTable table = luaEnv().NewTable();
    table->SetMetatable(*LuaBaseUITable());
    return table;
}

LuaTable LuaComponent::DoLuaContext(LuaTable table, const std::string& luaFile) {
    const std::optional<std::string> text = LuaRequireManager::GetLuaContext(luaFile);
    if (!text) throw engine::LuaError("the script " + luaFile + " is not in the package");
    // The file runs with the module table as its environment, so functions that it defines as
    // globals end up in the module.
    luaEnv().Run(*text, LuaRequireManager::GetPathFileName(luaFile), table.get());
    return table;
}

void LuaComponent::LuaGC() { luaEnv().Collect(); }

// No value means that there is no such function; an empty list means that it ran and returned
// nothing. Errors pass on to the caller.
std::optional<engine::ValueList> LuaComponent::CallGlobalLuaFunction(
    const std::string& funcName, const engine::ValueList& args) {
    const auto function = engine::LuaFunction::In(GetLuaVariables(funcName));
    if (!function) return std::nullopt;
    return function->Call(args);
}

engine::Value LuaComponent::GetLuaVariables(const std::string& VariableName) {
    return luaEnv().Globals()->Get(VariableName);
}

engine::Value LuaComponent::GetLuaVariables(const engine::SceneObject& go,
                                            const std::string& VariableName) {
    const LuaTable module = GetLuaComponent(&go);
    if (!module) throw engine::BadValue("the object " + go.Name() + " has no script");
    return module->Get(VariableName);
}

engine::ValueList LuaComponent::GetLuaDataFromLuaTable(const engine::LuaTable& luaTable,
                                                       const engine::Value& key) {
    // For a table {a = 1, b = 2} the key "a" gives a list with 1, and a key whose text is empty
    // gives both values. A key that the table lacks gives a list with one null value.
    if (!key.Text().empty()) return {luaTable.Get(key)};
    engine::ValueList values;
    for (const auto& [each, value] : luaTable.Entries()) values.push_back(value);
    return values;
}

// ---- the component ----

void LuaComponent::Initilize(const std::string& luaFile) {
    filePath = luaFile;
    RunLuaFile(luaFile);
    if (!module_) return;
    // Set after the file has run, so code at the top level of the file cannot count on it, while
    // the callbacks can.
    module_->Set("gameObject", &Owner());
    const std::pair<const char*, engine::Action&> callbacks[] = {{"Awake", awake_},
                                                                 {"Start", start_},
                                                                 {"Update", update_},
                                                                 {"OnDestroy", onDestroy_},
                                                                 {"OnApplicationQuit", onQuit_},
                                                                 {"OnEnable", onEnable_},
                                                                 {"OnDisable", onDisable_}};
    for (const auto& [name, callback] : callbacks) {
        // The function is taken here once; replacing it in the module table later does not change
        // what the event calls.
        callback = engine::Bind<engine::Action>::From(module_->Get(name));
    }
}

void LuaComponent::RunLuaFile(const std::string& luaFile) {
    if (luaFile.empty()) return;
    module_ = BeforeDoString();
    // Comes before the script, which can then read these values while it loads.
    if (auto* source = Owner().Get<LuaModuleSource>()) source->FillModule(*module_);
    DoLuaContext(module_, luaFile);
}

void LuaComponent::RefreshScripts() {
    for (engine::Action* callback : {&awake_, &start_, &update_, &onDestroy_, &onQuit_}) {
        *callback = nullptr;
    }
    // With an empty filePath RunLuaFile returns at once, and without this line the old module
    // would stay.
    module_.reset();
    RunLuaFile(filePath);
    EventConnLua::Instance().SendEvent(EventNameDefine::EVENT_REFRESH_LUA_SCRIPTS);
}

std::optional<engine::ValueList> LuaComponent::CallLuaFunction(const std::string& funcName,
                                                               const engine::ValueList& args) {
    const auto function = module_ ? engine::LuaFunction::In(module_->Get(funcName)) : nullptr;
    if (!function) return std::nullopt;
    return function->Call(args);
}

void LuaComponent::onEvent(const engine::Args& param) {
    CallLuaFunction("onEvent", param ? *param : engine::ValueList());
}

LuaTable LuaComponent::GetLuaComponent(const engine::SceneObject* go) {
    const auto* component = go != nullptr ? go->Get<LuaComponent>() : nullptr;
    return component != nullptr ? component->module_ : nullptr;
}

LuaTable LuaComponent::AddLuaComponent(engine::SceneObject& go, const std::string& luaFile) {
    auto& component = go.Add<LuaComponent>();
    component.Initilize(luaFile);
    return component.module_;
}

void LuaComponent::OnCreated() {
    // Has to come before the call of awake_, which it binds.
    Initilize(std::string(filePath));
    awake_();
}
void LuaComponent::OnStarted() { start_(); }
void LuaComponent::OnEnabled() { onEnable_(); }
void LuaComponent::OnDisabled() { onDisable_(); }
void LuaComponent::OnQuit() { onQuit_(); }

void LuaComponent::OnFrame() {
    // Every component asks for the collector's step; one per frame is enough.
    static int steppedFrame = -1;
    engine::Lua& lua = luaEnv();
    if (std::exchange(steppedFrame, engine::Time::FrameCount()) != steppedFrame) lua.Step();
    update_();
}

void LuaComponent::OnDestroyed() {
    // Runs before the module is let go, so that the script's last callback still finds it through
    // the component.
    onDestroy_();
    module_.reset();
}

}  // namespace game
