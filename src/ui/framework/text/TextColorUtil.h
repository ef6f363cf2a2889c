#pragma once

#include <map>

#include "engine/ui/Label.h"
#include "engine/ui/MeshEffect.h"

namespace game {

/// The outline of styled texts.
class OutlineEx final : public engine::Outline {};

/// Gives the text on its object one of the named styles, whose colours the scripts keep.
class TextColorUtil final : public engine::Component {
public:
    enum class ColorStyle {
        None,
        Depict,
        Gain,
        Cue,
        Info,
        Cut,
        DarkWhite,
        Blue,
        BlueNpc,
        BlueQuality,
        Purple,
        Orange,
        Pink,
        Red,
        Green,
        Gray,
        Yellow,
        TransparentWhite,
        TransparentBlue,
        TransparentPurple,
        TransparentOrange,
        TransparentRed,
        TransparentPink,
        TransparentYellow
    };

    bool outline = false;
    bool colorEnable = true;
    ColorStyle colorStyle = ColorStyle::None;
    engine::Color mOutLineColor{0, 0, 0, 0.39f};

    /// Asks the scripts for the colours, once. While they are not loaded, all styles are `None`.
    static void Init();
    static void SetTextColor(engine::Label& text, ColorStyle colorType);
    engine::Color getTextColorByStyle() const { return ColorOf(colorStyle); }
    void addOutline();

    void OnStarted() override;

private:
    static engine::Color ColorOf(ColorStyle style);

    static inline std::map<ColorStyle, engine::Color> styleColors_;
};

}  // namespace game
