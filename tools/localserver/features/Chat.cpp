#include "localserver/features/Chat.h"

#include <cstddef>
#include <stdexcept>

#include "localserver/Control.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

constexpr std::int16_t kSay = 1;
constexpr std::int16_t kShout = 2;
constexpr std::size_t kLongestText = 400;  // bytes

constexpr char kGreeting[] =
    "Welcome, traveller [emoticons:emoticon_smile] Keep some [item:40057] at hand, and "
    "come to me at [position:1001,436,480].";

MsgChatNotify Line(std::int16_t kind, std::string speaker, std::string text) {
    MsgChatNotify line{.chatType = kind};
    line.playerName = std::move(speaker);
    line.chatText = std::move(text);
    return line;
}

/// Answers a request, and returns whether it is passed on. Only the caption may be empty.
bool Accept(Connection& connection, std::int16_t kind, const std::string& content,
            const std::string& caption = {}) {
    const bool isValid = (kind == kSay || kind == kShout) && !content.empty() &&
                         content.size() <= kLongestText && caption.size() <= kLongestText;
    connection.Send(MsgChatResponse{Code(isValid ? ErrorCode::Success : ErrorCode::InvalidParam)});
    return isValid;
}

}  // namespace

Chat::Chat(const Services& services) : scenes_(services.scenes) {
    services.router.On<MsgChatRequest>(Stage::Playing,
                                       [this](Connection& c, const auto& m) { Say(c, m); });
    services.router.On<MsgChatRequestEx>(
        Stage::Playing, [this](Connection& c, const auto& m) { SayWithVoice(c, m); });
    services.control.On("say", [this](const std::string& words) { return SayAs(kSay, words); });
    services.control.On("shout", [this](const std::string& words) { return SayAs(kShout, words); });
    scenes_.OnEnterGame([this](const Player& player) {
        if (!greeted_.insert(player.character.id).second) return;  // it only comes back
        player.connection->Send(Line(kSay, "Ilva", kGreeting));
    });
}

void Chat::SayWithVoice(Connection& connection, const MsgChatRequestEx& request) {
    if (!Accept(connection, request.chatType, request.downUrl, request.chatText)) return;
    const Character& speaker = scenes_.PlayerOf(connection).character;
    MsgChatNotifyEx line{.chatType = request.chatType, .pid = speaker.id};
    line.playerName = speaker.name;
    line.chatText = request.chatText;
    line.downUrl = request.downUrl;
    for (const Player& player : scenes_.Players()) player.connection->Send(line);
}

void Chat::Say(Connection& connection, const MsgChatRequest& request) {
    if (!Accept(connection, request.chatType, request.chatText)) return;
    const Character& speaker = scenes_.PlayerOf(connection).character;
    MsgChatNotify line = Line(request.chatType, speaker.name, request.chatText);
    line.pid = speaker.id;
    line.job = speaker.career;
    line.gender = speaker.gender;
    TellAll(line);
}

std::string Chat::SayAs(std::int16_t kind, const std::string& arguments) {
    const std::size_t space = arguments.find(' ');
    if (space == std::string::npos) throw std::invalid_argument("a name and a text are needed");
    TellAll(Line(kind, arguments.substr(0, space), arguments.substr(space + 1)));
    return "ok";
}

void Chat::TellAll(const MsgChatNotify& line) {
    for (const Player& player : scenes_.Players()) player.connection->Send(line);
}

}  // namespace game::server
