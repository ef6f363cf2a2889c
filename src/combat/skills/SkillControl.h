#pragma once

#include <map>
#include <memory>
#include <vector>

#include "core/frame/Manager.h"

namespace game {

class Ghost;
class SkillImp;

/// Decides whether a skill may be cast now, and runs the casts. What a skill does is up to the
/// server. Cast objects are pooled by kind and never destroyed.
class SkillControl : public Manager<SkillControl> {
public:
    enum class UseSkillType {
        Null = 0,          // cannot be cast
        NeedTarget = 1,    // the request names the target
        NeedPosition = 2,  // an area around a point
        NoNeed = 3,        // centred on the caster, for allies
    };

    static UseSkillType GetTypeById(int sid);
    static int GetSkillImpId() { return SkillImpId++; }
    /// The id of the next cast object.
    static inline int SkillImpId = 0;

    void Update() override;
    void Dispose() override;

    /// A skill whose target is out of range is refused, and becomes the pre-use skill of the
    /// actor's `CombatSystem`.
    bool CheckSkillCanUse(Ghost* ghost, int sid, bool isForce);
    void UseSkill(Ghost* owner, int sid);

    /// Takes a cast object from the pool. Null, with a log line, for a skill of no known kind.
    SkillImp* GetImpTypeBySid(int sid);
    void OnDisposeImp(SkillImp* imp);

private:
    friend class Singleton<SkillControl>;
    SkillControl();
    ~SkillControl() override;

    std::vector<std::unique_ptr<SkillImp>> all_;
    std::vector<SkillImp*> running_;
    std::map<UseSkillType, std::vector<SkillImp*>> free_;
};

}  // namespace game
