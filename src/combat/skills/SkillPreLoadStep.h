#pragma once

#include <set>
#include <string>

#include "core/frame/Singleton.h"
#include "engine/base/Object.h"

namespace game {

/// Loads the resources of the skills when a character enters the game: its own class first.
class SkillPreLoadStep : public Singleton<SkillPreLoadStep> {
public:
    /// Once, and not before it is known which bundles need which.
    void AddPreSkill();

private:
    friend class Singleton<SkillPreLoadStep>;
    SkillPreLoadStep() = default;

    void AddPreQue(const std::set<std::string>& names);
    void CompAction(engine::Object* asset, int dataPacketIdx);

    bool isAddPreQue_ = false;
};

}  // namespace game
