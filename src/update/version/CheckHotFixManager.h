#pragma once

#include "core/frame/Singleton.h"

namespace game {

/// The step of the start that shows the hot-fix check and waits for its end.
class CheckHotFixManager : public Singleton<CheckHotFixManager> {
public:
    /// `EVENT_CHECK_HOT_COMP` follows, inside the call when the check is over already. A client
    /// that a store is looking at does not wait for it.
    void Check();

private:
    friend class Singleton<CheckHotFixManager>;
    CheckHotFixManager() = default;

    void OnUpdate();
};

}  // namespace game
