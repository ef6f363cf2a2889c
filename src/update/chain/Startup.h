#pragma once

#include "core/frame/Singleton.h"

namespace game {

/// The way from the first frame to the login window: a chain of steps on `EventManager`. Each one
/// takes its own event off the bus, puts the next step's on it and only then starts what will send
/// that event, since most of them send it at once. With nothing to wait for, the steps run within
/// each other in one frame.
///
/// | event | step |
/// | --- | --- |
/// | | reads the package's configuration and asks the platform for the channel |
/// | `EVENT_BEGIN_SPLASH` | texts, fonts and the checks of versions |
/// | `EVENT_LOGO_COMP` | waits for the account service |
/// | `EVENT_ENTER_PRE_FLOW` | music, and whether a new package is needed |
/// | `EVENT_FORCE_CHANGE_PACKAGE` | the repair, when it was asked for |
/// | `EVENT_REPAIR_CLIENT_COMP` | downloads the necessary pack of a first package |
/// | `EVENT_ZIP_COMP` | compares the resources with those of the server |
/// | `EVENT_CHECK_HOT_COMP` | downloads the update |
/// | `EVENT_HOT_COMP` | brings up scripts, managers and tables |
/// | `EVENT_CONFIG_ENVIRON_COMP` | opens the login window |
class Startup : public Singleton<Startup> {
public:
    /// Called once, when the entry component has been created.
    void Start();

    /// Whether windows may ask the player something.
    bool IsEndSplash = false;

private:
    friend class Singleton<Startup>;
    Startup() = default;

    void InitGlobal();
    void OnInit();
    void BeginSplash();
    void DoSplashBuryingPoint();
    void InitVerCheck();
    void EnterPreFlow();
    void BeginCheckForceChangePackage();
    void BeginCheckRepairClient();
    void BeginCheckNecessary();
    void BeginCheckHotFix();
    void ExecuteHotFix();
    void BeginConfigEnviron();
    void EnterGame();
    void InitQuality();

    template <auto Step>
    void WaitFor(int event);
    template <auto Step>
    void Passed(int event);
};

}  // namespace game
