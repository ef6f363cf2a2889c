/*
 * Holds an event's payload as a row of typed cells. Setters write at a cursor and move it on,
 * while getters take an index and leave the cursor alone. Clear rewinds the cursor but keeps the
 * cells, so a packet can be filled again without growing. All setters go through Write and all
 * getters through Read, which reports a type mismatch to EventDelivery instead of failing.
 */
#include "core/events/DataPacket.h"

#include <iterator>
#include <utility>

#include "core/events/EventDelivery.h"

namespace game {

// All callers share this one object, and each call resets it, so nothing written to it lasts
// beyond the next call. It is never freed, which keeps the pointer valid until the process ends.
DataPacket* DataPacket::Pointer::Nothing() {
    static auto& nothing = *new DataPacket;
    nothing = {};  // somebody may have written to it
    return &nothing;
}

template <class T>
DataPacket& DataPacket::Write(T value) {
    // A cell is added only when the cursor stands at the end; after Clear the old cells are
    // overwritten first.
    if (cursor_ == Count()) cells_.emplace_back();
    cells_[static_cast<std::size_t>(cursor_)].emplace<T>(std::move(value));
    ++cursor_;
    return *this;
}

template <class T>
T DataPacket::Read(std::int16_t index) const {
    if (index < 0 || index >= Count()) return T();
    const auto at = static_cast<std::size_t>(index);
    const Cell& cell = cells_[at];
    // The type must match exactly, with no conversion: a cell written by SetInt and read by
    // GetLong gives 0 and a report.
    if (const T* value = std::get_if<T>(&cell)) return *value;
    // An emptied cell gives the default value without a report, just like an index out of range.
    if (!std::holds_alternative<std::monostate>(cell)) {
        // As the names of the setters and getters end.
        constexpr const char* kKinds[] = {"",       "Bool",   "Char",       "Short",  "Int",
                                          "UInt",   "Long",   "Float",      "String", "Go",
                                          "Packet", "Object", "PacketIndex"};
        // This checks only the number of names. Their order has to follow the alternatives of
        // Cell, because both lookups below use the variant's index.
        static_assert(std::size(kKinds) == std::variant_size_v<Cell>);
        // The temporary Cell exists only to find the position of T among the alternatives, and so
        // the name of the kind that was asked for.
        EventDelivery::OnMisread(*this, at, kKinds[cell.index()],
                                 kKinds[Cell(std::in_place_type<T>).index()]);
    }
    return T();
}

// Each setter returns the packet, so calls can be chained: SetInt(5).SetBool(true) on a new packet
// fills cells 0 and 1 and leaves the cursor at 2.
DataPacket& DataPacket::SetBool(bool value) { return Write(value); }
DataPacket& DataPacket::SetChar(char16_t value) { return Write(value); }
DataPacket& DataPacket::SetShort(std::int16_t value) { return Write(value); }
DataPacket& DataPacket::SetInt(std::int32_t value) { return Write(value); }
DataPacket& DataPacket::SetUInt(std::uint32_t value) { return Write(value); }
DataPacket& DataPacket::SetLong(std::int64_t value) { return Write(value); }
DataPacket& DataPacket::SetFloat(float value) { return Write(value); }
DataPacket& DataPacket::SetString(Text value) { return Write(std::move(value)); }
DataPacket& DataPacket::SetGo(engine::Handle<engine::SceneObject> value) { return Write(value); }
DataPacket& DataPacket::SetPacket(Pointer value) { return Write(std::move(value)); }
DataPacket& DataPacket::SetObject(engine::Value value) { return Write(std::move(value)); }
// The wrapper gives the index a kind of its own; as a bare 32-bit integer it would be the same
// alternative as SetInt's.
DataPacket& DataPacket::SetPacketIndex(std::int32_t value) { return Write(PacketIndex{value}); }

bool DataPacket::GetBool(std::int16_t index) const { return Read<bool>(index); }
char16_t DataPacket::GetChar(std::int16_t index) const { return Read<char16_t>(index); }
std::int16_t DataPacket::GetShort(std::int16_t index) const { return Read<std::int16_t>(index); }
std::int32_t DataPacket::GetInt(std::int16_t index) const { return Read<std::int32_t>(index); }
std::uint32_t DataPacket::GetUInt(std::int16_t index) const { return Read<std::uint32_t>(index); }
std::int64_t DataPacket::GetLong(std::int16_t index) const { return Read<std::int64_t>(index); }
float DataPacket::GetFloat(std::int16_t index) const { return Read<float>(index); }
DataPacket::Text DataPacket::GetString(std::int16_t index) const { return Read<Text>(index); }
engine::SceneObject* DataPacket::GetGo(std::int16_t index) const {
    return Read<engine::Handle<engine::SceneObject>>(index).get();
}
DataPacket::Pointer DataPacket::GetPacket(std::int16_t index) const { return Read<Pointer>(index); }
engine::Value DataPacket::GetObject(std::int16_t index) const { return Read<engine::Value>(index); }
std::int32_t DataPacket::GetPacketIndex(std::int16_t index) const {
    return Read<PacketIndex>(index).handle;
}

// Empties the cells below the cursor, which releases what they held, and ends with the cursor at
// 0. Count does not shrink: after three writes, Clear and one write, Count is 3 and nNonius is 1.
void DataPacket::Clear() {
    while (cursor_ > 0) cells_[static_cast<std::size_t>(--cursor_)] = std::monostate();
}

std::int32_t DataPacket::Count() const { return static_cast<std::int32_t>(cells_.size()); }
std::int32_t DataPacket::nNonius() const { return cursor_; }

}  // namespace game
