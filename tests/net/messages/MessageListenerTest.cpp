/*
 * Loads a Lua class into a hotfix domain, lets it put an instance into the injected NetworkFunc
 * field, and checks that calls of the C++ delegate reach that instance.
 */
#include <gtest/gtest.h>

#include "net/socket/NetManager.h"
#include "script/hotfix/HotfixDomain.h"
#include "script/hotfix/HotfixInjectionAttribute.h"
#include "script/lua/LuaComponent.h"

namespace game {
namespace {

TEST(MessageListener, AnObjectOfTheHotUpdateModuleGetsEveryMessage) {
    HotfixDomain domain;
    domain.Load(R"(
        local Counter = class("Hotfix.Counter", "HotfixImpl.FuncWithByteMsgPacket")
        local sum = 0
        function Counter:Invoke(category, packet) sum = sum + category end
        function Counter.Sum() return sum end
        for _, field in ipairs(HotfixInjectionAttribute.All()) do
            if field.Value == "NetworkFunc" then _G[field.ClassName][field.FieldName] = Counter() end
        end)");
    const auto sum = domain.GetStaticMethod("Hotfix.Counter", "Sum", 0);
    // The packet may be null since Invoke never touches it; categories 4 and 5 make the 9 that Sum
    // returns.
    NetManager::m_NetworkFunc(4, nullptr);
    NetManager::m_NetworkFunc(5, nullptr);
    EXPECT_EQ(sum->Run().Text(), "9");
    // Clearing the field from Lua must empty the static C++ delegate too.
    LuaComponent::luaEnv().Run("Core.NetManager.m_NetworkFunc = nil", "test");
    EXPECT_FALSE(NetManager::m_NetworkFunc);
}

}  // namespace
}  // namespace game
