#pragma once

#include <cstdint>
#include <string_view>

#include "script/queries/GameDataLoad.h"

namespace game {

/// Runs a data query whose arguments are ints. Returns null without an answer; an answer lasts
/// until the next query.
template <class... Ints>
DataPacket::Pointer AskMapData(std::string_view query, Ints... arguments) {
    (GameDataLoad::Data()->SetInt(static_cast<std::int32_t>(arguments)), ...);
    return GameDataLoad::Instance().GetDataForLua(query);
}

}  // namespace game
