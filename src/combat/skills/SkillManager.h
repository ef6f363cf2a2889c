#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "core/events/EventContainerOld.h"
#include "core/frame/Manager.h"

namespace game {

/// The local player's cooldowns, and the conversions between skills, skill-bar positions and the
/// slots of the skill panel: 0 is the base attack, 1 to 6 the role skills, 7 flying, 8 the
/// transformation. -1 is no position and no slot. The bar itself is the scripts'.
class SkillManager : public Manager<SkillManager> {
public:
    void Init(GameManager& manager) override;
    void Update() override { UpdateCooldown(); }
    void Dispose() override;

    /// Starts or renews a cooldown of whole seconds. The scripts hear of its start and of its end.
    void AddSkillCd(std::int64_t lsid, std::int64_t cd);
    void UpdateCooldown();
    /// The seconds left; 0 or less when the skill is ready.
    float GetSkillCD(int sid) const;
    /// True when the skill is ready.
    bool CheckSkillCoolDown(int sid) const { return GetSkillCD(sid) <= 0; }
    /// True while the skill has a cooldown.
    bool CheckHasSkillById(int sid) const { return cooldownEnds_.contains(sid); }
    void HandleOnLogOut(const DataPacket::Pointer& param);

    std::int16_t GetSkillDefaultPosition(int sid);
    bool JudgeSkillCanReplace(int sid);
    bool JudgeSkillCanReplace(std::int16_t pos, bool isLua) const;
    bool JudgeSkillPanelCanShow(int sid);
    std::int16_t ConvertSkillIdToPanelIdx(std::int16_t sid);
    std::int16_t ConvertPanelIdxToPosition(std::int16_t idx, bool trans) const;
    /// Returns the id of the skill in that slot.
    int ConvertPanelIdxToSkillInfo(std::int16_t idx) const;
    /// The cells are the skill id and its new position, a 16-bit number.
    void OnSendChangeSkillPositionReq(const DataPacket::Pointer& param);

    bool CheckHasEnoughMP(int sid) const;
    bool CheckSkillNoTargetCanUse(int sid) const;

private:
    friend class Singleton<SkillManager>;
    SkillManager() = default;

    std::map<int, std::int16_t> defaultPositions_;
    std::map<int, float> cooldownEnds_;  // in game time
    EventContainerOld events_{"SkillManager"};
    std::vector<int> ended_;  // scratch list of `UpdateCooldown`
};

}  // namespace game
