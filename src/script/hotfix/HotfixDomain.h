#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Object.h"
#include "engine/lua/Lua.h"
#include "script/hotfix/HotfixObject.h"
#include "script/hotfix/ILMethod.h"

namespace game {

/// One load of the hot-update module: Lua classes in an environment of their own. Whoever holds an
/// object, a method or a callback of it keeps it alive, also when another load has taken its place.
/// docs/scripting.md shows how such classes are written.
class HotfixDomain {
public:
    HotfixDomain();

    /// Runs the files of a module. Throws what they throw.
    void Load(std::string_view module);

    /// Throws for a class that the module does not have.
    std::shared_ptr<engine::LuaTable> GetType(const std::string& className) const;
    std::vector<std::shared_ptr<engine::LuaTable>> GetTypes() const;

    /// A method of the class as such, its own or an inherited one that takes so many arguments. The
    /// class must be there; the method may be missing.
    std::shared_ptr<IStaticMethod> GetStaticMethod(const std::string& className,
                                                   const std::string& name, int paramCount) const;

    /// A new object, made without arguments. Not for classes that derive from a core class.
    HotfixObject Create(const std::string& className) const;

    /// A new object of a class that derives from the core class `Base`, in the form in which the
    /// core uses it. Throws when the class does not.
    template <class Base>
    std::unique_ptr<Base> CreateAs(const std::string& className) const {
        std::unique_ptr<engine::Object> made = CreateWrapped(className);
        auto* wanted = dynamic_cast<Base*>(made.get());
        if (wanted == nullptr) throw engine::LuaError(className + " derives from another class");
        static_cast<void>(made.release());
        return std::unique_ptr<Base>(wanted);
    }

    /// What listens in the core's marked fields now, and how it gets there again.
    static engine::Value Listeners();
    static void PutBack(const engine::Value& listeners);

    /// Makes the core object that stands for one of the module: a subclass of the core class that
    /// hands its overridable operations on with `HotfixMethod`.
    using Adaptor = std::function<std::unique_ptr<engine::Object>(const HotfixObject& instance)>;
    /// From now on hot-update classes may derive from the core class of that name.
    static void RegisterAdaptor(const std::string& baseName, Adaptor adaptor);

private:
    std::unique_ptr<engine::Object> CreateWrapped(const std::string& className) const;

    std::shared_ptr<engine::LuaTable> environment_;
    std::shared_ptr<engine::LuaTable> types_;  // by name
};

}  // namespace game
