#include "combat/commands/ExecuteAction.h"

#include "core/events/DataPacketPool.h"

namespace game {

void ExecuteAction::Execute() {
    if (!CheckKey(ActionKey::Execute)) return;
    const engine::Value callback = DataPacketPool::GetObject(ActionDPIdx, 0);
    try {
        if (const auto* action = callback.If<engine::Action>()) (*action)();
    } catch (const std::exception&) {
        Complete();
        throw;
    }
    Complete();
}

}  // namespace game
