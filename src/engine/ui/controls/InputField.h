#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Label.h"
#include "engine/ui/controls/Control.h"
#include "engine/ui/controls/ControlEvent.h"
#include "engine/ui/controls/TextEdit.h"

namespace engine {

class InputMarks;

/// Takes a text from the player while it is the selected control. Return ends a text of one line,
/// Escape brings back the one that stood there.
class InputField final : public Control {
public:
    /// The numbers are those that templates use.
    enum class Kind { Standard = 0, Integer = 2, Decimal = 3, Alphanumeric = 4, Password = 7 };

    ControlEvent<std::string> onChanged, onEndEdit;
    Handle<Label> label;
    Handle<Graphic> placeholder;  // shown while there is no text
    int characterLimit = 0;       // UTF-16 units; 0 is none
    Kind kind = Kind::Standard;
    bool multiLine = false;

    std::string Content() const;
    /// Tells the listeners when it is another one, while it is active.
    void SetContent(std::string_view utf8);
    bool IsFocused() const { return Selected() == this; }
    void Focus() { Select(); }
    /// So that what is typed next takes the place of the text.
    void SelectAll() { edit_.MarkAll(); }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnFrame() override;

protected:
    void OnSelected() override;
    void OnDeselected() override;

private:
    bool Accepts(char16_t unit, std::size_t place) const;
    /// As much of it as the field may take.
    void Insert(std::u16string_view text);
    void TakeKeys();
    void TakeShortcuts();
    void StepLine(int lines, bool marks);
    /// Whether a key goes down or is held long enough to repeat.
    bool Goes(const char* key);
    void TellChange(const std::u16string& before);

    /// Shows the part of the text around the caret.
    void Show();
    void ShowLine(const std::u16string& text, std::size_t caret);
    void ShowLines(const std::u16string& text, std::size_t caret);
    void ShowMarks(std::size_t caret, std::size_t composed);
    std::size_t PlaceAt(Vector2 screenPoint) const;
    /// The one nearest to a point of the label, of those that are shown.
    std::size_t Nearest(Vector2 point) const;

    TextEdit edit_;
    std::u16string composed_;  // by an input method, and not yet typed
    std::u16string original_;
    std::size_t firstShown_ = 0;
    Handle<InputMarks> marks_;
    const char* heldKey_ = "";
    float repeatsAt_ = 0;
    float movedAt_ = 0;  // the caret does not blink while it moves
};

}  // namespace engine
