#pragma once

#include <memory>

namespace game {

/// The client's own way of doing one quest. `HandleQuestMgr` keeps it from `Init` to `Dispose`.
class QuestImp : public std::enable_shared_from_this<QuestImp> {
public:
    explicit QuestImp(int questId) : sid(questId) {}
    virtual ~QuestImp() = default;

    /// It may dispose itself inside the call.
    virtual void Init();
    /// Also ends the pending quest check.
    virtual void Dispose();

    const int sid;
};

}  // namespace game
