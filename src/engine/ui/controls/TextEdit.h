#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

/// A text with a caret and a marked part, as a person edits it. Places are UTF-16 units, never
/// inside a pair that stands for one letter.
class TextEdit {
public:
    const std::u16string& Text() const { return text_; }
    std::size_t Caret() const { return caret_; }
    /// The marked part lies between the caret and here.
    std::size_t Mark() const { return mark_; }
    std::size_t Begin() const { return caret_ < mark_ ? caret_ : mark_; }
    std::size_t End() const { return caret_ < mark_ ? mark_ : caret_; }
    std::u16string Marked() const { return text_.substr(Begin(), End() - Begin()); }

    /// The caret goes to the end.
    void SetText(std::u16string text);
    /// In place of the marked part.
    void Insert(std::u16string_view text);
    /// The marked part, or else one letter before or behind the caret.
    void Erase(bool before);

    void MoveTo(std::size_t place, bool marks);
    /// By a letter, or to the end of the marked part.
    void Step(bool forward, bool marks);
    void MarkAll();

    /// The next place from which a letter starts.
    std::size_t Next(std::size_t place) const;
    std::size_t Last(std::size_t place) const;

private:
    std::u16string text_;
    std::size_t caret_ = 0;
    std::size_t mark_ = 0;
};

}  // namespace engine
