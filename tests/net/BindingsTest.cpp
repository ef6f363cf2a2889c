#include <gtest/gtest.h>

#include <memory>

#include "engine/base/Class.h"
#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"
#include "net/messages/Records.h"
#include "net/socket/NetManager.h"
#include "net/socket/NetWorkUtils.h"

namespace game {
namespace {

TEST(NetBindings, ScriptsWriteAndReadMessages) {
    engine::Lua lua;
    lua.ExposeClasses("Core");
    const engine::ValueList results = lua.Run(R"(
        local net = Core
        local utils = net.NetWorkUtils
        utils.CreateMsg(utils.LuaMakeId(net.Msg.MC_Scene, 48))
        utils.Push_uint16(65535)
        utils.Push_int16(1)
        utils.Push_int16(-3)
        utils.Push_string("é")
        utils.msgGet = utils.msgSend
        utils.msgGet:BeginReadData()
        return utils.Pop_uint16(), utils.Pop_int16(), utils.Pop_int16(), utils.Pop_string(),
               utils.Pop_string()
    )",
                                              "test");
    NetWorkUtils::SendMsg();
    NetWorkUtils::SendMsg();  // nothing is begun
    NetWorkUtils::Push_int8(1);
    NetWorkUtils::msgGet = nullptr;
    ASSERT_EQ(results.size(), 5u);
    EXPECT_EQ(results[0].Number<int>(), 65535);
    EXPECT_EQ(results[2].Number<int>(), -3);
    EXPECT_EQ(results[3].Text(), "é");
    EXPECT_TRUE(results[4].IsNull());
}

TEST(NetBindings, ACopyIsIndependent) {
    const auto server = std::make_shared<SvrInfo>(SvrInfo{.serverId = 7, .serverName = "Home"});
    const engine::SharedRecord record{server, &engine::Class::Of<SvrInfo>()};
    const engine::Value copied =
        NetWorkUtils::DeepCopyByBin(engine::Value::List({record, record, 5}));
    server->serverName = "Fair";

    const engine::ValueList& list = **copied.If<engine::Args>();
    ASSERT_EQ(list.size(), 3u);
    EXPECT_EQ(list[0], list[1]) << "it is one server, as before";
    const auto* copy = static_cast<const SvrInfo*>(list[0].If<engine::SharedRecord>()->data.get());
    EXPECT_EQ(copy->serverId, 7);
    EXPECT_EQ(copy->serverName, "Home");
    EXPECT_EQ(list[2], engine::Value(5));

    engine::Lua lua;
    lua.ExposeClasses("Core");
    EXPECT_THROW(lua.Run("Core.NetWorkUtils.DeepCopyByBin({})", "test"), engine::LuaError);
}

TEST(NetBindings, RoutinesStartByTheirNames) {
    engine::SceneObject& object = engine::SceneObject::Create("GameMain");
    NetManager& net = object.Add<NetManager>();
    net.m_nSendDataInMinute = 5;
    EXPECT_TRUE(net.StartRoutine("UpdateNetState").IsRunning());
    EXPECT_EQ(net.m_nSendDataInMinute, 0);
    EXPECT_TRUE(net.StartRoutine("sendPing").IsRunning());
    engine::DestroyNow(&object);
    engine::DeletePending();
}

}  // namespace
}  // namespace game
