#pragma once

#include <string>

#include "engine/text/TextGenerator.h"
#include "engine/ui/Graphic.h"

namespace engine {

/// A text on the screen.
class Label : public Graphic {
public:
    const std::u16string& Units() const { return text_; }
    void SetUnits(std::u16string text);
    std::string Content() const;
    void SetContent(std::string_view utf8);

    const TextSettings& Settings() const { return settings_; }
    void SetFont(Font* font);
    void SetFontSize(int size);
    void SetStyle(FontStyle style);
    void SetAnchor(TextAnchor anchor);
    void SetLineSpacing(float spacing);
    void SetWrap(bool wrap);
    void SetRichText(bool rich);
    void SetBestFit(bool on, int least, int most);

    /// Right at once, also on inactive objects.
    float PreferredWidth() const;
    float PreferredHeight() const;

    /// The lines and characters as they were laid out last.
    TextGenerator& Generator() { return generator_; }

    Texture* MainTexture() const override;

protected:
    void PopulateMesh(VertexBuilder& builder) override;

    std::u16string text_;
    TextSettings settings_;
    TextGenerator generator_;
};

}  // namespace engine
