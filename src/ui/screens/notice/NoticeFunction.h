#pragma once

#include "ui/screens/notice/PooledNoticeChannel.h"

namespace game {

/// A line of `NoticeFunction`; its `elapse` counts from the last change of state.
struct FunctionLine : NoticeItemInfo {
    enum class State { Appear, Disappear, SmallInto, MoveUp1, MoveUpDisappear, Destroy };

    State state = State::Appear;
};

/// Short lines in the lower middle of the screen. A new one pops in; those before it shrink and
/// move up, three at most, and each leaves by rising and fading.
class NoticeFunction final : public PooledNoticeChannel<FunctionLine> {
public:
    NoticeFunction() : PooledNoticeChannel("NoticeFunction", "*", /*intervalSeconds=*/0.2f) {}

    void Initialize() override;
    void AddNotify(const engine::Args& param) override;

private:
    bool Advance(FunctionLine& line, float frameSeconds) override;
    void ShowNotify() override;

    engine::Handle<engine::RectTransform> board_, texts_;  // all texts lie over all backgrounds
};

}  // namespace game
