#pragma once

#include "core/frame/Singleton.h"

namespace game {

/// The step of the start-up that stops a package which is too old to play, and sends the player to
/// the new one.
class ForceChangePackageManager : public Singleton<ForceChangePackageManager> {
public:
    /// Does not wait for `ApkVerCheck`: while no new package is known, the start-up goes on.
    void Check();
    /// Sends `EVENT_FORCE_CHANGE_PACKAGE`.
    void CompCheck();

private:
    friend class Singleton<ForceChangePackageManager>;
    ForceChangePackageManager() = default;
};

}  // namespace game
