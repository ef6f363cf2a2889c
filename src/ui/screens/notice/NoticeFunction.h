#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "ui/framework/notice/NoticeChannel.h"

namespace game {

/// Short lines in the lower middle of the screen. A new one pops in; those before it shrink and
/// move up, three at most, and each leaves by rising and fading.
class NoticeFunction : public NoticeChannel {
public:
    void Initialize() override;
    void AddNotify(const engine::Args& param) override;
    void RmvNotify(const engine::SceneObject* go) override;
    void RmvAllNotify() override;

    void OnUpdate();

private:
    enum class State { None, Appear, Disappear, SmallInto, MoveUp1, MoveUpDisappear, Destroy };
    enum class Event { NewArrive, TimeOut };

    struct Line {
        engine::Handle<engine::SceneObject> item;  // the background
        engine::Handle<engine::Label> text;        // hangs elsewhere, over all backgrounds
        std::vector<engine::Handle<engine::Graphic>> graphics;
        State state = State::None;
        float elapse = 0;  // in this state
        float alpha = 0;
    };
    using LinePointer = std::shared_ptr<Line>;

    void ShowNotify();
    void ShowItem(const std::string& text);
    LinePointer NewLine();
    static void Hide(const Line& line);
    static void Change(Line& line, Event event);
    static State Next(State state, Event event);
    static float SecondsOf(State state);
    void Move(const LinePointer& line, float frameSeconds);
    static void SetAlpha(Line& line, float alpha);

    engine::Handle<engine::SceneObject> prototype_;
    engine::Handle<engine::RectTransform> board_, texts_;
    std::deque<std::string> waiting_;
    std::vector<LinePointer> lines_;  // on the screen, the oldest first
    std::deque<LinePointer> free_;
    float untilNext_ = 0;
};

}  // namespace game
