#pragma once

#include <cstdint>
#include <deque>
#include <vector>

#include "combat/hits/KeyHitInfo.h"
#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"
#include "engine/scene/SceneObject.h"

namespace game {

class BasicInfo;

/// What a damage hit and a hit moment must agree on. The target is no part of it: one moment shows
/// the hits on all targets.
struct HitPairingKey {
    int src;
    int skillID;
    std::int16_t rand;  // the link number of the cast, which the server echoes as its `step`
    int idx;

    friend bool operator==(const HitPairingKey&, const HitPairingKey&) = default;
};

/// Shows the server's damage at the moment in which the attacker's animation lands the blow.
/// Whichever of the two comes first waits for the other: damage until its time-out or the
/// attacker's death, when it is shown anyway, a moment until it is forgotten. It changes no hit
/// points.
class AccurateHitMgr : public Singleton<AccurateHitMgr> {
public:
    using OnExecuteDamageActionAndHilight =
        engine::Delegate<void(int eid, std::int16_t type, float damage, int src, int skillID)>;

    /// Puts it on the frame. Start-up calls it once.
    void Init();
    void OnUpdate() { refresh(); }
    void SetCallback(OnExecuteDamageActionAndHilight callback) { show_ = std::move(callback); }

    /// Damage arrives. `eid` is not used; the target is that of `info`.
    void LogAttackerAndSkillID(int eid, int src, int skillID, std::int16_t rand, int idx,
                               KeyHitInfo info);
    /// A blow lands. `eid` is not used.
    void LogAttackRequest(int eid, int src, int skillID, std::int16_t rand, int idx);
    /// Ages what waits.
    void refresh();
    void executeDamageActionAndHilight(const KeyHitInfo& info, int src, int skillID);

    /// What the server gives for a kill comes together with the damage. Runs the action as soon as
    /// the player has seen the kills that he has been told of: at once, unless a blow of his, or on
    /// his target, is still to land. No action overtakes another, and none waits for longer than a
    /// hit does.
    void AfterKills(engine::Action action);

    // A lightning skill jumps from target to target, in the order in which their damage arrives.
    // There is one chain for all attackers.
    /// Any skill is used: ends the chain, and starts one for a lightning skill.
    void SetLigntingChain(int src, int skillID, std::int16_t rand);
    void startLogLightningChain(int skillID, int src);
    void stopLogLightningChain();
    void logLightningChain(KeyHitInfo& info, int target);
    void ShowLightningChainEffect(int skillID, int src, int next);
    void onLoadEffectComp(engine::SceneObject* eff, int dataPacketIdx);

    /// Seconds that a moment waits, and damage whose skill has no time-out of its own.
    float m_fTimeout = 1.5f;
    /// Reports a moment that a clip raises twice.
    bool m_bIsShowLog = false;

private:
    friend class Singleton<AccurateHitMgr>;
    AccurateHitMgr() = default;

    struct WaitingHit {
        HitPairingKey key;
        KeyHitInfo info;
        engine::Handle<BasicInfo> health;  // the target's, which may come back wounded
        std::uint64_t number;              // counts the hits that had to wait
        bool mayPay;                       // the player's own, or on his target
    };
    struct Reward {
        engine::Action action;
        std::uint64_t lastHit;  // the latest that waited when it came
    };
    struct Moment {
        HitPairingKey key;
        float secondsLeft;  // 0 once damage has met it: it lasts until the next refresh
    };

    Moment* FindMoment(const HitPairingKey& key);
    /// Takes the hits that match out of the waiting list, and then shows each. False for none.
    template <class Match, class Show>
    bool Release(Match match, Show show);
    /// Whether a waiting hit up to that number kills somebody who still stands, and is the player's
    /// or kills his target.
    bool IsKillWaiting(std::uint64_t lastHit) const;
    void GiveRewards();

    std::vector<WaitingHit> waiting_;  // in the order of arrival
    std::vector<WaitingHit> spare_;    // keeps its memory for `Release`
    std::vector<Moment> moments_;
    std::uint64_t hitCount_ = 0;
    std::deque<Reward> rewards_;
    OnExecuteDamageActionAndHilight show_;
    float chainDelay_ = KeyHitInfo::kNotInChain;  // of the next hit of the chain
    int chainFrom_ = -1;
};

}  // namespace game
