#pragma once

#include <cstdint>
#include <set>
#include <string>

#include "localserver/Features.h"

namespace game::server {

struct MsgChatNotify;
struct MsgChatRequest;
struct MsgChatRequestEx;

/// Hands what a player says to all players, and greets those who enter.
class Chat {
public:
    explicit Chat(const Services& services);

private:
    void SayWithVoice(Connection& connection, const MsgChatRequestEx& request);
    void Say(Connection& connection, const MsgChatRequest& request);
    /// The order's arguments are a name and a text.
    std::string SayAs(std::int16_t kind, const std::string& arguments);
    void TellAll(const MsgChatNotify& line);

    Scenes& scenes_;
    std::set<std::int64_t> greeted_;  // characters
};

}  // namespace game::server
