#include "combat/quests/Bindings.h"

#include "combat/quests/CollectQuestImp.h"
#include "combat/quests/HandleQuestMgr.h"
#include "engine/lua/Describe.h"
#include "net/messages/Records.h"

namespace game {

namespace {

/// Scripts have read the NPC's functions themselves, into tables with the record's field names.
bool CanPushNpcPanel(HandleQuestMgr& quests,
                     const std::vector<std::shared_ptr<engine::LuaTable>>& entries) {
    std::vector<npcFunction> functions;
    for (const auto& entry : entries) {
        if (!entry) continue;
        functions.push_back({.functionid = entry->Get("functionid").Number<std::int16_t>(),
                             .data = entry->Get("data").Number<std::int32_t>()});
    }
    return quests.CheckCanPushNPCPanel(functions);
}

}  // namespace

void DescribeCombatQuests() {
    using engine::Describe;
    using Quests = HandleQuestMgr;
    Describe<QuestImp>("QuestImp").Constructor<int>().Property<&QuestImp::sid>("sid");
    Describe<Quests>("HandleQuestMgr")
        .StaticProperty<&Quests::Instance>("Instance")
        .Property<&Quests::mHasCompleteQuest>("mHasCompleteQuest")
        .Property<&Quests::CanHandleQuest>("CanHandleQuest")
        .Property<&Quests::NeedCheckQuest>("NeedCheckQuest")
        .Property<&Quests::KillMonsterStaticID>("KillMonsterStaticID")
        .Method<&Quests::InitManager>("InitManager")
        .Method<&Quests::Dispose>("Dispose")
        .Method<&Quests::HandleQuest>("HandleQuest")
        .Method<&Quests::ContinueHandleQuest>("ContinueHandleQuest")
        .Method<&Quests::ContinueCurrentQuest>("ContinueCurrentQuest")
        .Method<&Quests::SetDoingQuestState>("SetDoingQuestState")
        .Method<&Quests::CheckCurQuest>("CheckCurQuest")
        .Method<&CanPushNpcPanel>("CheckCanPushNPCPanel")
        .Method<&Quests::GetCanOpenNpcVal>("GetCanOpenNpcVal")
        .Method<&Quests::SetKillMonsterSid>("SetKillMonsterSid")
        .Method<&Quests::AddQuestImp>("AddQuestImp")
        .Method<&Quests::RmvQuestImp>("RmvQuestImp");
}

}  // namespace game
