#include "localserver/features/Quests.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>

#include "localserver/Arguments.h"
#include "localserver/Control.h"
#include "localserver/features/Bag.h"
#include "localserver/features/Fights.h"
#include "localserver/features/Pets.h"
#include "localserver/features/Progress.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/sim/Simulation.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

/// The one line of quests; messages call it `qid`.
constexpr std::int16_t kStoryLine = 1;

QuestInfo InfoOf(const Character& character) {
    return {.qid = kStoryLine,
            .sid = character.quest,
            .state = static_cast<std::int16_t>(character.questState),
            .datax = character.questCount};
}

}  // namespace

Quests::Quests(const Services& services)
    : world_(services.world),
      sim_(services.sim),
      bag_(services.features.Get<Bag>(services)),
      pets_(services.features.Get<Pets>(services)),
      progress_(services.features.Get<Progress>(services)) {
    Scenes& scenes = services.scenes;
    scenes.OnEnterGame([this](Player& player) {
        const Character& character = player.character;
        const QuestRow* quest = world_.quests.Find(character.quest);
        const bool isOver = quest != nullptr && character.questState == QuestState::HandedIn;
        MsgQuestUpdateListNotify list;
        if (quest != nullptr && !isOver) list.quests = {InfoOf(character)};
        player.connection->Send(list);
        if (quest == nullptr && !world_.quests.empty()) Offer(player, world_.quests.begin()->first);
        // An update may have gone on with the story.
        if (isOver && quest->next != 0) Offer(player, quest->next);
    });
    scenes.OnEnterScene([this](Player& player) { Review(player); });
    bag_.OnChange([this](Player& player) { Review(player); });
    services.features.Get<Fights>(services).OnVictory(
        [this](Player& player, const Entity& monster) {
            Count(player, QuestRow::Kind::Kill, monster.staticId);
        });

    services.router.On<MsgQuestAcceptRequest>(
        Stage::Playing, [this, &scenes](Connection& c, const auto& m) {
            const ErrorCode error = WhyNot(scenes.PlayerOf(c), m.sid, QuestState::Offered);
            c.Send(MsgQuestAcceptResponse{m.qid, Code(error)});
            if (error == ErrorCode::Success) Set(scenes.PlayerOf(c), QuestState::Taken);
        });
    services.router.On<MsgQuestSubmitRequest>(
        Stage::Playing, [this, &scenes](Connection& c, const auto& m) {
            const int quest = m.qid == kStoryLine ? scenes.PlayerOf(c).character.quest : 0;
            const ErrorCode error = WhyNot(scenes.PlayerOf(c), quest, QuestState::Done);
            c.Send(MsgQuestSubmitResponse{m.qid, Code(error)});
            if (error == ErrorCode::Success) Finish(scenes.PlayerOf(c));
        });
    // There is one line of quests only.
    services.router.On<MsgCurrentDoingQuestLineRequest>(Stage::Playing,
                                                        [](Connection&, const auto&) {});
    services.control.On("quest", [this, &scenes](const std::string& words) {
        return Order(scenes.First(), words);
    });
}

int Quests::BusinessWith(const Character& character, int person) const {
    const QuestRow* quest = world_.quests.Find(character.quest);
    if (quest == nullptr) return 0;
    const bool isDue = (character.questState == QuestState::Offered && quest->giver == person) ||
                       (character.questState == QuestState::Done && quest->receiver == person);
    return isDue ? character.quest : 0;
}

ErrorCode Quests::WhyNot(const Player& player, int quest, QuestState state) const {
    if (quest != player.character.quest || state != player.character.questState)
        return ErrorCode::InvalidQuestState;
    for (const Entity* person : sim_.InScene(player.entity.scene, EntityKind::Person)) {
        if (BusinessWith(player.character, person->staticId) != 0 &&
            Distance(person->cell, player.entity.cell) <= kTalkingDistance) {
            return ErrorCode::Success;
        }
    }
    return ErrorCode::NotInRegion;
}

void Quests::Offer(Player& player, int quest) const {
    const bool hasGiver = world_.quests.Get(quest).giver != 0;
    player.character.quest = static_cast<std::int16_t>(quest);
    player.character.questCount = 0;
    Set(player, hasGiver ? QuestState::Offered : QuestState::Taken);
}

void Quests::Set(Player& player, QuestState state) const {
    player.character.questState = state;
    player.connection->Send(MsgQuestUpdateNotify{.quest = InfoOf(player.character)});
    Review(player);
}

void Quests::Count(Player& player, QuestRow::Kind kind, int target) const {
    if (player.character.questState != QuestState::Taken) return;
    const QuestRow& quest = world_.quests.Get(player.character.quest);
    if (quest.kind != kind || quest.target != target) return;
    ++player.character.questCount;
    Set(player, QuestState::Taken);
}

void Quests::Review(Player& player) const {
    Character& character = player.character;
    if (character.questState != QuestState::Taken && character.questState != QuestState::Done)
        return;
    const QuestRow& quest = world_.quests.Get(character.quest);
    const int count = quest.kind == QuestRow::Kind::Loot
                          ? std::min(quest.count, Bag::CountOf(character, quest.item))
                          : character.questCount;
    const bool isDone =
        quest.kind == QuestRow::Kind::Travel
            ? character.questState == QuestState::Done || player.entity.scene == quest.scene
            : count >= quest.count;
    const QuestState state = isDone ? QuestState::Done : QuestState::Taken;
    if (std::exchange(character.questCount, count) != count || state != character.questState) {
        return Set(player, state);
    }
    if (isDone && quest.receiver == 0) Finish(player);
}

void Quests::Finish(Player& player) const {
    const QuestRow& quest = world_.quests.Get(player.character.quest);
    Set(player, QuestState::HandedIn);
    if (quest.kind == QuestRow::Kind::Loot) bag_.Take(player, quest.item, quest.count);
    progress_.AddExperience(player, quest.experience);
    if (quest.money > 0) progress_.AddCurrency(player, "money", quest.money);
    for (const auto& [item, count] : quest.items) bag_.Reward(player, item, count);
    if (quest.pet != 0) pets_.Adopt(player, quest.pet);
    if (quest.next != 0) Offer(player, quest.next);
}

std::string Quests::Order(Player& player, Arguments words) const {
    Character& character = player.character;
    if (words.AtEnd()) {
        return fmt::format("quest={} state={} count={}", character.quest,
                           static_cast<int>(character.questState), character.questCount);
    }
    const int quest = words.Int();
    const QuestRow& row = world_.quests.Get(quest);
    Set(player, QuestState::HandedIn);
    Offer(player, quest);
    if (!words.AtEnd()) {
        const auto state = static_cast<QuestState>(words.Int());
        if (state == QuestState::Done) character.questCount = row.count;
        Set(player, state);
    }
    return "ok";
}

}  // namespace game::server
