#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

#include "localserver/wire/MessageTable.h"

namespace game::server {

/// Null when the protocol has no such message.
const MessageShape* FindMessage(MessageKind kind);
/// By its name, or by its numbers as in "1/50".
const MessageShape* FindMessage(std::string_view nameOrNumbers);

/// Name and fields on one line, secrets left out. Throws BadBytes when the payload is not exactly
/// what the message declares, and names the field.
std::string TextOf(const MessageShape& message, std::string_view payload);

/// The payload of a message whose fields are given as a JSON object; missing ones are 0 or empty.
/// Throws BadBytes on a name or value that does not fit.
std::string PayloadOf(const MessageShape& message, const nlohmann::ordered_json& fields);

}  // namespace game::server
