#include "engine/ui/controls/InputField.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Input.h"
#include "engine/system/Window.h"
#include "engine/ui/Canvas.h"

namespace engine {

namespace {

constexpr float kFirstRepeat = 0.4f;  // seconds
constexpr float kNextRepeat = 0.04f;
constexpr float kBlink = 0.5f;

}  // namespace

/// The caret and what is marked, over the label.
class InputMarks final : public Graphic {
public:
    void Show(std::vector<Rect> marked, const Rect& caret) {
        if (marked == marked_ && caret == caret_) return;
        marked_ = std::move(marked);
        caret_ = caret;
        SetVerticesDirty();
    }

    bool IsSharp() const override { return true; }

protected:
    void PopulateMesh(VertexBuilder& builder) override {
        Color32 color = PackColor(Color());
        builder.AddQuad(caret_, {}, color);
        color.a /= 3;
        for (const Rect& rect : marked_) builder.AddQuad(rect, {}, color);
    }

private:
    std::vector<Rect> marked_;
    Rect caret_;
};

std::string InputField::Content() const { return ToUtf8(edit_.Text()); }

void InputField::SetContent(std::string_view utf8) {
    const std::u16string before = edit_.Text();
    edit_.SetText({});
    Insert(ToUtf16(utf8));
    Show();
    if (IsActive()) TellChange(before);
}

void InputField::TellChange(const std::u16string& before) {
    if (edit_.Text() != before) onChanged.Send(Content());
}

void InputField::OnEnabled() {
    Control::OnEnabled();
    Show();
}

void InputField::OnDisabled() {
    if (IsFocused()) Deselect();
}

void InputField::OnSelected() {
    original_ = edit_.Text();
    edit_.MoveTo(original_.size(), false);
    if (label && !marks_) {
        // In the label's own space.
        SceneObject& object = SceneObject::Create("Marks", &label->GetTransform());
        auto& rect = object.Add<RectTransform>();
        rect.SetPivot(label->Rectangle().Pivot());
        rect.SetAnchorMin(Vector2(0));
        rect.SetAnchorMax(Vector2(1));
        rect.SetSizeDelta(Vector2(0));
        rect.SetAnchoredPosition(Vector2(0));
        marks_ = &object.Add<InputMarks>();
        marks_->takesPointer = false;
    }
    Rect area;
    if (const auto* graphic = Owner().Get<Graphic>()) {
        const Vector2 size = graphic->Rectangle().Size();
        const Vector2 corner = graphic->Middle().value_or(Vector2(0)) - size / 2.0f;
        area = {corner.x, corner.y, size.x, size.y};
    }
    Window::StartTyping(area);
    movedAt_ = Time::UnscaledGame();
    Show();
}

void InputField::OnDeselected() {
    Window::StopTyping();
    composed_.clear();
    edit_.MoveTo(edit_.Caret(), false);
    firstShown_ = 0;
    Show();
    onEndEdit.Send(Content());
}

bool InputField::Accepts(char16_t unit, std::size_t place) const {
    const bool isBeforeMinus = place == 0 && edit_.Text().starts_with(u'-');
    const bool isDigit = unit >= u'0' && unit <= u'9';
    const bool isLetter = (unit >= u'a' && unit <= u'z') || (unit >= u'A' && unit <= u'Z');
    switch (kind) {
        case Kind::Integer:
        case Kind::Decimal: {
            const bool isPoint = unit == u'.' && kind == Kind::Decimal &&
                                 edit_.Text().find(u'.') == std::u16string::npos;
            return !isBeforeMinus && (isDigit || isPoint || (unit == u'-' && place == 0));
        }
        case Kind::Alphanumeric:
            return isDigit || isLetter;
        default:
            return unit >= u' ' || (unit == u'\n' && multiLine);
    }
}

void InputField::Insert(std::u16string_view text) {
    edit_.Insert({});  // what was marked makes room
    for (std::size_t i = 0; i < text.size();) {
        // Both halves of a pair, or neither.
        const bool isPair = text[i] >= 0xD800 && text[i] < 0xDC00 && i + 1 < text.size();
        const std::u16string_view letter = text.substr(i, isPair ? 2 : 1);
        i += letter.size();
        if (!Accepts(letter.front(), edit_.Caret())) continue;
        const std::size_t size = edit_.Text().size() + letter.size();
        if (characterLimit > 0 && size > static_cast<std::size_t>(characterLimit)) return;
        edit_.Insert(letter);
    }
}

bool InputField::Goes(const char* key) {
    const float now = Time::UnscaledGame();
    if (Input::KeyDown(key)) {
        heldKey_ = key;
        repeatsAt_ = now + kFirstRepeat;
        return true;
    }
    if (heldKey_ != key || !Input::KeyHeld(key) || now < repeatsAt_) return false;
    repeatsAt_ = now + kNextRepeat;
    return true;
}

void InputField::TakeShortcuts() {
    if (!Input::KeyHeld("Left Ctrl") && !Input::KeyHeld("Right Ctrl")) return;
    if (Input::KeyDown("A")) edit_.MarkAll();
    if (Input::KeyDown("V")) Insert(ToUtf16(Window::Clipboard()));
    const bool cuts = Input::KeyDown("X");
    if ((cuts || Input::KeyDown("C")) && edit_.Caret() != edit_.Mark() && kind != Kind::Password) {
        Window::SetClipboard(ToUtf8(edit_.Marked()));
        if (cuts) edit_.Insert({});
    }
}

void InputField::TakeKeys() {
    const bool marks = Input::KeyHeld("Left Shift") || Input::KeyHeld("Right Shift");
    if (Goes("Backspace")) edit_.Erase(true);
    if (Goes("Delete")) edit_.Erase(false);
    if (Goes("Left")) edit_.Step(false, marks);
    if (Goes("Right")) edit_.Step(true, marks);
    if (Goes("Up")) StepLine(-1, marks);
    if (Goes("Down")) StepLine(1, marks);
    if (Goes("Home")) edit_.MoveTo(0, marks);
    if (Goes("End")) edit_.MoveTo(edit_.Text().size(), marks);
}

void InputField::OnFrame() {
    if (!IsFocused()) return;
    const std::u16string before = edit_.Text();
    const std::size_t caret = edit_.Caret();
    const std::size_t mark = edit_.Mark();
    const std::u16string composed = std::exchange(composed_, ToUtf16(Input::Composed()));
    if (!Input::Typed().empty()) Insert(ToUtf16(Input::Typed()));

    bool ends = false;
    if (composed_.empty() && composed.empty()) {  // else the keys belong to the input method
        TakeShortcuts();
        TakeKeys();
        const bool returns = Input::KeyDown("Return");
        if (returns && multiLine) Insert(u"\n");
        if (Input::KeyDown("Escape")) edit_.SetText(original_);
        ends = (returns && !multiLine) || Input::KeyDown("Escape");
    }
    if (before != edit_.Text() || caret != edit_.Caret() || mark != edit_.Mark() ||
        composed != composed_) {
        movedAt_ = Time::UnscaledGame();
    }
    Show();
    const Handle<InputField> self = this;  // a listener may destroy it
    TellChange(before);
    if (ends && self && IsFocused()) Deselect();
}

void InputField::Show() {
    std::u16string text = edit_.Text();
    if (placeholder) placeholder->SetEnabled(text.empty() && composed_.empty());
    if (!label) return;
    TextSettings settings = label->Settings();
    settings.richText = false;
    settings.wrap = settings.cutHeight = multiLine;
    label->SetSettings(settings);
    if (kind == Kind::Password) text.assign(text.size(), u'*');
    text.insert(edit_.Caret(), composed_);
    const std::size_t caret = edit_.Caret() + composed_.size();
    multiLine ? ShowLines(text, caret) : ShowLine(text, caret);
    label->Generator().Populate(label->Units(), label->CurrentSettings());
    ShowMarks(caret, composed_.size());
}

void InputField::ShowLine(const std::u16string& text, std::size_t caret) {
    TextGenerator& generator = label->Generator();
    generator.Populate(text, label->CurrentSettings());
    const auto place = [&](std::size_t unit) { return generator.Characters()[unit].cursor.x; };
    const float room = label->Rectangle().Size().x;
    TextEdit letters;  // knows where they begin
    letters.SetText(text);
    letters.MoveTo(std::min(firstShown_, caret), false);
    std::size_t first = letters.Caret();
    while (first < caret && place(caret) - place(first) > room) first = letters.Next(first);
    // As much as fits, also of what stands before it once the text has become shorter.
    while (first > 0 && place(text.size()) - place(letters.Last(first)) <= room) {
        first = letters.Last(first);
    }
    firstShown_ = first;
    std::size_t end = text.size();
    while (end > caret && place(end) - place(firstShown_) > room) end = letters.Last(end);
    label->SetUnits(text.substr(firstShown_, end - firstShown_));
}

void InputField::ShowLines(const std::u16string& text, std::size_t caret) {
    TextSettings settings = label->CurrentSettings();
    settings.cutHeight = false;
    TextGenerator& generator = label->Generator();
    generator.Populate(text, settings);
    const auto& lines = generator.Lines();
    const auto lineOf = [&](std::size_t unit) {
        std::size_t line = lines.size() - 1;
        while (line > 0 && static_cast<std::size_t>(lines[line].firstUnit) > unit) --line;
        return line;
    };
    const std::size_t last = lineOf(caret);
    std::size_t first = std::min(lineOf(firstShown_), last);
    const float room = label->Rectangle().Size().y;
    while (first < last && lines[first].top - lines[last].top + lines[last].height > room) ++first;
    firstShown_ = static_cast<std::size_t>(std::max(lines[first].firstUnit, 0));
    label->SetUnits(text.substr(firstShown_));
}

void InputField::ShowMarks(std::size_t caret, std::size_t composed) {
    if (!marks_) return;
    if (!IsFocused()) {
        marks_->Show({}, {});
        return;
    }
    const TextGenerator& generator = label->Generator();
    const auto& characters = generator.Characters();
    const auto shown = [&](std::size_t unit) {
        return std::min(std::max(unit, firstShown_) - firstShown_, characters.size() - 1);
    };
    const auto heightAt = [&](std::size_t unit) {
        float height = 0;
        for (const TextGenerator::Line& line : generator.Lines()) {
            if (static_cast<std::size_t>(std::max(line.firstUnit, 0)) <= unit) height = line.height;
        }
        return height;
    };
    // Whole pixels are sharp.
    const float pixel = 1 / label->CurrentSettings().pixelsPerUnit;
    const TextGenerator::Character& at = characters[shown(caret)];
    const float height = heightAt(shown(caret));
    const float blinked = std::fmod(Time::UnscaledGame() - movedAt_, 2 * kBlink);
    const float width = std::max(std::round(2 / pixel / 1.5f), 1.0f) * pixel;
    const Rect bar =
        blinked < kBlink ? Rect{at.cursor.x, at.cursor.y - height, width, height} : Rect{};

    // The marked part, or what is composed with a line below it.
    std::vector<Rect> marked;
    const std::size_t begin = composed > 0 ? caret - composed : edit_.Begin();
    const std::size_t end = composed > 0 ? caret : edit_.End();
    for (std::size_t unit = shown(begin); unit < shown(end); ++unit) {
        const TextGenerator::Character& letter = characters[unit];
        const float tall = composed > 0 ? 2 * pixel : heightAt(unit);
        const Rect rect{letter.cursor.x, letter.cursor.y - heightAt(unit), letter.width, tall};
        if (!marked.empty() && marked.back().y == rect.y) {
            marked.back().width = rect.x + rect.width - marked.back().x;
        } else {
            marked.push_back(rect);
        }
    }
    marks_->SetColor(label->Color());
    marks_->Show(std::move(marked), bar);
}

std::size_t InputField::Nearest(Vector2 point) const {
    const TextGenerator& generator = label->Generator();
    const auto& characters = generator.Characters();
    const auto& lines = generator.Lines();
    std::size_t line = 0;
    while (line + 1 < lines.size() && point.y < lines[line].top - lines[line].height) ++line;
    const float top = lines[line].top;
    std::size_t nearest = 0;
    float distance = std::numeric_limits<float>::max();
    for (std::size_t unit = 0; unit < characters.size(); ++unit) {
        const Vector2 cursor = characters[unit].cursor;
        if (cursor.y != top || std::abs(cursor.x - point.x) >= distance) continue;
        distance = std::abs(cursor.x - point.x);
        nearest = unit;
    }
    return nearest;
}

std::size_t InputField::PlaceAt(Vector2 screenPoint) const {
    Vector2 local;
    if (!label || !PointerToLocal(label->Rectangle(), screenPoint, local)) return edit_.Caret();
    return firstShown_ + Nearest(local);
}

void InputField::StepLine(int lines, bool marks) {
    if (!label) return;
    const auto& all = label->Generator().Lines();
    const auto& characters = label->Generator().Characters();
    const std::size_t at = std::max(edit_.Caret(), firstShown_) - firstShown_;
    if (at >= characters.size()) return;
    const Vector2 from = characters[at].cursor;
    const float height = all.front().height;
    if (!multiLine) return;
    edit_.MoveTo(
        firstShown_ + Nearest({from.x, from.y - height * (0.5f + static_cast<float>(lines))}),
        marks);
}

void InputField::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    if (!IsFocused()) return;
    edit_.MoveTo(PlaceAt(event.position), false);
    movedAt_ = Time::UnscaledGame();
}

void InputField::OnDrag(const PointerEvent& event) {
    if (IsFocused()) edit_.MoveTo(PlaceAt(event.position), true);
}

}  // namespace engine
