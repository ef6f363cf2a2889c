#include "ui/screens/notice/NoticeFunction.h"

#include <algorithm>
#include <utility>

#include "core/frame/Updater.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutPart.h"
#include "resource/bundles/ResourceManager.h"
#include "script/queries/LuaColorManager.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float kLineHeight = 40;
constexpr float kNewScale = 1.2f;
constexpr float kShowSeconds = 0.2f;  // from one line to the next, and for each small movement
constexpr int kFontSize = 20;
constexpr Vector2 kSize{1280, 124};
constexpr Vector2 kMargin{70, 10};  // of the background around the text

engine::RectTransform& MakeBoard(const char* name, engine::Transform& parent, Vector2 size) {
    SceneObject& object = SceneObject::Create(name, &parent);
    object.SetLayer(parent.Owner().Layer());
    auto& board = object.Add<engine::RectTransform>();
    board.SetSize(size);
    object.GetTransform().SetLocalPosition(Vector3(0));
    return board;
}

}  // namespace

void NoticeFunction::Initialize() {
    prototype_ = ResourceManager::Instance().LoadBundle<SceneObject>(
        "ResFile/UI/UIComponentPrefab/NoticeFunction", true, true);
    Updater::Instance().onNoticeUpdate.Add(engine::Action::To<&NoticeFunction::OnUpdate>(this));

    engine::RectTransform& place =
        MakeBoard("Function", UIRootManager::Instance().NotifyLv2().GetTransform(), kSize);
    place.SetPivot({0.5f, 0});
    place.GetTransform().SetLocalPosition({0, 60, 0});
    board_ = &MakeBoard("Board", place.GetTransform(), kSize);
    texts_ = &MakeBoard("Text", place.GetTransform(), kSize);
}

void NoticeFunction::AddNotify(const engine::Args& param) {
    waiting_.push_back(param->front().Text());
}

// ---- each frame ----

void NoticeFunction::OnUpdate() {
    const float frameSeconds = engine::Time::Frame();
    for (std::size_t i = lines_.size(); i-- > 0;) {
        const LinePointer line = lines_[i];
        if (!line->item || !line->item->ActiveSelf()) continue;
        line->elapse += frameSeconds;
        auto* background = line->item->Get<engine::Image>();
        if (background != nullptr && !background->Enabled()) {
            // New from the template: only now the text has its size.
            background->SetEnabled(true);
            background->Rectangle().SetSize(line->text->Rectangle().Size() + kMargin);
        }
        Move(line, frameSeconds);
    }
    for (const LinePointer& line : lines_) {
        if (line->elapse > SecondsOf(line->state)) Change(*line, Event::TimeOut);
    }

    untilNext_ += frameSeconds;
    if (untilNext_ > kShowSeconds) {
        untilNext_ -= kShowSeconds;
        ShowNotify();
    }
}

void NoticeFunction::ShowNotify() {
    if (waiting_.empty()) return;
    for (const LinePointer& line : lines_) {
        if (line->item && line->item->ActiveSelf()) Change(*line, Event::NewArrive);
    }
    const std::string text = std::move(waiting_.front());
    waiting_.pop_front();
    ShowItem(text);
}

// ---- lines ----

NoticeFunction::LinePointer NoticeFunction::NewLine() {
    if (!free_.empty()) {
        LinePointer line = std::move(free_.front());
        free_.pop_front();
        return line;
    }
    if (!prototype_) return nullptr;
    SceneObject& item = engine::Instantiate(*prototype_);
    const engine::Transform* first = item.GetTransform().Child(0);
    auto* text = first != nullptr ? first->Owner().Get<engine::Label>() : nullptr;
    if (text == nullptr) {
        engine::Destroy(&item);
        return nullptr;
    }
    auto line = std::make_shared<Line>();
    line->item = &item;
    item.GetOrAdd<engine::CanvasGroup>();
    line->text = text;
    text->Set<&engine::TextSettings::style>(engine::FontStyle::Normal);
    line->graphics = item.AllInChildren<engine::Graphic>(true);
    item.GetTransform().SetLocalScale(Vector3(kNewScale));
    return line;
}

