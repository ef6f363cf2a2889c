#pragma once

#include "core/frame/Singleton.h"

namespace game {

/// The step of the start that downloads what the hot-fix check has found, and then makes the
/// server's version the local one.
///
/// Until that last step the old table and version stand, so a client that is killed on the way
/// compares again at its next start and fetches what is still missing.
class ExecuteHotFixManager : public Singleton<ExecuteHotFixManager> {
public:
    /// `EVENT_HOT_COMP` follows; inside the call when there is nothing to download.
    void Execute();

private:
    friend class Singleton<ExecuteHotFixManager>;
    ExecuteHotFixManager() = default;

    void ExecuteDown();
    void CompHotfix();
    void CopyFile();
};

}  // namespace game
