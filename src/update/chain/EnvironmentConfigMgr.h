#pragma once

#include <cstdint>
#include <deque>

#include "core/frame/Singleton.h"
#include "resource/preload/IProgressStep.h"

namespace game {

/// Brings the client from a complete set of resources to the login window: a queue of steps, one
/// piece of work of the first one per frame.
class EnvironmentConfigMgr : public Singleton<EnvironmentConfigMgr> {
public:
    void Init();
    /// What a kind of step counts for; 0 when it is not in the list.
    static std::int32_t GetMaxStep(eEnvironmentConfigStep type) { return WeightOf(type); }

    void OnUpdate();

private:
    friend class Singleton<EnvironmentConfigMgr>;
    EnvironmentConfigMgr() = default;

    void CompConfig();

    /// Ends the start, with a message, when the scripts cannot be read or do not start.
    bool CanRun();

    std::deque<IProgressStep*> listAllStep_;
    bool areTablesDamaged_ = false;
    std::int32_t doneSteps_ = 0;   // units of the steps that are over
    std::int32_t totalSteps_ = 0;  // units of all
};

}  // namespace game
