#pragma once

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"

namespace game {

/// The step of the start that fetches resource pack 1, without which a small first package cannot
/// show the login.
class CheckNecessaryManager : public Singleton<CheckNecessaryManager> {
public:
    /// `EVENT_ZIP_COMP` follows; inside the call when the pack is there.
    void Check();
    /// For a later step that has to be sure of the pack: calls it when it is there.
    void Await(engine::Action whenOver);

private:
    friend class Singleton<CheckNecessaryManager>;
    CheckNecessaryManager() = default;

    void Execute();
    /// As in `ExecuteHotFixManager`.
    void StartOver();
    void CompHotfix();

    engine::Action whenOver_;
    bool isDownloading_ = false;
};

}  // namespace game
