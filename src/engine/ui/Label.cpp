#include "engine/ui/Label.h"

#include <utility>

#include "engine/base/Text.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"

namespace engine {

void Label::SetUnits(std::u16string text) {
    if (text_ == text) return;
    text_ = std::move(text);
    SetVerticesDirty();
    Rectangle().MarkLayout();
}

std::string Label::Content() const { return ToUtf8(text_); }
void Label::SetContent(std::string_view utf8) { SetUnits(ToUtf16(utf8)); }

void Label::SetSettings(const TextSettings& settings) {
    if (settings_ == settings) return;
    settings_ = settings;
    SetVerticesDirty();
    Rectangle().MarkLayout();
}

TextSettings Label::CurrentSettings() const {
    const RectTransform& rect = Rectangle();
    TextSettings settings = settings_;
    settings.color = Color();
    settings.extents = rect.Size();
    settings.pivot = rect.Pivot();
    const Canvas* canvas = RootCanvas();
    if (canvas != nullptr) settings.pixelsPerUnit = canvas->ScaleFactor();
    return settings;
}

float Label::Preferred(Measured& last, Measure& measure) const {
    const TextSettings settings = CurrentSettings();
    const std::u16string& text = ShownUnits();
    if (last.size < 0 || last.text != text || last.settings != settings) {
        last = {text, settings, measure(text, settings)};
    }
    return last.size;
}

float Label::PreferredWidth() const { return Preferred(width_, TextGenerator::PreferredWidth); }
float Label::PreferredHeight() const { return Preferred(height_, TextGenerator::PreferredHeight); }

Texture* Label::MainTexture() const {
    Font* font = settings_.FontOrDefault();
    return font != nullptr ? &font->GlyphTexture() : nullptr;
}

void Label::PopulateMesh(VertexBuilder& builder) {
    generator_.Populate(ShownUnits(), CurrentSettings());
    builder.vertices = generator_.Vertices();
    const auto count = static_cast<std::uint32_t>(builder.vertices.size());
    for (std::uint32_t i = 0; i < count; i += 4) {
        builder.triangles.insert(builder.triangles.end(), {i, i + 1, i + 2, i, i + 2, i + 3});
    }
}

void Label::RemakeAll(Font* font) {
    for (const Handle<Label>& label : World::All<Label>()) {
        if (font == nullptr || label->settings_.FontOrDefault() == font) label->SetVerticesDirty();
        // Letters take whole pixels, so the text may be a little wider or narrower.
        if (font == nullptr) label->Rectangle().MarkLayout();
    }
}

}  // namespace engine
