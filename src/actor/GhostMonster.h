#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "actor/GhostBase.h"
#include "actor/IGhostReset.h"

namespace game {

class DataPacket;

/// Small, elite and boss: first of the open world, then of dungeons.
enum class MonsterType : std::int32_t {
    mtype_none = 0,
    mtype_out_xiaoguai = 1,
    mtype_out_jingying = 2,
    mtype_out_boss = 3,
    mtype_fuben_xiaoguai = 4,
    mtype_fuben_jingying = 5,
    mtype_fuben_boss = 6,
};

/// A monster, a boss, or the tombstone that counts down to a boss's revival. Its object goes back
/// to a pool and serves another entity later, so all its state is either built by `initialize` and
/// `OnModelLoaded` or cleared when the object is disabled.
class GhostMonster : public GhostBase, public IGhostReset {
public:
    static constexpr const char* STR_KEY_SOUND_BORN = "born";
    static constexpr const char* STR_KEY_SOUND_DIE = "die";

    MonsterType mtype = MonsterType::mtype_none;
    /// The clip "appear" or "show" plays; the monster cannot move meanwhile.
    bool m_bAppearAction = false;
    bool ShowEffectInLowQuality = false;
    /// The boss that a tombstone stands for.
    std::string mBossName;
    EffectPlay BornEffect;
    /// Below 0 the corpse stays, above 0 it dissolves; with 0 only that of an ordinary monster
    /// does.
    std::optional<int> MonsterDissolveData;

    /// `type` is a `MonsterType`; with 0 the kind stays as the creator has set it.
    void initialize(int id, int staticid, const std::string& mname, int lvl, int type,
                    engine::Vector3 curpos, int curdir, std::int64_t hpmax, std::int64_t hp,
                    RemoveFromList fun);
    void OnModelLoaded(engine::SceneObject* model) override;
    /// For an object from the pool, which has kept its model.
    void OnCacheLoaded() { OnModelLoaded(mModelPrefab()); }
    void OnEnabled() override;
    void OnDisabled() override { ReSet(); }
    void OnGhostRemoveFormList(float time) override;
    void Reset() override;
    /// The static id at its creation; a property may change the present one.
    int ModelKind() const override { return modelKind_; }

    std::string ShowName() override;
    using GhostBase::OnUpdate;
    void OnUpdate(float deltaTime) override;
    void SetEntityProp(int key, std::int64_t val) override;
    void playAction(GhostActionType type) override;
    void GhostStateReaction(GhostStateType type, bool state) override;
    void OnSoundBellow(const std::string& content) override;
    void setHead(bool force) override;
    bool AddHeadTitle() override;

    /// Puts the monster on that cell at once.
    void setKnockbackDesPos(engine::Vector3 pos);
    /// Empty for an unknown id.
    std::string GetBossNameByBossID(std::int64_t id) const;
    void PlaySound(const std::string& strKey) const;
    /// `val` is the server's time of the revival, in seconds.
    void SetReviveTimeShow(std::int64_t val);
    void setTombLeftTime(const std::string& name, float time);
    /// Puts the weapons back on a new body.
    void CheckModelShow(engine::SceneObject* body);

    // Handlers of events; none reads its packet.
    void OnBossAppear(const std::shared_ptr<DataPacket>&);
    void OnBossSkipAppearEvent(const std::shared_ptr<DataPacket>&);
    void OnChangeMonsterModel(const std::shared_ptr<DataPacket>&);

protected:
    void RestoreBody() override;

private:
    bool IsBoss() const { return GhostType == GhostType::GHOST_TYPE_MG; }
    bool IsTombstone() const { return GhostType == GhostType::GHOST_TYPE_TOMBSTONE; }
    void ReSet();
    void ForgetEntity();
    void ListenForIntroduction(bool listen);
    void BecomeTombstone();
    bool ReadModelConfig();
    void LieDead();
    /// Puts on what the properties say; without clothes that is the monster's own body.
    void Dress();
    void FaceCamera();
    void OnBornEffectLoaded(engine::SceneObject* effect, int);
    void EndBornEffect();
    void Dissolve();
    void GetUp();
    void FaceAttacker();
    std::string ReviveTimerName() const;
    void ShowReviveTime(std::int64_t secondsLeft);

    int modelKind_ = 0;
};

}  // namespace game
