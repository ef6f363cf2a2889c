#include "localserver/game/Router.h"

#include <fmt/format.h>

#include <stdexcept>
#include <string>

#include "localserver/Report.h"
#include "localserver/wire/MessageText.h"

namespace game::server {

namespace {

bool Fits(const MessageShape& message, std::string_view payload) {
    try {
        TextOf(message, payload);
        return true;
    } catch (const BadBytes&) {
        return false;
    }
}

/// A payload that only makes sense without the mask tells what went wrong.
std::string_view WhyBad(const MessageShape& message, const Frame& frame, std::string_view key) {
    std::string asItCame = frame.payload;
    MaskPayload(asItCame, key);
    const bool isUnmasked = frame.isSealed && Fits(message, asItCame);
    return isUnmasked ? " (the payload came unmasked)" : "";
}

}  // namespace

void Router::Add(MessageKind kind, Answer answer) {
    if (!answers_.emplace(kind, std::move(answer)).second) {
        throw std::logic_error(fmt::format("two features handle {}", FindMessage(kind)->name));
    }
}

void Router::Handle(Connection& connection, const Frame& frame) const {
    const MessageShape* message = FindMessage(frame.kind);
    if (!message) {
        throw BadBytes(fmt::format("no message {}/{}", frame.kind.category, frame.kind.id));
    }
    std::string text;
    try {
        text = TextOf(*message, frame.payload);
    } catch (const BadBytes& error) {
        throw BadBytes(fmt::format("{}: {}{}", message->name, error.what(),
                                   WhyBad(*message, frame, connection.SealOf().key)));
    }
    const auto found = answers_.find(frame.kind);
    const bool isAnswered = found != answers_.end();
    if (connection.stage < (isAnswered ? found->second.earliest : Stage::Playing)) {
        throw BadBytes(fmt::format("{} comes too early", message->name));
    }
    if (onMessage) onMessage(text);
    if (printsAll || !isAnswered) {
        Report::Line(fmt::format("{}{}", text, isAnswered ? "" : " (unanswered)"));
    }
    if (isAnswered) found->second.call(connection, frame.payload);
}

}  // namespace game::server
