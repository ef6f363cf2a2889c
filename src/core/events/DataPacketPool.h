#pragma once

#include <cstdint>
#include <utility>

#include "core/events/DataPacket.h"

namespace game {

/// Lends packets by number, for places where a reference cannot go or should not: the user data of
/// a load, a delayed task, a script. The last user of a packet destroys its handle; for each
/// further user it is retained once. 0 means no packet. What is done with a handle that is not lent
/// is reported and goes nowhere.
class DataPacketPool {
public:
    static int newDataPacket();
    static void retainDataPacket(int dpIdx);
    /// Here a handle that is not lent is no mistake, so that destroying twice does no harm.
    static void destroyDataPacket(int dpIdx);
    /// Packets now lent.
    static int Count();

    static void Clear(int dpIdx) { Packet(dpIdx).Clear(); }
    static int GetCount(int dpIdx) { return Packet(dpIdx).Count(); }

    static void SetBool(int dpIdx, bool value) { Packet(dpIdx).SetBool(value); }
    static void SetChar(int dpIdx, char16_t value) { Packet(dpIdx).SetChar(value); }
    static void SetShort(int dpIdx, std::int16_t value) { Packet(dpIdx).SetShort(value); }
    static void SetInt(int dpIdx, std::int32_t value) { Packet(dpIdx).SetInt(value); }
    static void SetUInt(int dpIdx, std::uint32_t value) { Packet(dpIdx).SetUInt(value); }
    static void SetLong(int dpIdx, std::int64_t value) { Packet(dpIdx).SetLong(value); }
    static void SetFloat(int dpIdx, float value) { Packet(dpIdx).SetFloat(value); }
    static void SetString(int dpIdx, DataPacket::Text value) {
        Packet(dpIdx).SetString(std::move(value));
    }
    static void SetGo(int dpIdx, engine::Handle<engine::SceneObject> value) {
        Packet(dpIdx).SetGo(value);
    }
    static void SetPacket(int dpIdx, DataPacket::Pointer value) {
        Packet(dpIdx).SetPacket(std::move(value));
    }
    static void SetObject(int dpIdx, engine::Value value) {
        Packet(dpIdx).SetObject(std::move(value));
    }
    static void SetPacketIndex(int dpIdx, std::int32_t value) {
        Packet(dpIdx).SetPacketIndex(value);
    }

    static bool GetBool(int dpIdx, std::int16_t idx) { return Packet(dpIdx).GetBool(idx); }
    static char16_t GetChar(int dpIdx, std::int16_t idx) { return Packet(dpIdx).GetChar(idx); }
    static std::int16_t GetShort(int dpIdx, std::int16_t idx) {
        return Packet(dpIdx).GetShort(idx);
    }
    static std::int32_t GetInt(int dpIdx, std::int16_t idx) { return Packet(dpIdx).GetInt(idx); }
    static std::uint32_t GetUInt(int dpIdx, std::int16_t idx) { return Packet(dpIdx).GetUInt(idx); }
    static std::int64_t GetLong(int dpIdx, std::int16_t idx) { return Packet(dpIdx).GetLong(idx); }
    static float GetFloat(int dpIdx, std::int16_t idx) { return Packet(dpIdx).GetFloat(idx); }
    /// The empty text for a handle that is not lent; nothing past the end.
    static DataPacket::Text GetString(int dpIdx, std::int16_t idx);
    static engine::SceneObject* GetGo(int dpIdx, std::int16_t idx) {
        return Packet(dpIdx).GetGo(idx);
    }
    static DataPacket::Pointer GetPacket(int dpIdx, std::int16_t idx) {
        return Packet(dpIdx).GetPacket(idx);
    }
    static engine::Value GetObject(int dpIdx, std::int16_t idx) {
        return Packet(dpIdx).GetObject(idx);
    }
    static std::int32_t GetPacketIndex(int dpIdx, std::int16_t idx) {
        return Packet(dpIdx).GetPacketIndex(idx);
    }

    /// Writes the call stack to the engine's log.
    static void traceback();

private:
    friend struct DataPacketPoolTest;

    /// For a handle that is not lent, an empty packet that nobody reads.
    static DataPacket& Packet(int dpIdx);

    static inline int lastHandle_ = 0;
};

}  // namespace game
