#include "combat/hits/AccurateHitMgr.h"

#include <algorithm>

#include "actor/BasicInfo.h"
#include "actor/Ghost.h"
#include "actor/registry/GhostMgr.h"
#include "combat/skills/SkillDataSheet.h"
#include "combat/skills/SkillProp.h"
#include "control/player/PlayerMoveControl.h"
#include "core/events/DataPacketPool.h"
#include "core/frame/Updater.h"
#include "core/time/DelayedTaskMgr.h"
#include "core/util/Attempt.h"
#include "core/util/Debuger.h"
#include "engine/base/Time.h"
#include "render/effects/EffectMgr.h"

namespace game {

namespace {

constexpr float kChainStepSeconds = 0.02f;  // from one target of a lightning to the next
constexpr float kChainEffectSeconds = 0.75f;

/// Whether a kill by this actor is the player's own: also by his pet.
bool IsMine(int eid) {
    const int kind = Ghost::GetGhostMaskType(GhostMgr::Instance().GetGhost(eid));
    return kind == static_cast<int>(GhostType::GHOST_TYPE_THIS) ||
           kind == static_cast<int>(GhostType::GHOST_TYPE_MY_PET);
}

/// A friend's last blow on it pays the player, too.
bool IsPlayersTarget(int eid) {
    const PlayerMoveControl* player = GhostMgr::Instance().PlayerDerive();
    const Ghost* target = player != nullptr ? player->m_Target() : nullptr;
    return target != nullptr && target->EID == eid;
}

/// Each appearance of an actor has its own, also under the same id and with a figure from the pool.
BasicInfo* HealthOf(int eid) {
    const Ghost* ghost = GhostMgr::Instance().GetGhost(eid);
    return ghost != nullptr ? ghost->GetComp<BasicInfo>() : nullptr;
}

/// Whether the attacker has fallen in his swing, so that no blow will land. Projectiles fly on.
bool IsCutShort(int attacker, int skill) {
    const Ghost* ghost = GhostMgr::Instance().GetGhost(attacker);
    return ghost != nullptr && ghost->ActionType == GhostActionType::Die &&
           SkillDataSheet::GetStringValue(skill, "onGetSkillEffectMidData").empty();
}

}  // namespace

void AccurateHitMgr::Init() {
    Updater::Instance().onUpdate.Add(engine::Action::To<&AccurateHitMgr::OnUpdate>(this));
}

AccurateHitMgr::Moment* AccurateHitMgr::FindMoment(const HitPairingKey& key) {
    const auto found = std::find_if(moments_.begin(), moments_.end(),
                                    [&](const Moment& moment) { return moment.key == key; });
    return found != moments_.end() ? &*found : nullptr;
}

template <class Match, class Show>
bool AccurateHitMgr::Release(Match match, Show show) {
    // Showing a hit runs scripts, which may call back: the list is final before the first is shown.
    std::vector<WaitingHit> released = std::move(spare_);
    released.clear();
    std::erase_if(waiting_, [&](const WaitingHit& hit) {
        if (!match(hit)) return false;
        released.push_back(hit);
        return true;
    });
    for (const WaitingHit& hit : released) {
        if (hit.health.get() == HealthOf(hit.info.target)) show(hit);
    }
    const bool hasShown = !released.empty();
    spare_ = std::move(released);
    GiveRewards();
    return hasShown;
}

void AccurateHitMgr::LogAttackerAndSkillID(int, int src, int skillID, std::int16_t rand, int idx,
                                           KeyHitInfo info) {
    const HitPairingKey key{src, skillID, rand, idx};
    logLightningChain(info, info.target);
    if (Moment* moment = FindMoment(key)) {
        moment->secondsLeft = 0;
        executeDamageActionAndHilight(info, src, skillID);
    } else {
        const bool mayPay = IsMine(src) || IsPlayersTarget(info.target);
        waiting_.push_back({key, info, HealthOf(info.target), ++hitCount_, mayPay});
    }
}

void AccurateHitMgr::LogAttackRequest(int, int src, int skillID, std::int16_t rand, int idx) {
    const HitPairingKey key{src, skillID, rand, idx};
    const auto showInTurn = [=, this](const WaitingHit& hit) {
        const auto show = [=, this, info = hit.info] {
            executeDamageActionAndHilight(info, src, skillID);
        };
        if (hit.info.lightningChainTimeOffset <= 0) return show();
        DelayedTaskMgr::Instance().After(hit.info.lightningChainTimeOffset, show);
    };
    if (Release([&](const WaitingHit& hit) { return hit.key == key; }, showInTurn)) return;

    if (FindMoment(key) == nullptr) {
        moments_.push_back({key, KeyHitInfo::Scaled(m_fTimeout)});
    } else if (m_bIsShowLog) {
        Debuger::LogErrorFormat(
            "发现攻击请求字典中存在相同的key！如果{0}"
            "这个技能不是大风车性质的技能的话，那么就一定是配置错误！"
            "请重新检查OnAttack的idx是否配重复了。key={1}",
            skillID, fmt::format("src={0},skillid={1},rand={2},idx={3}", src, skillID, rand, idx));
    }
}

void AccurateHitMgr::refresh() {
    const float frameSeconds = engine::Time::Frame();
    for (WaitingHit& hit : waiting_) hit.info.timeout -= frameSeconds;
    Release(
        [](const WaitingHit& hit) {
            return hit.info.timeout <= 0 || IsCutShort(hit.key.src, hit.key.skillID);
        },
        [this](const WaitingHit& hit) {
            executeDamageActionAndHilight(hit.info, hit.key.src, hit.key.skillID);
        });

    for (Moment& moment : moments_) moment.secondsLeft -= frameSeconds;
    std::erase_if(moments_, [](const Moment& moment) { return moment.secondsLeft <= 0; });
}

void AccurateHitMgr::executeDamageActionAndHilight(const KeyHitInfo& info, int src, int skillID) {
    show_(info.target, info.type, info.damage, src, skillID);
    ShowLightningChainEffect(skillID, info.criminal, info.target);
}

// ---- rewards ----

void AccurateHitMgr::AfterKills(engine::Action action) {
    rewards_.push_back({std::move(action), hitCount_});
    GiveRewards();
}

void AccurateHitMgr::GiveRewards() {
    while (!rewards_.empty() && !IsKillWaiting(rewards_.front().lastHit)) {
        const engine::Action action = std::move(rewards_.front().action);
        rewards_.pop_front();  // before it runs, since it may call back
        Attempt([&] { action(); });
    }
}

bool AccurateHitMgr::IsKillWaiting(std::uint64_t lastHit) const {
    return std::ranges::any_of(waiting_, [&](const WaitingHit& hit) {
        if (hit.number > lastHit || hit.info.hp > 0 || !hit.mayPay) return false;
        // The first part of a blow brings its victim down.
        const Ghost* victim = GhostMgr::Instance().GetGhost(hit.info.target);
        return victim != nullptr && victim->ActionType != GhostActionType::Die;
    });
}

// ---- lightning ----

void AccurateHitMgr::SetLigntingChain(int src, int skillID, std::int16_t) {
    stopLogLightningChain();
    startLogLightningChain(skillID, src);
}

void AccurateHitMgr::startLogLightningChain(int skillID, int src) {
    if (!SkillProp::IsLightning(skillID)) return;
    chainDelay_ = 0;
    chainFrom_ = src;
}

void AccurateHitMgr::stopLogLightningChain() {
    chainDelay_ = KeyHitInfo::kNotInChain;
    chainFrom_ = -1;
}

void AccurateHitMgr::logLightningChain(KeyHitInfo& info, int target) {
    if (chainDelay_ < 0) return;
    info.SetLightningChainTimeOffset(chainDelay_);
    info.SetCriminal(chainFrom_);
    chainDelay_ += kChainStepSeconds;
    chainFrom_ = target;
}

void AccurateHitMgr::ShowLightningChainEffect(int skillID, int src, int next) {
    if (!SkillProp::IsLightning(skillID)) return;
    engine::SceneObject* from = GhostMgr::Instance().GetGhostObjByID(src);
    if (from == nullptr || GhostMgr::Instance().GetGhostObjByID(next) == nullptr) return;
    const int packet = DataPacketPool::newDataPacket();
    DataPacketPool::SetInt(packet, next);
    EffectMgr::Instance->PlayEffect(
        "Player/shandianlian#true#Ind", from, /*isOtherEffects=*/true,
        /*castTime=*/0, EffectCallback::To<&AccurateHitMgr::onLoadEffectComp>(this), packet);
}

void AccurateHitMgr::onLoadEffectComp(engine::SceneObject* eff, int dataPacketIdx) {
    if (eff == nullptr) return;
    if (auto* lifetime = eff->Get<DestroyForTime>()) lifetime->time = kChainEffectSeconds;
    const int target = DataPacketPool::GetInt(dataPacketIdx, 0);
    EffectMgr::SetLightningChain(eff, GhostMgr::Instance().GetGhostObjByID(target));
}

}  // namespace game
