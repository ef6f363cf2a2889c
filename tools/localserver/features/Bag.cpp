#include "localserver/features/Bag.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>

#include "localserver/Arguments.h"
#include "localserver/Control.h"
#include "localserver/features/Fights.h"
#include "localserver/features/Progress.h"
#include "localserver/features/Vitals.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/sim/Simulation.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

constexpr int kSellingDivisor = 4;
constexpr double kCoolDownTolerance = 0.5;
constexpr int kFillerItem = 502;

ItemInfo InfoOf(const Stack& stack) {
    return {.iid = stack.id, .sid = stack.item, .count = stack.count, .position = stack.position};
}

/// Null when there is none.
template <class Field>
Stack* StackWith(Character& character, Field Stack::*field, std::int64_t value) {
    const auto found = std::ranges::find(character.stacks, value, field);
    return found == character.stacks.end() ? nullptr : &*found;
}

int FreePlaces(const Character& character) {
    const auto isInBag = [](const Stack& stack) { return stack.position > 0; };
    return kBagPlaces - static_cast<int>(std::ranges::count_if(character.stacks, isInBag));
}

/// In the first free place, which there has to be.
void AddStack(Player& player, int item, int count) {
    Character& character = player.character;
    std::int16_t position = 1;
    while (StackWith(character, &Stack::position, position)) ++position;
    character.stacks.push_back(
        {++character.lastStackId, item, static_cast<std::int16_t>(count), position});
    player.connection->Send(MsgItemAddNotify{.iteminfo = InfoOf(character.stacks.back())});
}

void SetCount(const Player& player, Stack& stack, int count) {
    stack.count = static_cast<std::int16_t>(count);
    player.connection->Send(MsgItemUpdCountNotify{.iid = stack.id, .count = stack.count});
}

void SetPosition(const Player& player, Stack& stack, int position) {
    stack.position = static_cast<std::int16_t>(position);
    player.connection->Send(MsgItemUpdPositionNotify{.iid = stack.id, .position = stack.position});
}

int PartOf(int whole, float part) { return static_cast<int>(static_cast<float>(whole) * part); }

}  // namespace

Bag::Bag(const Services& services)
    : world_(services.world),
      sim_(services.sim),
      fights_(services.features.Get<Fights>(services)),
      progress_(services.features.Get<Progress>(services)),
      vitals_(services.features.Get<Vitals>(services)) {
    Scenes& scenes = services.scenes;
    scenes.OnEnterGame([this](Player& player) {
        std::erase_if(player.character.stacks,
                      [&](const Stack& stack) { return !world_.items.contains(stack.item); });
        MsgItemInfoNotify all{.pid = player.character.id};
        for (const Stack& stack : player.character.stacks) all.item_list.push_back(InfoOf(stack));
        player.connection->Send(all);
    });
    services.router.On<MsgItemOperationRequestUse>(
        Stage::Playing, [this, &scenes](Connection& c, const auto& m) {
            Player& player = scenes.PlayerOf(c);
            Operate(player, m.iid, [&](Stack& stack) { return Use(player, stack); });
        });
    services.router.On<MsgItemOperationRequestSell>(
        Stage::Playing, [this, &scenes](Connection& c, const auto& m) {
            Player& player = scenes.PlayerOf(c);
            Operate(player, m.iid, [&](Stack& stack) { return Sell(player, stack, m.count); });
        });
    services.router.On<MsgItemFuncDataOperatorRequest>(
        Stage::Playing, [this, &scenes](Connection& c, const auto& m) {
            if (m.funcid != world_.Id("ItemFuncProp.splite_item")) {
                throw BadBytes(fmt::format("there is no item function {}", m.funcid));
            }
            c.Send(MsgItemFuncDataOperatorResponse{
                m.funcid, Code(Split(scenes.PlayerOf(c), m.datax, m.datay))});
        });
    AddOrders(services);
}

void Bag::AddOrders(const Services& services) const {
    Scenes& scenes = services.scenes;
    services.control.On("item", [this, &scenes](Arguments words) {
        const int item = words.Int();
        if (!Add(scenes.First(), item, words.NextOr(1))) throw std::runtime_error("no room");
        return "ok";
    });
    services.control.On("fillbag", [this, &scenes](const std::string&) {
        Player& player = scenes.First();
        Add(player, kFillerItem,
            FreePlaces(player.character) * world_.items.Get(kFillerItem).stack);
        return "ok";
    });
    services.control.On("bag", [&scenes](const std::string&) {
        std::string list;
        for (const Stack& stack : scenes.First().character.stacks) {
            list += fmt::format("{}:{}:{};", stack.position, stack.item, stack.count);
        }
        return list;
    });
}

int Bag::CountOf(const Character& character, int item) {
    int count = 0;
    for (const Stack& stack : character.stacks) count += stack.item == item ? stack.count : 0;
    return count;
}

bool Bag::Add(Player& player, int item, int count) const {
    const int most = world_.items.Get(item).stack;
    const auto roomIn = [&](const Stack& stack) {
        return stack.item == item && stack.position > 0 ? most - stack.count : 0;
    };
    int room = FreePlaces(player.character) * most;
    for (const Stack& stack : player.character.stacks) room += roomIn(stack);
    if (count > room) return false;

    for (Stack& stack : player.character.stacks) {
        const int part = std::min(count, roomIn(stack));
        if (part <= 0) continue;
        SetCount(player, stack, stack.count + part);
        count -= part;
    }
    for (; count > 0; count -= most) AddStack(player, item, std::min(count, most));
    for (const auto& hook : changeHooks_) hook(player);
    return true;
}

