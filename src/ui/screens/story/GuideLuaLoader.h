#pragma once

#include <optional>
#include <string>

#include "script/lua/LuaComponent.h"

namespace game {

/// Hosts a script of the tutorial, and lets others call into its module.
template <class Self>
class GuideScriptHost : public LuaComponent {
public:
    static Self* _instance() { return instance_.get(); }

    /// Nothing when the module has no such function.
    std::optional<engine::ValueList> getDataForLua(const std::string& funcName,
                                                   const engine::ValueList& param) {
        return CallLuaFunction(funcName, param);
    }

    void OnCreated() override {
        LuaComponent::OnCreated();
        instance_ = static_cast<Self*>(this);
    }

private:
    static inline engine::Handle<Self> instance_;
};

/// Runs the steps.
class GuideLuaLoader final : public GuideScriptHost<GuideLuaLoader> {};
/// Fills the overlay.
class GuideWindowLuaLoader final : public GuideScriptHost<GuideWindowLuaLoader> {};

}  // namespace game
