#pragma once

#include <cstdint>
#include <memory>

#include "core/frame/Singleton.h"
#include "resource/preload/IProgressStep.h"
#include "script/hotfix/HotfixDomain.h"
#include "script/hotfix/ILMethod.h"

namespace game {

/// Loads the hot-update module and calls its entry class, "Hotfix.HotfixEntry", at the fixed
/// moments of the client's life. Without a module, or without one of the entry methods, that call
/// does nothing.
class HotfixBase : public Singleton<HotfixBase>, public IProgressStep {
public:
    static constexpr const char* DllPath = "Res/Code/Hotfix.dll";

    /// Nothing on the progress bar: the module is loaded by the first poll.
    std::int32_t TotalStep() override;
    std::int32_t CurStep() override;

    /// Loads the module, again if it was loaded already. What belongs to the old load goes on. An
    /// error in the module or its "Entry" reaches the caller, and the old load stays in use.
    void ReloadHotfix();
    /// Called once per frame: with `--developer`, F4 reloads.
    void UpdateScr();

    void OnUpdate();
    void LateUpdate();
    void ApplicationInitialize(std::int32_t step);
    void LoginGame();
    void LogoutGame();
    void OnApplicationQuit();

    /// Null until a module was loaded.
    const std::shared_ptr<HotfixDomain>& appDomain() const { return entry_.domain; }

private:
    friend class Singleton<HotfixBase>;
    HotfixBase() = default;

    /// False when the package has no module.
    bool LoadHotfixAssembly();
    void GotoHotfix();
    void CallBackHandle(bool state);

    /// A load of the module with the methods of its entry class.
    struct Entry {
        std::shared_ptr<HotfixDomain> domain;
        std::shared_ptr<IStaticMethod> start, onUpdate, lateUpdate, applicationInitialize,
            logoutGame, loginGame, onApplicationQuit;
    };

    Entry entry_;
    bool isInit_ = false;
    std::int32_t curStep_ = 0;
    std::int32_t maxStep_ = -1;  // not read yet
};

}  // namespace game
