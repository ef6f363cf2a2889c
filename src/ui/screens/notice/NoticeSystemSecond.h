#pragma once

#include "ui/screens/notice/PooledNoticeChannel.h"

namespace game {

/// One white line at a time, which pops in, stays a moment and goes.
class NoticeSystemSecond final : public PooledNoticeChannel<> {
public:
    NoticeSystemSecond() : PooledNoticeChannel("SystemNotificationItem", "", kSeconds) {}

    void Initialize() override;
    void AddNotify(const engine::Args& param) override;

private:
    static constexpr float kSeconds = 1.2f;  // that a line stays, and from turn to turn

    bool Advance(NoticeItemInfo& line, float frameSeconds) override;
    void ShowNotify() override;
    void ShowItem(const std::string& text);

    engine::Handle<engine::RectTransform> container_;
};

}  // namespace game
