#pragma once

#include "ui/screens/notice/ScrollingNotice.h"

namespace game {

/// The server's announcements, one at a time, in yellow. The optional third parameter is a
/// priority: a lower one overtakes higher ones, and 0 goes to the end of the queue.
class NoticeSystem final : public ScrollingNotice {
public:
    NoticeSystem() : ScrollingNotice({"SystemNotificationItem", "", "SystemBg", "System"}) {}

    void AddNotify(const engine::Args& param) override;

private:
    void ShowNotify() override;
    void ShowItem(const std::string& text);
};

}  // namespace game
