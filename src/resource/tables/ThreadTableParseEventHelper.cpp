/*
 * Passes table texts to a worker and brings the outcomes back. AddParseData enters a name in the
 * progress map and queues the text; the worker's OnUpdate takes it, parses it without holding the
 * lock and queues the outcome, which OnUpdateCheck gives to the table. A name stays in the map
 * throughout, so the map tells both what is running and what must not be queued again.
 */
#include "resource/tables/ThreadTableParseEventHelper.h"

#include <utility>

#include "core/jobs/ThreadEventHelperManager.h"

namespace game {

void ThreadTableParseEventHelper::AddParseData(const std::string& strName, std::string content,
                                               TableBase& table) {
    {
        const std::lock_guard lock(lockObject);
        // The name is the key, not the table, and the text of a dropped job is discarded.
        if (!dicCompProgress_.try_emplace(strName, 0.0f).second) return;
        queWaitEvents_.push_back({strName, std::move(content), &table, nullptr});
    }
    Register();
}

float ThreadTableParseEventHelper::GetProgress(const std::string& strName) {
    const std::lock_guard lock(lockObject);
    const auto found = dicCompProgress_.find(strName);
    return found != dicCompProgress_.end() ? found->second : 100;
}

void ThreadTableParseEventHelper::SetProgress(const std::string& strName, float progressValue) {
    const std::lock_guard lock(lockObject);
    const auto found = dicCompProgress_.find(strName);
    // An unknown name is not added: such an entry would never be erased, and OnUpdateCheck would
    // go on returning true.
    if (found != dicCompProgress_.end()) found->second = progressValue;
}

std::optional<ThreadTableParseEventHelper::TableParseEventData>
ThreadTableParseEventHelper::GetParseData() {
    const std::lock_guard lock(lockObject);
    if (queWaitEvents_.empty()) return std::nullopt;
    TableParseEventData data = std::move(queWaitEvents_.front());
    queWaitEvents_.pop_front();
    return data;
}

void ThreadTableParseEventHelper::AddCompData(TableParseEventData data) {
    const std::lock_guard lock(lockObject);
    queComp_.push_back(std::move(data));
}

bool ThreadTableParseEventHelper::OnUpdateCheck() {
    std::deque<TableParseEventData> parsed;
    {
        const std::lock_guard lock(lockObject);
        // Swapped out so that the callbacks run without the lock. Their names are already erased,
        // so a callback may queue the same table again.
        parsed.swap(queComp_);
        for (const TableParseEventData& data : parsed) dicCompProgress_.erase(data.strName);
    }
    for (const TableParseEventData& data : parsed) {
        data.table->ThreadCallBack(data.strName, data.takeOver);
    }
    const std::lock_guard lock(lockObject);
    // Counts jobs that the callbacks have just added.
    return !dicCompProgress_.empty();
}

bool ThreadTableParseEvent::OnUpdate() {
    auto& helper = ThreadTableParseEventHelper::Instance();
    auto data = helper.GetParseData();
    if (!data) return false;
    try {
        data->takeOver = data->table->ParseCourse(data->strName, data->content, [&](float part) {
            helper.SetProgress(data->strName, part);
        });
    } catch (const std::exception& e) {
        // The job is still handed back, with an empty takeOver, so the table's load comes to an
        // end.
        ThreadEventHelperManager::Instance().AddErrorLog(data->strName + ": " + e.what());
    }
    helper.AddCompData(std::move(*data));
    return true;
}

}  // namespace game
