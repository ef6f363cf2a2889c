#pragma once

namespace game {

/// The numbers by which the session names windows to `Windows`, and what it shows them with.
struct SessionWindows {
    static constexpr int kLogin = 1;
    static constexpr int kInGame = 2;
    static constexpr int kWait = 50;
    static constexpr int kNotice = 51;
    static constexpr int kConsole = 52;  // of the game masters
    static constexpr int kCharacters = 106;
    static constexpr int kPrepare = 108;
    static constexpr int kConnectionLost = 357;

    // How a window is shown.
    static constexpr int kHideOthers = 1;
    static constexpr int kNoNeedBack = 2;
    static constexpr int kNoNeedBackHideOthers = 3;

    // Buttons of a notice.
    static constexpr int kBoth = 2;
    static constexpr int kOnlyOk = 5;

    static constexpr int kFunctionNotice = 4;
    static constexpr int kLoginStep = 2;  // of the login window
};

}  // namespace game
