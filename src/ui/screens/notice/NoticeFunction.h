#pragma once

#include "ui/screens/notice/PooledNoticeChannel.h"

namespace game {

/// A notice of `NoticeFunction`; its `elapse` counts from the last change of state.
struct FunctionLine : NoticeItemInfo {
    enum class State { Appear, Disappear, SmallInto, MoveUp1, MoveUpDisappear, Destroy };

    State state = State::Appear;
    // A notice of several lines lifts itself by half of what it is higher, and those above it by
    // all.
    float lifted = 0;
    float lifts = 0;  // beside the way of the present state
};

/// Short notices in the lower middle of the screen. A new one pops in; those before it shrink and
/// move up, three at most, and each leaves by rising and fading. A long one has several lines.
class NoticeFunction final : public PooledNoticeChannel<FunctionLine> {
public:
    NoticeFunction() : PooledNoticeChannel("NoticeFunction", "*", /*intervalSeconds=*/0.2f) {}

    void Initialize() override;
    void AddNotify(const engine::Args& param) override;

private:
    bool Advance(FunctionLine& line, float frameSeconds) override;
    void ShowNotify() override;
    /// Breaks the text into lines. Returns how much higher than one line it is.
    static float Fit(const FunctionLine& line);

    engine::Handle<engine::RectTransform> board_, texts_;  // all texts lie over all backgrounds
};

}  // namespace game
