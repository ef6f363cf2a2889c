#pragma once

#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "core/jobs/BaseThreadEventHelper.h"
#include "resource/tables/Table.h"
#include "resource/tables/ThreadTableParseEvent.h"

namespace game {

/// Hands the texts of tables to their worker and the results back to them.
class ThreadTableParseEventHelper
    : public BaseThreadEventHelper<ThreadTableParseEvent, ThreadTableParseEventHelper> {
public:
    struct TableParseEventData {
        std::string strName;
        std::string content;
        TableBase* table = nullptr;
        std::function<void()> takeOver;  // empty when the parse has failed
    };

    /// A second job of a name that is still under way is dropped.
    void AddParseData(const std::string& strName, std::string content, TableBase& table);
    /// From 0 to 1; 100 when no table of that name is being parsed. Any thread, like all below.
    float GetProgress(const std::string& strName);
    void SetProgress(const std::string& strName, float progressValue);

    std::optional<TableParseEventData> GetParseData();
    void AddCompData(TableParseEventData data);

    bool OnUpdateCheck() override;

private:
    friend class Singleton<ThreadTableParseEventHelper>;
    ThreadTableParseEventHelper() = default;

    // Guarded by `lockObject`.
    std::deque<TableParseEventData> queWaitEvents_;
    std::deque<TableParseEventData> queComp_;
    std::map<std::string, float> dicCompProgress_;  // of all jobs that have not been handed back
};

}  // namespace game
