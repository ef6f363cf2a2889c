/*
 * Registers the network classes, their records and the message categories under the names by which
 * scripts reach them. DescribeNet is the entry point and calls the other describing functions.
 * Most entries bind a member directly; small free functions step in where a script's arguments
 * need bounding or where a listener has to be wrapped. The one piece of state here is the script's
 * message listener, which the hook in NetManager calls through a closure.
 */
#include "net/Bindings.h"

#include "engine/lua/Describe.h"
#include "net/messages/MsgPacket.h"
#include "net/messages/MsgPacketMgr.h"
#include "net/messages/Records.h"
#include "net/socket/NetManager.h"
#include "net/socket/NetWorkUtils.h"
#include "net/web/WebBindings.h"
#include "script/hotfix/HotfixInjectionAttribute.h"
#include "script/lua/ScriptCalls.h"

namespace game {

namespace {

using engine::Describe;

// Registered below as a method of MsgPacket, with the packet as its first parameter. It bounds the
// length before the member sees the bytes: of 8 bytes, a length of 5 passes on 5, a length of 20
// passes on all 8, since substr stops at the end, and -1 passes on none.
void CopyData(MsgPacket& packet, std::string_view bytes, std::int32_t length, bool isEncryptHead) {
    packet.CopyData(bytes.substr(0, static_cast<std::size_t>(std::max(length, 0))), isEncryptHead);
}

/// The size is only a first guess, since a packet grows as it is filled.
std::shared_ptr<MsgPacket> GetMsgPacket(MsgPacketMgr& packets, int size) {
    // 1 << 20 is 1048576, so a request for 5000000 is lowered to that, while 4096 goes through
    // unchanged.
    constexpr int kLargestGuess = 1 << 20;
    return packets.GetMsgPacket(std::min(size, kLargestGuess));
}

void DescribePackets() {
    // The values come from the enum itself, so a renumbered category reaches scripts with the next
    // build. The strings are separate: they are what scripts look up, and nothing in the build
    // compares them with the constants beside them.
    Describe<Msg>("Msg")
        .Enumerator("MC_Auth", MC_Auth)
        .Enumerator("MC_Login", MC_Login)
        .Enumerator("MC_Control", MC_Control)
        .Enumerator("MC_Entity", MC_Entity)
        .Enumerator("MC_Scene", MC_Scene)
        .Enumerator("MC_Player", MC_Player)
        .Enumerator("MC_Item", MC_Item)
        .Enumerator("MC_Quest", MC_Quest)
        .Enumerator("MC_Download", MC_Download)
        .Enumerator("MC_Guild", MC_Guild)
        .Enumerator("MC_City", MC_City)
        .Enumerator("MC_Pet", MC_Pet)
        .Enumerator("MC_Shop", MC_Shop)
        .Enumerator("MC_Trade", MC_Trade)
        .Enumerator("MC_Team", MC_Team)
        .Enumerator("MC_Activity", MC_Activity)
        .Enumerator("MC_World", MC_World)
        .Enumerator("MC_Relation", MC_Relation)
        .Enumerator("MC_Test", MC_Test)
        .Enumerator("MC_GM", MC_GM)
        .Enumerator("MC_Cross", MC_Cross)
        .Enumerator("MC_ChkGS", MC_ChkGS)
        .Enumerator("MC_Exchange", MC_Exchange)
        .Enumerator("MC_OfflineReload", MC_OfflineReload)
        .Enumerator("MC_Cli_Max", MC_Cli_Max);

    // A member that is renamed or removed in C++ stops the build here, but a misspelt string
    // compiles and shows itself only when a script asks for the name. Keep a string as it is when
    // its member is renamed, or scripts that use it lose the entry.
    Describe<MsgPacket>("MsgPacket")
        .Method<&MsgPacket::PushBegin>("PushBegin")
        .Method<&MsgPacket::PushByte>("PushByte")
        .Method<&MsgPacket::PushShort>("PushShort")
        .Method<&MsgPacket::PushUShort>("PushUShort")
        .Method<&MsgPacket::PushInt>("PushInt")
        .Method<&MsgPacket::PushInt64>("PushInt64")
        .Method<&MsgPacket::PushFloat>("PushFloat")
        .Method<&MsgPacket::PushString>("PushString")
        .Method<&MsgPacket::SendMessage>("SendMessage")
        .Method<&MsgPacket::UpdateLen>("UpdateLen")
        .Method<&MsgPacket::EncryptMsg>("EncryptMsg")
        .Method<&MsgPacket::CRCMsg>("CRCMsg")
        .Method<&CopyData>("CopyData")
        .Method<&MsgPacket::BeginReadData>("BeginReadData")
        .Method<&MsgPacket::PopByte>("PopByte")
        .Method<&MsgPacket::PopShort>("PopShort")
        .Method<&MsgPacket::PopUShort>("PopUShort")
        .Method<&MsgPacket::PopInt>("PopInt")
        .Method<&MsgPacket::PopInt64>("PopInt64")
        .Method<&MsgPacket::PopFloat>("PopFloat")
        .Method<&MsgPacket::PopString>("PopString")
        .Method<&MsgPacket::Clear>("Clear")
        .Property<&MsgPacket::Length>("Length")
        .Property<&MsgPacket::bEncryptHead>("bEncryptHead")
        .Property<&MsgPacket::msgCate>("msgCate")
        .Property<&MsgPacket::msgID>("msgID")
        .Property<&MsgPacket::IsUsed>("IsUsed");
    // GetMsgPacket is bound to the free function above and not to the manager's member, so the
    // limit on the size holds for calls from scripts. PopMsgPacket and Release go straight to the
    // manager.
    Describe<MsgPacketMgr>("MsgPacketMgr")
        .StaticProperty<&MsgPacketMgr::Instance>("Instance")
        .Method<&GetMsgPacket>("GetMsgPacket")
        .Method<&MsgPacketMgr::PopMsgPacket>("PopMsgPacket")
        .Method<&MsgPacketMgr::Release>("Release");
}

void DescribeRecords() {
    // The records have a constructor without arguments besides their fields, so a script can
    // create an empty one and fill it in, as well as read one that it is given.
    Describe<SvrInfo>("SvrInfo")
        .Constructor<>()
        .Field<&SvrInfo::serverId>("serverId")
        .Field<&SvrInfo::serverName>("serverName")
        .Field<&SvrInfo::playerCount>("playerCount")
        .Field<&SvrInfo::status>("status")
        .Field<&SvrInfo::serverIp>("serverIp")
        .Field<&SvrInfo::serverPort>("serverPort")
        .Field<&SvrInfo::region>("region")
        .Field<&SvrInfo::startdate>("startdate");
    // The field names keep the mixed spelling of the members, such as pid beside PlayerName, and a
    // script has to use exactly that spelling.
    Describe<PlayerInfo>("PlayerInfo")
        .Constructor<>()
        .Field<&PlayerInfo::pid>("pid")
        .Field<&PlayerInfo::level>("level")
        .Field<&PlayerInfo::PlayerName>("PlayerName")
        .Field<&PlayerInfo::Gender>("Gender")
        .Field<&PlayerInfo::mclass>("mclass")
        .Field<&PlayerInfo::sid>("sid")
        .Field<&PlayerInfo::sceneid>("sceneid")
        .Field<&PlayerInfo::state>("state")
        .Field<&PlayerInfo::lefttime>("lefttime")
        .Field<&PlayerInfo::cloth>("cloth")
        .Field<&PlayerInfo::weapon>("weapon")
        .Field<&PlayerInfo::wings>("wings")
        .Field<&PlayerInfo::weapon2>("weapon2")
        .Field<&PlayerInfo::suit_effect_id>("suit_effect_id");
}

// The hot-update module listens to every message with an object of its own.
HotfixImpl::FuncWithByteMsgPacket messageListener;

// Reading the property gives back the script's own listener, not the closure that wraps it in
// NetManager.
HotfixImpl::FuncWithByteMsgPacket NetworkFunc() { return messageListener; }
void SetNetworkFunc(HotfixImpl::FuncWithByteMsgPacket listener) {
    // Stored before the hook is set, because the closure captures nothing and reads this variable
    // when a message arrives. A listener set later therefore replaces the earlier one, and there
    // is one at a time.
    messageListener = std::move(listener);
    using Hook = decltype(NetManager::m_NetworkFunc);
    // An empty listener clears the hook as well, so that NetManager is not left with a closure
    // that would invoke nothing.
    if (!messageListener) {
        NetManager::m_NetworkFunc = nullptr;
        return;
    }
    NetManager::m_NetworkFunc =
        Hook::Closure([](std::uint8_t category, const std::shared_ptr<MsgPacket>& packet) {
            // The category and the shared packet are handed on unchanged.
            messageListener.Invoke(category, packet);
        });
}

}  // namespace

// Registers everything that scripts see of the network, the web calls included.
void DescribeNet() {
    DescribePackets();
    DescribeRecords();
    DescribeWebCalls();

    // The first two strings repeat the class and property names registered right below, so a
    // change of either name has to be made in both places.
    HotfixInjectionAttribute::Mark("NetManager", "m_NetworkFunc", "NetworkFunc");
    Describe<NetManager>("NetManager")
        .StaticProperty<&NetManager::Instance>("Instance")
        .StaticProperty<&NetManager::msgGet>("msgGet")
        .StaticProperty<&NetworkFunc, &SetNetworkFunc>("m_NetworkFunc")
        .Method<&NetManager::StartConnect>("StartConnect")
        .Method<&NetManager::ClearConnect>("ClearConnect")
        .Method<&NetManager::SendMessage>("SendMessage")
        .Method<&NetManager::isNetWorking>("isNetWorking")
        .Method<&NetManager::sendPing>("sendPing")
        .Static<&NetManager::sendNetMsgInfo>("sendNetMsgInfo")
        .Method<&NetManager::UpdateNetState>("UpdateNetState")
        .Method<&NetManager::TestLogCalcTotalUse>("TestLogCalcTotalUse")
        .Method<&NetManager::EnterCrossGameExRequestSendMessage>(
            "EnterCrossGameExRequestSendMessage")
        .Method<&NetManager::GetSocketIPAndPort>("GetSocketIPAndPort")
        .Property<&NetManager::bSocketWork>("bSocketWork")
        .Property<&NetManager::m_bEncrypt>("m_bEncrypt")
        .Property<&NetManager::m_success>("m_success")
        .Property<&NetManager::m_fPingTime>("m_fPingTime")
        .Property<&NetManager::m_nSendDataAll>("m_nSendDataAll")
        .Property<&NetManager::m_nGetDataAll>("m_nGetDataAll")
        .Property<&NetManager::m_nSendDataInMinute>("m_nSendDataInMinute")
        .Property<&NetManager::m_nGetDataInMinute>("m_nGetDataInMinute")
        .Property<&NetManager::netUpdateTime>("netUpdateTime");

    // No constructor or instance is registered here, and each entry is static, so scripts call
    // these on the class itself.
    Describe<NetWorkUtils>("NetWorkUtils")
        .Static<&NetWorkUtils::LuaMakeId>("LuaMakeId")
        .Static<&NetWorkUtils::AddLuaMsgId>("AddLuaMsgId")
        .Static<&NetWorkUtils::RemoveLuaMsgId>("RemoveLuaMsgId")
        .Static<&NetWorkUtils::CheckNeedToLua>("CheckNeedToLua")
        .Static<&NetWorkUtils::AddIgnoreCSMsgId>("AddIgnoreCSMsgId")
        .Static<&NetWorkUtils::RemoveIgnoreCSMsgId>("RemoveIgnoreCSMsgId")
        .Static<&NetWorkUtils::CheckNeedIgnoreCS>("CheckNeedIgnoreCS")
        .Static<&NetWorkUtils::Pop_int8>("Pop_int8")
        .Static<&NetWorkUtils::Pop_int16>("Pop_int16")
        .Static<&NetWorkUtils::Pop_uint16>("Pop_uint16")
        .Static<&NetWorkUtils::Pop_int32>("Pop_int32")
        .Static<&NetWorkUtils::Pop_int64>("Pop_int64")
        .Static<&NetWorkUtils::Pop_string>("Pop_string")
        .Static<&NetWorkUtils::CreateMsg>("CreateMsg")
        .Static<&NetWorkUtils::Push_int8>("Push_int8")
        .Static<&NetWorkUtils::Push_int16>("Push_int16")
        .Static<&NetWorkUtils::Push_uint16>("Push_uint16")
        .Static<&NetWorkUtils::Push_int32>("Push_int32")
        .Static<&NetWorkUtils::Push_int64>("Push_int64")
        .Static<&NetWorkUtils::Push_string>("Push_string")
        .Static<&NetWorkUtils::SendMsg>("SendMsg")
        .Static<&NetWorkUtils::DeepCopyByBin>("DeepCopyByBin")
        .StaticProperty<&NetWorkUtils::msgGet>("msgGet")
        .StaticProperty<&NetWorkUtils::msgSend>("msgSend");
}

}  // namespace game
