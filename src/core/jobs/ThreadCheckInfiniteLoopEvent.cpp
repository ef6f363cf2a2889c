/*
 * Keeps a table of entered sections and texts, and has a background job append it to numbered log
 * files at intervals. Code under watch sets and clears marks from its own threads, while the
 * worker turns them into one line of text; a single mutex guards both arrays. Opening the watch
 * clears the marks and the folder before the worker starts.
 */
#include "core/jobs/ThreadCheckInfiniteLoopEvent.h"

#include <fmt/format.h>

#include <array>
#include <cstddef>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <utility>

#include "core/time/DateTime.h"
#include "engine/system/Device.h"

namespace game {

namespace {

constexpr int kPassesPerReport = 10000;
constexpr int kLinesPerFile = 10001;

std::mutex marksLock;
std::array<bool, 5> sections;
std::array<std::string, 2> texts;

// Serves both arrays and drops an index outside the given one, such as 5 for the sections or 2 for
// the texts.
template <class Marks, class Mark>
void Set(Marks& marks, int index, Mark mark) {
    if (!ThreadCheckInfiniteLoopEventHelper::isOpenCheck) return;
    if (index < 0 || static_cast<std::size_t>(index) >= marks.size()) return;
    const std::lock_guard lock(marksLock);
    marks[static_cast<std::size_t>(index)] = std::move(mark);
}

std::string Folder() { return engine::Device::PersistentPath() + "/quennadrel/CheckInfiniteLoop"; }

}  // namespace

void ThreadCheckInfiniteLoopEvent::Begin() { NewFile(); }

bool ThreadCheckInfiniteLoopEvent::OnUpdate() {
    // With the real clock the worker rests at least a millisecond between passes, so 10,000 passes
    // put reports at least ten seconds apart.
    if (++tick_ == kPassesPerReport) {
        tick_ = 0;
        Report();
    }
    return false;  // the watch never finishes, so nothing may wait for it
}

void ThreadCheckInfiniteLoopEvent::Report() {
    const std::string entered = ThreadCheckInfiniteLoopEventHelper::Entered();
    if (entered.empty()) return;
    std::ofstream file(fileName_, std::ios::binary | std::ios::app);
    file << entered << '\t' << DateTime::Now().Text() << "\r\n";
    file.close();
    // The line just written is counted first, so a file holds 10,001 lines before the next one
    // opens. A failed write changes files at once.
    if (!file || ++lineTick_ == kLinesPerFile) NewFile();
}

void ThreadCheckInfiniteLoopEvent::NewFile() {
    lineTick_ = 0;
    fileName_ = fmt::format("{}/{}.txt", Folder(), fileTick_++);
    std::ofstream(fileName_, std::ios::app);  // there from the start, so that it shows the watch
}

void ThreadCheckInfiniteLoopEventHelper::OpenCheck() {
    // A second call must return here, or it would delete the folder that the running worker writes
    // to.
    if (!isOpenCheck || Instance().isExecuting()) return;
    {
        const std::lock_guard lock(marksLock);
        sections = {};
        texts = {};
    }
    std::filesystem::remove_all(Folder());
    // The folder has to exist before Register, because the worker's Begin creates the first file
    // in it.
    std::filesystem::create_directories(Folder());
    Instance().Register();
}

void ThreadCheckInfiniteLoopEventHelper::EnterCheck(int nindex) { Set(sections, nindex, true); }
void ThreadCheckInfiniteLoopEventHelper::ExitCheck(int nindex) { Set(sections, nindex, false); }
void ThreadCheckInfiniteLoopEventHelper::EnterCheckStr(int nindex, std::string strContent) {
    Set(texts, nindex, std::move(strContent));
}
void ThreadCheckInfiniteLoopEventHelper::ExitCheckStr(int nindex) {
    Set(texts, nindex, std::string());
}

std::string ThreadCheckInfiniteLoopEventHelper::Entered() {
    const std::lock_guard lock(marksLock);
    // With sections 0 and 2 entered and text 1 set to "load", the result is "0,2,[1.load],". An
    // empty text counts as left, and an empty result makes Report write nothing.
    std::string entered;
    for (std::size_t i = 0; i < sections.size(); ++i) {
        if (sections[i]) entered += fmt::format("{},", i);
    }
    for (std::size_t i = 0; i < texts.size(); ++i) {
        if (!texts[i].empty()) entered += fmt::format("[{}.{}],", i, texts[i]);
    }
    return entered;
}

}  // namespace game
