#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <unordered_set>

#include "engine/base/Value.h"
#include "net/messages/MsgPacket.h"

namespace game {

/// The scripts' side of the network: which messages they get, reading them, and sending their own.
/// A message's key is its category in the upper half and its id in the lower one.
class NetWorkUtils {
public:
    static std::int32_t LuaMakeId(std::int32_t cate, std::int32_t mid) { return mid | cate << 16; }

    // Messages that go to the scripts' function "GetData".
    static void AddLuaMsgId(std::int32_t id) { toLuaMsgIds_.insert(id); }
    static void RemoveLuaMsgId(std::int32_t id) { toLuaMsgIds_.erase(id); }
    static bool CheckNeedToLua(std::int32_t id) { return toLuaMsgIds_.contains(id); }

    // Messages that the client's own handlers don't get.
    static void AddIgnoreCSMsgId(std::int32_t id) { ignoreCSIds_.insert(id); }
    static void RemoveIgnoreCSMsgId(std::int32_t id) { ignoreCSIds_.erase(id); }
    static bool CheckNeedIgnoreCS(std::int32_t id) { return ignoreCSIds_.contains(id); }

    // Reads the message that "GetData" is called for.
    static std::uint8_t Pop_int8() { return msgGet ? msgGet->PopByte() : 0; }
    static std::int16_t Pop_int16() { return msgGet ? msgGet->PopShort() : 0; }
    static std::uint16_t Pop_uint16() { return msgGet ? msgGet->PopUShort() : 0; }
    static std::int32_t Pop_int32() { return msgGet ? msgGet->PopInt() : 0; }
    static std::int64_t Pop_int64() { return msgGet ? msgGet->PopInt64() : 0; }
    static std::optional<std::string> Pop_string() {
        return msgGet ? msgGet->PopString() : std::nullopt;
    }

    /// Begins a message; each one needs its own call.
    static void CreateMsg(std::int32_t msgId);
    static void Push_int8(std::uint8_t value);
    static void Push_int16(std::int16_t value);
    static void Push_uint16(std::uint16_t value);
    static void Push_int32(std::int32_t value);
    static void Push_int64(std::int64_t value);
    static void Push_string(const std::string& value);
    static void SendMsg();

    /// A copy of a record or list with all that hangs on it. Throws `engine::BadValue` for what
    /// lives in one place only: scene objects, functions and the scripts' own tables.
    static engine::Value DeepCopyByBin(const engine::Value& obj);

    static inline std::shared_ptr<MsgPacket> msgGet;
    static inline std::shared_ptr<MsgPacket> msgSend;

private:
    static inline std::unordered_set<std::int32_t> toLuaMsgIds_;
    static inline std::unordered_set<std::int32_t> ignoreCSIds_;
};

}  // namespace game
