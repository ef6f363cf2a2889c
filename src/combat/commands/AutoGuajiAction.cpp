#include "combat/commands/AutoGuajiAction.h"

#include "combat/auto/AutoBattleMgr.h"
#include "core/events/DataPacketPool.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"

namespace game {

void AutoGuajiAction::Execute() {
    if (!CheckKey(ActionKey::AutoGuaji)) return;
    const bool state = DataPacketPool::GetBool(ActionDPIdx, 0);
    if (state != AutoBattleMgr::Instance().AutoBattleState()) {
        auto& bus = EventConnLua::Instance();
        bus.PopDataPacket()->SetBool(state).SetBool(DataPacketPool::GetBool(ActionDPIdx, 1));
        bus.SendEvent(EventNameDefine::EVENT_CHANGE_AUTO_BATTLE_STATE);
    }
    Complete();
}

}  // namespace game
