#pragma once

#include "combat/quests/QuestImp.h"
#include "core/events/EventContainerOld.h"

namespace game {

class GhostBase;

/// Does a collect quest: walks to the nearest actor that the scripts call collectable, taps it, and
/// looks for the next when the collecting has ended. Without a candidate it waits for those events.
class CollectQuestImp : public QuestImp {
public:
    using QuestImp::QuestImp;

    void Init() override;
    /// Also switches the auto battle off and ends all commands.
    void Dispose() override;

private:
    void InitOper();
    template <auto Handler>
    void Observe(int event);
    void CheckTargetCollItem();
    void OnCollStateChange(const DataPacket::Pointer& packet);
    void OnSeekerEnd(const DataPacket::Pointer&) { CheckTargetCollItem(); }

    EventContainerOld events_{"CollectQuestImp"};
    engine::Handle<GhostBase> target_;
    bool isCollecting_ = false;
    bool isDisposed_ = false;
};

}  // namespace game
