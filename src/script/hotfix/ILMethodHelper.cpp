/*
 * Turns class, object and method names into handles that can be called. Both ways first require a
 * loaded domain. A static handle then goes into the shared staticMethods_, while an instance
 * handle is made new for each request because it holds its receiver.
 */
#include "script/hotfix/ILMethodHelper.h"

#include "core/util/Debuger.h"
#include "script/hotfix/HotfixBase.h"
#include "script/hotfix/HotfixDomain.h"

namespace game {

std::shared_ptr<IStaticMethod> ILMethodHelper::GetILStaticMethod(const std::string& className,
                                                                 const std::string& funcName,
                                                                 std::int16_t paramCount) {
    const auto domain = HotfixBase::Instance().appDomain();
    if (!domain) {
        Debuger::LogErrorFormat("get ilstatic func faild. hotfix domain is invalid! funcName : {0}",
                                funcName);
        return nullptr;
    }
    // The reference stays valid while the domain searches, as a std::map does not move its
    // entries. If the search throws, the entry stays null and the next request tries again. Once a
    // handle is kept, paramCount no longer matters.
    std::shared_ptr<IStaticMethod>& known = staticMethods_[className][funcName];
    if (!known) known = domain->GetStaticMethod(className, funcName, paramCount);
    return known;
}

std::shared_ptr<IInstanceMethod> ILMethodHelper::GetILInstanceMethod(const HotfixObject& instance,
                                                                     const std::string& funcName,
                                                                     std::int16_t paramCount) {
    if (!HotfixBase::Instance().appDomain()) {
        Debuger::LogErrorFormat(
            "get ilinstance func faild. hotfix domain is invalid! funcName : {0}", funcName);
        return nullptr;
    }
    if (!instance) {
        Debuger::LogErrorFormat("instance is null! funcName : {0}", funcName);
        return nullptr;
    }
    auto method = instance.FindMethod(funcName, paramCount);
    // Checked here, as ILMethod would accept a null function and fail only when it runs.
    if (!method) return nullptr;
    return std::make_shared<IInstanceMethod>(funcName, std::move(method), paramCount,
                                             instance.Instance());
}

}  // namespace game
