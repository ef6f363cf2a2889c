#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <type_traits>

#include "core/util/Debuger.h"
#include "net/messages/MessageFields.h"

namespace game {

/// How many bytes a record of numbers and strings takes in a frame.
template <MessageRecord Record>
std::size_t WireSize(const Record& record) {
    std::size_t size = 0;
    Record::VisitFields(record, [&size]<class Field>(const Field& field) {
        if constexpr (std::is_arithmetic_v<Field>) {
            size += sizeof(Field);
        } else {
            static_assert(std::is_same_v<Field, std::string>);
            size += sizeof(std::uint16_t) + field.size();
        }
    });
    return size;
}

/// Reads a list from where the packet stands and calls `use` with each entry. The first entry that
/// the frame does not hold in full is logged and ends the list.
template <MessageRecord Record, class Use>
void ForEachEntry(MsgPacket& packet, Use use) {
    const std::int16_t count = packet.PopShort();
    for (int i = 0; i < count; ++i) {
        const std::size_t left = packet.Left();
        const auto entry = Pop<Record>(packet);
        if (left - packet.Left() != WireSize(entry)) {
            return Debuger::LogErrorFormat("message {}/{} ends after {} of its {} entries",
                                           packet.msgCate, packet.msgID, i, count);
        }
        use(entry);
    }
}

}  // namespace game