void NoticeFunction::ShowItem(const std::string& text) {
    const LinePointer line = NewLine();
    if (!line || !line->item || !line->text || !board_ || !texts_) return;
    const auto place = [](engine::Transform& part, engine::RectTransform& board) {
        part.SetParent(&board.GetTransform(), false);
        part.SetLocalPosition(Vector3(0));
        part.SetLocalScale(Vector3(1));
    };
    place(line->item->GetTransform(), *board_);
    engine::Label& label = *line->text;
    label.SetContent(text);
    engine::Color color = LuaColorManager::ColorX(LuaColorEnum::White);
    color.a = 0;
    label.SetColor(color);
    label.Set<&engine::TextSettings::size>(kFontSize);
    place(label.GetTransform(), *texts_);
    if (auto* background = line->item->Get<engine::RectTransform>()) {
        background->SetSize({label.PreferredWidth(), background->Size().y});
        engine::LayoutPart::RebuildNow(*background);
    }
    line->item->SetActive(true);
    label.Owner().SetActive(true);
    line->elapse = 0;
    line->state = State::Appear;
    lines_.push_back(line);
}

void NoticeFunction::Hide(const Line& line) {
    if (line.item) line.item->SetActive(false);
    if (line.text) line.text->Owner().SetActive(false);
}

void NoticeFunction::RmvNotify(const SceneObject* go) {
    const auto found = std::ranges::find_if(
        lines_, [&](const LinePointer& line) { return line->item.get() == go; });
    if (go == nullptr || found == lines_.end()) return;
    Hide(**found);
    free_.push_back(std::move(*found));
    lines_.erase(found);
}

void NoticeFunction::RmvAllNotify() {
    waiting_.clear();
    for (LinePointer& line : std::exchange(lines_, {})) {
        if (!line->item) continue;
        Hide(*line);
        free_.push_back(std::move(line));
    }
}

// ---- their movements ----

NoticeFunction::State NoticeFunction::Next(State state, Event event) {
    const bool isNew = event == Event::NewArrive;
    switch (state) {
        case State::Appear:
            return isNew ? State::SmallInto : State::Disappear;
        case State::SmallInto:
            return isNew ? State::MoveUp1 : State::MoveUpDisappear;
        case State::MoveUp1:
            return State::MoveUpDisappear;
        case State::Disappear:
        case State::MoveUpDisappear:
            return isNew ? state : State::Destroy;
        default:
            return state;
    }
}

void NoticeFunction::Change(Line& line, Event event) {
    const State next = Next(line.state, event);
    if (next == line.state) return;
    line.state = next;
    line.elapse = 0;
}

float NoticeFunction::SecondsOf(State state) {
    switch (state) {
        case State::Appear:
            return 1.4f;
        case State::SmallInto:
            return 1.3f;
        case State::MoveUp1:
            return 1.2f;
        default:
            return 1;
    }
}

void NoticeFunction::Move(const LinePointer& line, float frameSeconds) {
    if (!line->text) return;
    engine::Transform& item = line->item->GetTransform();
    engine::Transform& text = line->text->GetTransform();
    const float elapse = line->elapse;
    const auto scale = [&](float value) {
        item.SetLocalScale(Vector3(std::max(1.0f, value)));
        text.SetLocalScale(Vector3(std::max(1.0f, value)));
    };
    const auto moveTo = [&](float height) {
        item.SetLocalPosition({0, height, 0});
        text.SetLocalPosition({0, height, 0});
    };
    const auto rise = [&] {
        const Vector3 way(0, kLineHeight * frameSeconds / kShowSeconds, 0);
        item.SetLocalPosition(item.LocalPosition() + way);
        text.SetLocalPosition(text.LocalPosition() + way);
    };
    const float part = elapse / kShowSeconds;
    switch (line->state) {
        case State::Appear:
            item.SetLocalScale(Vector3(kNewScale));
            return SetAlpha(*line, std::min(part, 1.0f));
        case State::Disappear:
            scale(kNewScale - 5 * elapse);
            SetAlpha(*line, elapse < 0.1f ? 1 : 1 - (elapse - 0.1f) / 0.8f);
            return rise();
        case State::SmallInto:
            scale(kNewScale - 2.5f * elapse);
            return moveTo(std::min(kLineHeight * part, kLineHeight + 4));
        case State::MoveUp1:
            return moveTo(std::min(kLineHeight * (part + 1), 2 * kLineHeight + 4));
        case State::MoveUpDisappear:
            SetAlpha(*line, std::max(1 - part, 0.0f));
            return rise();
        case State::Destroy:
            return RmvNotify(line->item.get());
        case State::None:
            return;
    }
}

void NoticeFunction::SetAlpha(Line& line, float alpha) {
    if (std::exchange(line.alpha, alpha) == alpha) return;
    for (const auto& graphic : line.graphics) {
        if (!graphic) continue;
        engine::Color color = graphic->Color();
        color.a = alpha;
        graphic->SetColor(color);
    }
    line.text->SetFadeAlpha(alpha);
}

}  // namespace game
