#pragma once

#include <vector>

#include "ui/screens/notice/ScrollingNotice.h"

namespace game {

/// Players' comments that cross the upper screen in nine lanes. The second parameter is their
/// colour. The scripts say how many there may be at once; any more are dropped.
class NoticeBarrage final : public ScrollingNotice {
public:
    NoticeBarrage()
        : ScrollingNotice({"NotificationBarrageItem", "UIText", "BarrageBg", "Barrage"}) {}

    void Initialize() override;
    void AddNotify(const engine::Args& param) override;

private:
    /// All lanes get a line before any gets its second.
    float NextLane();

    int mostLines_ = 1;
    std::vector<float> lanes_;  // the heights that are left of this shuffle
};

}  // namespace game
