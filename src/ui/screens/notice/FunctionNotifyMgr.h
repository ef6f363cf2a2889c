#pragma once

#include <deque>
#include <vector>

#include "ui/screens/notice/NoticeItemInfo.h"

namespace game {

/// Notices for content that raises them past `NotifyMgr`. It sits on "NotifyLv2/Function"; each
/// entry's first parameter becomes a line that rises to `tagEndPos` within `tagTime` and then goes.
class FunctionNotifyMgr final : public engine::Component {
public:
    float tagEndPos = 147;
    float tagTime = 0.3f;
    float spaceTime = 0.1f;  // real seconds from one new line to the next, at least

    /// Adds it where it is missing.
    static FunctionNotifyMgr& Get();

    void SetData(engine::Args param) { waiting_.push_back(std::move(param)); }
    /// Drops what waits, and destroys all lines.
    void Clear();
    bool CheckCanNew() const;
    /// Shows the first entry that waits.
    void JoinNewItem();
    // These two do nothing; content may call them.
    void CheckShowItmeListState() const {}
    void ResetPos(float /*fTime*/) const {}

    void OnFrame() override;

private:
    void Recycle(std::size_t count);

    std::deque<engine::Args> waiting_;
    std::deque<NoticeItemInfo> shown_, free_;  // the oldest first
    float lastShownAt_ = 0;                    // real seconds; 0 is never
};

}  // namespace game
