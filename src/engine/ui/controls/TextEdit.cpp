#include "engine/ui/controls/TextEdit.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

bool IsSecondHalf(char16_t unit) { return unit >= 0xDC00 && unit < 0xE000; }

}  // namespace

void TextEdit::SetText(std::u16string text) {
    text_ = std::move(text);
    caret_ = mark_ = text_.size();
}

void TextEdit::Insert(std::u16string_view text) {
    const std::size_t begin = Begin();
    text_.replace(begin, End() - begin, text);
    caret_ = mark_ = begin + text.size();
}

void TextEdit::Erase(bool before) {
    if (caret_ == mark_) mark_ = before ? Last(caret_) : Next(caret_);
    Insert({});
}

void TextEdit::MoveTo(std::size_t place, bool marks) {
    caret_ = std::min(place, text_.size());
    if (caret_ < text_.size() && IsSecondHalf(text_[caret_])) caret_ = Last(caret_);
    if (!marks) mark_ = caret_;
}

void TextEdit::Step(bool forward, bool marks) {
    if (!marks && caret_ != mark_) {
        MoveTo(forward ? End() : Begin(), false);
    } else {
        MoveTo(forward ? Next(caret_) : Last(caret_), marks);
    }
}

void TextEdit::MarkAll() {
    mark_ = 0;
    caret_ = text_.size();
}

std::size_t TextEdit::Next(std::size_t place) const {
    if (place >= text_.size()) return text_.size();
    ++place;
    return place < text_.size() && IsSecondHalf(text_[place]) ? place + 1 : place;
}

std::size_t TextEdit::Last(std::size_t place) const {
    if (place == 0) return 0;
    --place;
    return place > 0 && IsSecondHalf(text_[place]) ? place - 1 : place;
}

}  // namespace engine
