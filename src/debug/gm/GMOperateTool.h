#pragma once

#include <string>

namespace game {

/// What the GM keys do; `GMManager` decides which one runs. Keys count as held, so an operation
/// repeats in every frame unless it has a cool-down.
class GMOperateTool {
public:
    /// Shows or hides the whole user interface.
    static void ActivePanelGMOrder(bool isShow);
    /// Shows or hides the frame-rate overlay.
    static void HideFpsTip(bool isShow);
    static bool IsOperatePanelAlive();

    static void HandleCharacterPanel();
    static void HandleNvShenPanel();
    static void HandleExChangePet();
    static void HandleExChangeHorse();
    static void HandleKillAll();
    static void HandleSkillUse();

    /// Returns the lowest digit from 1 to 9 that is held in the top row, or else on the keypad; -1
    /// for none.
    static int CheckClickNum(bool checkBoard);
    /// `funcid` is the path of a function id in the scripts' tables.
    static void SendMsgByFuncid(const std::string& funcid, int datax, int datay);
    /// Starts the one cool-down that all GM keys share. False while it is still running.
    static bool StartCooldown(float seconds);

    static inline int rotSpe = 5;          // how far an arrow key turns the model in a frame
    static inline float scaleTime = 0.5f;  // seconds in which the interface shrinks or grows
};

}  // namespace game
