#pragma once

#include "ui/screens/notice/PooledNoticeChannel.h"

namespace game {

struct BossWarning : NoticeItemInfo {
    int boss = 0;  // his entity id, or 0
};

/// A large warning, always with the same text, that pops in, holds and fades. Several stack
/// upwards, the newest at the bottom. One whose third parameter is the id of a boss ends with him.
class NoticeBossWarning final : public PooledNoticeChannel<BossWarning> {
public:
    NoticeBossWarning() : PooledNoticeChannel("NotificationItem", "*", /*intervalSeconds=*/0.5f) {}

    void Initialize() override;
    void AddNotify(const engine::Args& param) override;

private:
    bool Advance(BossWarning& item, float frameSeconds) override;
    void ShowNotify() override;
    void OnChangedInRangeNpcState() { RmvAllNotify(); }

    engine::Handle<engine::RectTransform> board_, texts_;  // all texts lie over all backgrounds
};

}  // namespace game
