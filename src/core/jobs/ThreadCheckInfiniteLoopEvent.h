#pragma once

#include <atomic>
#include <string>

#include "core/jobs/BaseThreadEventHelper.h"

namespace game {

/// Writes down, every 10,000 passes, which sections are marked as entered.
class ThreadCheckInfiniteLoopEvent : public BaseThreadEvent {
public:
    void Begin() override;
    bool OnUpdate() override;

private:
    void Report();
    void NewFile();

    int tick_ = 0;  // passes since the last report
    std::string fileName_;
    int fileTick_ = 0;  // the next file's number
    int lineTick_ = 0;
};

/// A developer's aid for finding code that never leaves a loop. Code under suspicion marks numbered
/// sections as entered and left; one that never ends stands in every line of the log. Nothing
/// happens until a developer sets `isOpenCheck`.
class ThreadCheckInfiniteLoopEventHelper
    : public BaseThreadEventHelper<ThreadCheckInfiniteLoopEvent,
                                   ThreadCheckInfiniteLoopEventHelper> {
public:
    static inline std::atomic<bool> isOpenCheck = false;

    /// Starts the watch with an empty log folder. It goes on until the client ends.
    static void OpenCheck();

    // Marks section 0 to 4 as entered or left, and 0 or 1 with a text that says more. Any thread.
    static void EnterCheck(int nindex);
    static void ExitCheck(int nindex);
    static void EnterCheckStr(int nindex, std::string strContent);
    static void ExitCheckStr(int nindex);

    /// What is entered now, as the log shows it: "2,[1.text],".
    static std::string Entered();

    bool OnUpdateCheck() override { return true; }
};

}  // namespace game
