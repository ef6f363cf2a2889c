#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Value.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// The one container for arguments and results between the core and the script layers: values
/// written one after another, and read back by position with the getter of the same kind. Reading
/// another kind, or beyond the end, gives the kind's default. `Clear` keeps the cells, so a packet
/// that is used again and again stops allocating.
class DataPacket {
public:
    /// Shares a packet, or holds none: an event may come without one, a query without an answer.
    /// What is read through an empty pointer is the kind's default, as beyond a packet's end.
    class Pointer : public std::shared_ptr<DataPacket> {
    public:
        using std::shared_ptr<DataPacket>::shared_ptr;
        Pointer(std::shared_ptr<DataPacket> packet) : shared_ptr(std::move(packet)) {}

        DataPacket* operator->() const { return get() != nullptr ? get() : Nothing(); }
        DataPacket& operator*() const { return *operator->(); }

    private:
        static DataPacket* Nothing();
    };
    /// Nothing and the empty text differ.
    using Text = std::optional<std::string>;

    DataPacket& SetBool(bool value);
    DataPacket& SetChar(char16_t value);
    DataPacket& SetShort(std::int16_t value);
    DataPacket& SetInt(std::int32_t value);
    DataPacket& SetUInt(std::uint32_t value);
    DataPacket& SetLong(std::int64_t value);
    DataPacket& SetFloat(float value);
    DataPacket& SetString(Text value);
    DataPacket& SetGo(engine::Handle<engine::SceneObject> value);
    DataPacket& SetPacket(Pointer value);
    DataPacket& SetObject(engine::Value value);
    DataPacket& SetPacketIndex(std::int32_t value);

    bool GetBool(std::int16_t index) const;
    char16_t GetChar(std::int16_t index) const;
    std::int16_t GetShort(std::int16_t index) const;
    std::int32_t GetInt(std::int16_t index) const;
    std::uint32_t GetUInt(std::int16_t index) const;
    std::int64_t GetLong(std::int16_t index) const;
    float GetFloat(std::int16_t index) const;
    Text GetString(std::int16_t index) const;
    engine::SceneObject* GetGo(std::int16_t index) const;
    Pointer GetPacket(std::int16_t index) const;
    engine::Value GetObject(std::int16_t index) const;
    std::int32_t GetPacketIndex(std::int16_t index) const;

    void Clear();
    /// Allocated cells, not values written.
    std::int32_t Count() const;
    /// Values written since the last `Clear`.
    std::int32_t nNonius() const;

    /// Kept by `DataPacketPool`.
    std::int32_t useCnt = 0;

private:
    /// A handle of `DataPacketPool`; never read as a plain number.
    struct PacketIndex {
        std::int32_t handle = 0;
    };
    using Cell =
        std::variant<std::monostate, bool, char16_t, std::int16_t, std::int32_t, std::uint32_t,
                     std::int64_t, float, Text, engine::Handle<engine::SceneObject>, Pointer,
                     engine::Value, PacketIndex>;

    template <class T>
    DataPacket& Write(T value);
    template <class T>
    T Read(std::int16_t index) const;

    std::vector<Cell> cells_;  // empty from the cursor on
    std::int32_t cursor_ = 0;
};

}  // namespace game
