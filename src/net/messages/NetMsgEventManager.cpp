/*
 * Routes a received message to the handlers of its category. `observers_` does the calling, while
 * `categories_` records which owner has registered for what; registering and removing must change
 * both.
 */
#include "net/messages/NetMsgEventManager.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "core/util/Debuger.h"
#include "engine/base/Log.h"
#include "net/messages/MessageText.h"

namespace game {

void NetMsgEventManager::RegistEvent(std::uint8_t category, const std::string& owner,
                                     NetMsgEventHandler observer) {
    // An empty handler is refused before it can take up the owner's one place for this category.
    if (!observer || HasEvent(category, owner)) return;
    categories_[owner].push_back(category);
    observers_[category].Add(std::move(observer));
}

void NetMsgEventManager::RemoveEvent(std::uint8_t category, const std::string& owner,
                                     const NetMsgEventHandler& observer) {
    // Without an entry for this owner nothing is removed, even if another owner registered the
    // same handler.
    if (!observer || !HasEvent(category, owner)) return;
    std::erase(categories_[owner], category);
    observers_[category].Remove(observer);
}

bool NetMsgEventManager::HasClass(const std::string& owner) const {
    return categories_.contains(owner);
}

bool NetMsgEventManager::HasEvent(std::uint8_t category, const std::string& owner) const {
    const auto found = categories_.find(owner);
    return found != categories_.end() &&
           std::ranges::find(found->second, category) != found->second.end();
}

void NetMsgEventManager::SendEvent(std::uint8_t category, MsgPacket& packet) {
    const auto found = observers_.find(category);
    // A message of a category that nobody registered for is dropped without a log.
    if (found == observers_.end()) return;
    try {
        found->second(packet);
    } catch (const std::exception& e) {
        Debuger::LogErrorFormat("服务器消息报错:msgtype={}, msgid={},Exception={}", category,
                                packet.msgID, e.what());
        // Prints from the first field on, however far the handlers had read.
        engine::Log::Info("it was " + MessageText(packet));
    }
}

}  // namespace game
