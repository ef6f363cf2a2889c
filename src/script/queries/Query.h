#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "script/queries/GameDataLoad.h"

namespace game {

namespace detail {

inline void AddCell(DataPacket& packet, bool value) { packet.SetBool(value); }
inline void AddCell(DataPacket& packet, std::int16_t value) { packet.SetShort(value); }
inline void AddCell(DataPacket& packet, std::int32_t value) { packet.SetInt(value); }
inline void AddCell(DataPacket& packet, std::uint32_t value) { packet.SetUInt(value); }
inline void AddCell(DataPacket& packet, std::int64_t value) { packet.SetLong(value); }
inline void AddCell(DataPacket& packet, float value) { packet.SetFloat(value); }
inline void AddCell(DataPacket& packet, const char* value) { packet.SetString(value); }
inline void AddCell(DataPacket& packet, const std::string& value) { packet.SetString(value); }
inline void AddCell(DataPacket& packet, engine::SceneObject* value) { packet.SetGo(value); }
inline void AddCell(DataPacket& packet, engine::Vector2 value) { packet.SetObject(value); }

/// Logs an error in the query, and returns null for it.
DataPacket::Pointer Ask(std::string_view name);

}  // namespace detail

/// Runs a data query; the type of each argument is the kind of its cell. Returns null without an
/// answer, through which all values are read as their defaults. The answer is valid until the next
/// query. An error in the query counts as no answer, so that it ends nothing but this call. Who has
/// no use for defaults calls `GameDataLoad`, which passes errors on.
template <class... A>
DataPacket::Pointer Query(std::string_view name, const A&... arguments) {
    [[maybe_unused]] DataPacket& packet = *GameDataLoad::Data();
    (detail::AddCell(packet, arguments), ...);
    return detail::Ask(name);
}

/// Returns the answer's first int, 0 without an answer.
template <class... A>
std::int32_t QueryInt(std::string_view name, const A&... arguments) {
    return Query(name, arguments...)->GetInt(0);
}

/// Returns the answer's first bool, false without an answer.
template <class... A>
bool QueryBool(std::string_view name, const A&... arguments) {
    return Query(name, arguments...)->GetBool(0);
}

}  // namespace game
