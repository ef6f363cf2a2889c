/*
 * Polls the registered front ends from a named frame update and passes errors from worker threads
 * to the log. Registering adds that update, and the poll takes it out again once it finds no front
 * end left.
 */
#include "core/jobs/ThreadEventHelperManager.h"

#include <utility>

#include "core/frame/Updater.h"
#include "core/jobs/ThreadManager.h"
#include "core/util/Debuger.h"

namespace game {

namespace {

constexpr const char* kUpdateName = "ThreadEventHelper";

}  // namespace

void ThreadEventHelperManager::Register(engine::Action action) {
    // Repeated for each front end; the fixed name keeps the poll from being added twice.
    Updater::Instance().AddUpdate(kUpdateName,
                                  engine::Action::To<&ThreadEventHelperManager::OnUpdate>(this));
    checkMessage_.Add(std::move(action));
}

void ThreadEventHelperManager::Remove(const engine::Action& action) {
    checkMessage_.Remove(action);
}

void ThreadEventHelperManager::AddErrorLog(std::string strContent) {
    if (strContent.empty()) return;
    const std::lock_guard lock(errorLock_);
    errors_.push_back(std::move(strContent));
}

void ThreadEventHelperManager::PrintAllErrorLog() {
    std::vector<std::string> errors;
    {
        // Held for the swap alone, so workers can add errors while the old ones are being logged.
        const std::lock_guard lock(errorLock_);
        errors.swap(errors_);
    }
    for (const std::string& error : errors) Debuger::LogError(error);
}

void ThreadEventHelperManager::OnUpdate() {
    PrintAllErrorLog();
    ThreadManager::Instance().CheckExcute();
    if (!checkMessage_.Empty()) {
        checkMessage_();
    } else {
        Updater::Instance().RemoveUpdate(
            kUpdateName, engine::Action::To<&ThreadEventHelperManager::OnUpdate>(this));
    }
}

}  // namespace game
