#include "combat/commands/ActionUtils.h"

#include <array>

#include "combat/commands/AttackTargetAction.h"
#include "combat/commands/AutoGuajiAction.h"
#include "combat/commands/ExecuteAction.h"
#include "combat/commands/ILActionDerive.h"
#include "core/util/Debuger.h"
#include "script/hotfix/HotfixBase.h"

namespace game {

namespace {

std::string NameOfKey(int key) {
    constexpr std::array kNames = {"Uninitialized", "FindTarget", "AttackTarget", "AutoGuaji",
                                   "HandleQuest",   "Execute",    "TestIlr"};
    const auto index = static_cast<std::size_t>(key);
    return index < kNames.size() ? kNames[index] : std::to_string(key);
}

}  // namespace

std::unique_ptr<Behaviours> ActionUtils::CreateBehaviours(int key, int dpIdx,
                                                          const std::string& actionName) {
    const std::string name = actionName.empty() ? NameOfKey(key) : actionName;
    if (name == "AttackTarget") return std::make_unique<AttackTargetAction>(key, dpIdx);
    if (name == "AutoGuaji") return std::make_unique<AutoGuajiAction>(key, dpIdx);
    if (name == "Execute") return std::make_unique<ExecuteAction>(key, dpIdx);

    const auto& module = HotfixBase::Instance().appDomain();
    if (!module) return nullptr;
    try {
        std::unique_ptr<Behaviours> command = module->CreateAs<ILActionDerive>(name);
        command->Initialize(key, dpIdx);
        return command;
    } catch (const engine::LuaError& failure) {
        Debuger::LogError(failure);
        return nullptr;
    }
}

}  // namespace game
