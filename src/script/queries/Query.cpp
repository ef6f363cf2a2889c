#include "script/queries/Query.h"

#include "core/util/Attempt.h"

namespace game {

DataPacket::Pointer detail::Ask(std::string_view name) {
    return Attempt([&] { return GameDataLoad::Instance().GetDataForLua(name); });
}

}  // namespace game
