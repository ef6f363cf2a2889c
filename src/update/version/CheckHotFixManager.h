#pragma once

#include <cstdint>

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"

namespace game {

/// Waits for the end of the hot-fix check. Meanwhile the player sees its progress, and is told when
/// it gets no further.
class CheckHotFixManager : public Singleton<CheckHotFixManager> {
public:
    /// The step of the start: `EVENT_CHECK_HOT_COMP` follows, inside the call when the check is
    /// over already.
    void Check();
    /// For a step that needs the result: calls it when there is one, perhaps inside this call.
    void Await(engine::Action whenOver);

private:
    friend class Singleton<CheckHotFixManager>;
    CheckHotFixManager() = default;

    void OnUpdate();
    void TellPlayer();

    engine::Action whenOver_;
    std::int32_t lastStep_ = 0;
    float stuckSeconds_ = 0;  // since the last progress, or since the player was told
    bool wasTold_ = false;
};

}  // namespace game
