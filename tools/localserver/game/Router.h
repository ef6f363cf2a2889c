#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "localserver/game/Connection.h"
#include "localserver/wire/Bytes.h"
#include "localserver/wire/Frame.h"
#include "localserver/wire/Payload.h"

namespace game::server {

/// Dispatches each message to its handler. Messages without one are printed, so that one sees what
/// the client asks for.
class Router {
public:
    /// From the given stage on the client may send `Message`; before that it is a fault. Throws
    /// std::logic_error when the message has a handler already.
    template <class Message>
    void On(Stage earliest, std::function<void(Connection&, const Message&)> answer) {
        Add(Message::kKind, {earliest, [answer = std::move(answer)](Connection& connection,
                                                                    std::string_view payload) {
                                 ByteReader in(payload);
                                 Message message;
                                 Read(in, message);
                                 answer(connection, message);
                             }});
    }

    /// Throws BadBytes when the message is not what it should be, or comes too early.
    void Handle(Connection& connection, const Frame& frame) const;

    bool printsAll = false;
    /// Hears of every well-formed message, as `TextOf` writes it.
    std::function<void(const std::string& text)> onMessage;

private:
    struct Answer {
        Stage earliest;
        std::function<void(Connection&, std::string_view payload)> call;
    };

    void Add(MessageKind kind, Answer answer);

    std::map<MessageKind, Answer> answers_;
};

}  // namespace game::server
