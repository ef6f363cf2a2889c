/*
 * Passes the module's questions about its classes to the current domain. Each call goes through
 * Domain(), which fetches it anew and throws while there is none, so the methods need no null
 * check of their own.
 */
#include "script/hotfix/ILHelper.h"

#include "script/hotfix/HotfixBase.h"

namespace game {

namespace {

const HotfixDomain& Domain() {
    // While the first load runs there is none yet.
    if (const auto& domain = HotfixBase::Instance().appDomain()) return *domain;
    throw engine::LuaError("the hot-update module is not loaded");
}

}  // namespace

std::vector<std::shared_ptr<engine::LuaTable>> ILHelper::GetILTypes() {
    return Domain().GetTypes();
}
std::shared_ptr<engine::LuaTable> ILHelper::GetILType(const std::string& typeStr) {
    return Domain().GetType(typeStr);
}
std::shared_ptr<engine::LuaTable> ILHelper::PType_CreateInstance(const std::string& typeName) {
    return Domain().Create(typeName).Instance();
}

}  // namespace game
