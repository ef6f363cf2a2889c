/*
 * Gives a kind without a name the default "Msg(4:13", whose bracket the error log closes.
 */
#include "net/messages/MsgName.h"

#include <fmt/format.h>

namespace game {

const std::string& MsgName::getName(std::uint8_t category, std::int16_t id) {
    registerMsg(category, id, fmt::format("Msg({}:{}", category, id));
    return names_.at(category << 16 | id);
}

}  // namespace game
