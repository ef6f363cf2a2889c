#pragma once

#include "core/frame/Singleton.h"

namespace game {

/// Waits for the answer of the account service, without which the update cannot begin.
class PreFlowManager : public Singleton<PreFlowManager> {
public:
    /// `EVENT_ENTER_PRE_FLOW` follows.
    void Check();

private:
    friend class Singleton<PreFlowManager>;
    PreFlowManager() = default;

    void BeginEnterPreFlow();
    void OnUpdate();
};

}  // namespace game
