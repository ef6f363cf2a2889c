#pragma once

#include <memory>
#include <optional>
#include <string>

#include "actor/ILGhostComp.h"
#include "script/lua/ScriptCalls.h"

namespace game {

/// Stands in an actor's list for an object of a hot-update class that derives from "ILGhostComp".
/// It forwards "get_CompType", "InitComp" and "DisComp"; such a component gets no frame update. An
/// error in one of them is logged, and the actor's other components go on.
class ILGhostCompAdaptor final : public ILGhostComp {
public:
    /// From now on hot-update classes may derive from "ILGhostComp".
    static void Register();
    /// The module's object; null for a component of the core.
    static std::shared_ptr<engine::LuaTable> InstanceOf(const ILGhostComp& comp);

    explicit ILGhostCompAdaptor(HotfixObject instance);

    GhostCompType CompType() const override;
    void InitComp(int eid, game::Ghost* ghost) override;
    void DisComp() override;
    std::string Text() const override { return instance_.Text(); }
    bool IsNamed(const std::string& name) const override;

private:
    HotfixObject instance_;
    std::optional<std::string> className_;  // unless the class has a text of its own
    mutable HotfixMethod<std::optional<int>()> compType_{"get_CompType"};
    HotfixMethod<void(int, game::Ghost*)> initComp_{"InitComp"};
    HotfixMethod<void()> disComp_{"DisComp"};
};

}  // namespace game
