#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "core/events/EventContainerOld.h"
#include "core/frame/Singleton.h"

namespace game {

class QuestImp;
struct npcFunction;

/// Stands between the scripts, which keep the quests, and the hot-update command that does one: it
/// prepares the player for the command, and holds the auto battle back while a quest is checked.
class HandleQuestMgr : public Singleton<HandleQuestMgr> {
public:
    void InitManager();
    void Dispose();

    /// Ends all commands and queues the quest's. Without `force` only when `CanHandleQuest`, and
    /// after the waiting drops were picked up.
    void HandleQuest(int sid, bool force);
    void ContinueHandleQuest(int sid) { HandleQuest(sid, false); }
    void ContinueCurrentQuest();
    /// Makes it the quest that is being done.
    void SetDoingQuestState(int sid);

    /// True while the current quest keeps the auto battle and the pick-up waiting.
    bool HoldsBack() const;
    /// False while it does; then also begins what the quest wants collected.
    bool CheckCurQuest();
    /// Whether the panel of an NPC that offers these functions may open.
    bool CheckCanPushNPCPanel(const std::vector<npcFunction>& functions) const;
    bool GetCanOpenNpcVal() const { return canOpenNpcWindow_; }

    /// The monster that the current quest wants killed. The scripts keep it.
    std::optional<int> KillMonsterStaticID() const;
    void SetKillMonsterSid(std::optional<int> sid);

    bool NeedCheckQuest() const { return needsCheck_; }
    /// False disposes all quest implementations.
    void SetNeedCheckQuest(bool value);
    /// Switches it off for all who listen.
    static void SendNoNeedCheckQuest();

    /// A second one for the same quest is reported, and kept all the same.
    void AddQuestImp(std::shared_ptr<QuestImp> imp);
    std::shared_ptr<QuestImp> GetQuestImp(int sid) const;
    void RmvQuestImp(int sid);

    /// False while a quest walk is under way; portals do not trigger by themselves then.
    bool mHasCompleteQuest = true;
    bool CanHandleQuest = false;

private:
    friend class Singleton<HandleQuestMgr>;
    HandleQuestMgr() = default;

    void DoQuestImp(int sid);
    void OnChangeCanOpeNpcwindowState(const DataPacket::Pointer& packet);
    void OnChangeCanHandleQuestState(const DataPacket::Pointer& packet);
    void SetNeedCheckQuestFlag(const DataPacket::Pointer& packet);

    EventContainerOld events_{"HandleQuestMgr"};
    std::vector<std::shared_ptr<QuestImp>> imps_;
    bool needsCheck_ = false;
    bool canOpenNpcWindow_ = true;
};

}  // namespace game