void Bag::Reward(Player& player, int item, int count) const {
    const ItemRow& row = world_.items.Get(item);
    Character& character = player.character;
    if (row.calling != 0 && row.calling != character.career) return;
    const ItemRow* worn = world_.items.Find(character.Worn(row.kind));
    if (row.Power() <= (worn ? worn->Power() : 0)) {
        if (Add(player, item, count)) return;
        progress_.AddCurrency(player, "money", row.price * count);
        return TellSold(player, item, count, row.price * count);
    }
    // It passes through a place beyond the bag, so that a full bag costs only what was worn before.
    const bool wasFull = FreePlaces(character) == 0;
    AddStack(player, item, 1);
    Wear(player, character.stacks.back(), row);
    if (Stack* beyond =
            wasFull ? StackWith(character, &Stack::position, kBagPlaces + 1) : nullptr) {
        const int wornBefore = beyond->item;
        Sell(player, *beyond, 1);
        TellSold(player, wornBefore, 1, SalePrice(wornBefore));
    }
}

void Bag::TellSold(const Player& player, int item, int count, int money) const {
    player.connection->Send(MsgFuncDataNotify{.funcid = world_.Id("FuncProp.sold_for_room"),
                                              .datax = item,
                                              .datay = count,
                                              .dataz = money});
}

void Bag::Take(Player& player, int item, int count) const {
    while (count > 0) {
        Stack* stack = StackWith(player.character, &Stack::item, item);
        if (!stack) return;
        const int part = std::min<int>(count, stack->count);
        count -= part;
        Reduce(player, *stack, part);
    }
}

void Bag::Reduce(Player& player, Stack& stack, int count) const {
    if (count < stack.count) {
        SetCount(player, stack, stack.count - count);
    } else {
        player.connection->Send(MsgItemRmvNotify{.iid = stack.id});
        std::erase(player.character.stacks, Stack{stack});
    }
    for (const auto& hook : changeHooks_) hook(player);
}

void Bag::Operate(Player& player, std::int64_t id,
                  const std::function<ErrorCode(Stack&)>& operation) const {
    Stack* stack = StackWith(player.character, &Stack::id, id);
    const std::int32_t item = stack ? stack->item : 0;
    const ErrorCode error =
        stack && stack->position > 0 ? operation(*stack) : ErrorCode::InvalidItem;
    player.connection->Send(MsgItemOperationNotify{.iid = id, .sid = item, .errcode = Code(error)});
}

ErrorCode Bag::Use(Player& player, Stack& stack) const {
    const ItemRow& item = world_.items.Get(stack.item);
    if (!player.entity.IsAlive()) return ErrorCode::PlayerisDead;
    if (item.heals > 0 || item.calms > 0) return Drink(player, stack, item);
    return item.Power() > 0 ? Wear(player, stack, item) : ErrorCode::InvalidItem;
}

ErrorCode Bag::Drink(Player& player, Stack& stack, const ItemRow& item) const {
    Entity& entity = player.entity;
    const bool isNeeded = (item.heals > 0 && entity.health < entity.maxHealth) ||
                          (item.calms > 0 && entity.mana < entity.maxMana);
    if (!isNeeded) return ErrorCode::Item_CanNotUse;
    double& ready = entity.ready[stack.item];
    if (sim_.Now() + kCoolDownTolerance < ready) return ErrorCode::StillInCD;
    ready = sim_.Now() + item.cooldown;
    if (item.heals > 0)
        fights_.ChangeHealth(entity, PartOf(entity.maxHealth, item.heals), "addhp", &entity);
    vitals_.SetMana(entity, entity.mana + PartOf(entity.maxMana, item.calms));
    Reduce(player, stack, 1);
    return ErrorCode::Success;
}

ErrorCode Bag::Wear(Player& player, Stack& stack, const ItemRow& item) const {
    Character& character = player.character;
    if (item.calling != 0 && item.calling != character.career) return ErrorCode::Not_Match_Class;
    if (item.level > character.level) return ErrorCode::NotEnoughLevel;
    int gain = item.Power();
    if (Stack* worn = StackWith(character, &Stack::position, -item.kind)) {
        gain -= world_.items.Get(worn->item).Power();
        SetPosition(player, *worn, stack.position);
    }
    SetPosition(player, stack, -item.kind);
    vitals_.Refresh(player);
    progress_.AddPower(player, gain);
    return ErrorCode::Success;
}

int Bag::SalePrice(int item) const { return world_.items.Get(item).price / kSellingDivisor; }

ErrorCode Bag::Sell(Player& player, Stack& stack, int count) const {
    if (count < 1 || count > stack.count) return ErrorCode::InvalidParam;
    progress_.AddCurrency(player, "money", SalePrice(stack.item) * count);
    Reduce(player, stack, count);
    return ErrorCode::Success;
}

ErrorCode Bag::Split(Player& player, std::int64_t id, std::int64_t count) const {
    Stack* stack = StackWith(player.character, &Stack::id, id);
    if (!stack) return ErrorCode::InvalidItem;
    if (count < 1 || count >= stack->count) return ErrorCode::InvalidParam;
    if (FreePlaces(player.character) == 0) return ErrorCode::Item_BagisFull;
    SetCount(player, *stack, stack->count - static_cast<int>(count));
    AddStack(player, stack->item, static_cast<int>(count));
    return ErrorCode::Success;
}

}  // namespace game::server
