#pragma once

#include "core/frame/Singleton.h"

namespace game {

/// The step of the start that fetches resource pack 1, without which a small first package cannot
/// show the login.
class CheckNecessaryManager : public Singleton<CheckNecessaryManager> {
public:
    /// `EVENT_ZIP_COMP` follows; inside the call when the pack is there.
    void Check();

private:
    friend class Singleton<CheckNecessaryManager>;
    CheckNecessaryManager() = default;

    void Execute();
    void CompHotfix();

    bool isDownloading_ = false;
};

}  // namespace game
