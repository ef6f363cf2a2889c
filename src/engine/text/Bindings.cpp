/*
 * Binds font functions, markup escaping and two enumerations for scripts. The quoted names are
 * what scripts write, so changing one breaks them, while a C++ function can be renamed freely.
 */
#include "engine/text/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/text/Letters.h"
#include "engine/text/Markup.h"
#include "engine/text/TextSettings.h"

namespace engine {

void DescribeText() {
    // `IsZeroWidth` is overloaded, so the cast picks the version for a whole text; without it the
    // address would be ambiguous.
    Describe<Font>("Font")
        .Extends<Asset>()
        .Static<&Font::Default>("Default")
        .Static<static_cast<bool (*)(std::string_view)>(&IsZeroWidth)>("IsZeroWidth")
        .Method<&Font::CanDraw>("CanDraw")
        .Method<&Font::SplitAtEmoji>("SplitAtEmoji");
    Describe<Markup>("Markup").Static<&Markup::Escape>("Escape");
    Describe<FontStyle>("FontStyle")
        .Enumerator("Normal", FontStyle::Normal)
        .Enumerator("Bold", FontStyle::Bold)
        .Enumerator("Italic", FontStyle::Italic)
        .Enumerator("BoldAndItalic", FontStyle::BoldAndItalic);
    // Enumerators are listed by hand: a new one reaches scripts only once it is added here.
    Describe<TextAnchor>("TextAnchor")
        .Enumerator("UpperLeft", TextAnchor::UpperLeft)
        .Enumerator("UpperCenter", TextAnchor::UpperCenter)
        .Enumerator("UpperRight", TextAnchor::UpperRight)
        .Enumerator("MiddleLeft", TextAnchor::MiddleLeft)
        .Enumerator("MiddleCenter", TextAnchor::MiddleCenter)
        .Enumerator("MiddleRight", TextAnchor::MiddleRight)
        .Enumerator("LowerLeft", TextAnchor::LowerLeft)
        .Enumerator("LowerCenter", TextAnchor::LowerCenter)
        .Enumerator("LowerRight", TextAnchor::LowerRight);
}

}  // namespace engine
