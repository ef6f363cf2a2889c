#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/base/Value.h"
#include "engine/lua/Lua.h"
#include "engine/scene/Component.h"

namespace game {

using LuaTable = std::shared_ptr<engine::LuaTable>;

/// A component beside a `LuaComponent` that has something to put into its module before the file
/// runs: a window gives the controls that its template names.
class LuaModuleSource {
public:
    virtual ~LuaModuleSource() = default;
    virtual void FillModule(const engine::LuaTable& module) = 0;
};

/// A component whose behaviour is a Lua file. The file runs into a module table of its own; the
/// functions "Awake", "Start", "Update", "OnEnable", "OnDisable", "OnDestroy" and
/// "OnApplicationQuit" that it defines are called when the engine calls the component. The class as
/// such holds the one Lua environment of the game.
class LuaComponent : public engine::Component {
public:
    // ---- the environment ----

    /// Made at the first read, and there until the process ends.
    static engine::Lua& luaEnv();
    /// The table "LuaBaseUI" of the scripts, from which every module inherits, and through it the
    /// globals.
    static const LuaTable& LuaBaseUITable();

    /// A new module table.
    static LuaTable BeforeDoString();
    /// Runs a file into a module table and gives the table back. Throws when there is no such file.
    static LuaTable DoLuaContext(LuaTable table, const std::string& luaFile);

    static void LuaGC();
    /// Nothing when there is no such function.
    static std::optional<engine::ValueList> CallGlobalLuaFunction(const std::string& funcName,
                                                                  const engine::ValueList& args);
    /// Null when there is none.
    static engine::Value GetLuaVariables(const std::string& VariableName);
    /// The same of an object's module. Throws when the object has none.
    static engine::Value GetLuaVariables(const engine::SceneObject& go,
                                         const std::string& VariableName);

    /// Every value of a table, or the one under `key` when that is not empty.
    static engine::ValueList GetLuaDataFromLuaTable(const engine::LuaTable& luaTable,
                                                    const engine::Value& key);
    /// Texts are UTF-8 on both sides.
    static std::string DefaultToUtf8(std::string str) { return str; }

    /// The scripts' global function for the messages that are routed to them, by message key; empty
    /// until they have defined it.
    static inline engine::Delegate<void(int)> GetData;

    // ---- the component ----

    std::string filePath;

    const LuaTable& LuaModule() const { return module_; }
    void SetLuaModule(LuaTable module) { module_ = std::move(module); }

    /// Runs the file and takes over the functions that the engine's calls go to.
    void Initilize(const std::string& luaFile);
    /// Runs the file into a new module table; nothing for an empty path.
    void RunLuaFile(const std::string& luaFile);
    /// Runs the creation callback again.
    void handAwake() { OnCreated(); }
    /// Loads the file anew in a running component, and tells whoever holds its module. The new
    /// module's functions are called by the engine after the next `Initilize`.
    void RefreshScripts();
    /// Nothing when the module has no such function.
    std::optional<engine::ValueList> CallLuaFunction(const std::string& funcName,
                                                     const engine::ValueList& args);
    /// The queued bus delivers here.
    void onEvent(const engine::Args& param);

    /// The module of the object's component; null when it has none.
    static LuaTable GetLuaComponent(const engine::SceneObject* go);
    static LuaTable AddLuaComponent(engine::SceneObject& go, const std::string& luaFile);

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void OnQuit() override;

private:
    LuaTable module_;
    engine::Action awake_, start_, update_, onDestroy_, onQuit_, onEnable_, onDisable_;
};

/// For objects whose script only loads something.
class LuaLoader : public LuaComponent {};

/// Marks the roots of the in-game user interface, so that they can be told apart.
class GameUILoad : public LuaComponent {};

/// A typed value that scripts pass around.
struct LuaValueInfo {
    std::string name;
    std::string valueType;
    std::string valueStr;
    bool isValue = false;
};

/// A table that an object of the client keeps and the scripts fill. It is made when they first read
/// it; `Member` is where the object has it.
template <auto Member>
struct KeptTable;
template <class T, LuaTable T::*Member>
struct KeptTable<Member> {
    static LuaTable Get(T& owner) {
        if (!(owner.*Member)) owner.*Member = LuaComponent::luaEnv().NewTable();
        return owner.*Member;
    }
    static void Set(T& owner, LuaTable table) { owner.*Member = std::move(table); }
};

}  // namespace game
