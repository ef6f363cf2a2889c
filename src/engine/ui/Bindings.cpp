/*
 * Registers the widget types under the names by which templates and scripts reach them. Each
 * helper handles one family and builds its descriptions by chained calls that bind a string to a
 * member, an accessor pair or a function at compile time. Types with further entries from a helper
 * keep their describer in a local variable, so that it can be passed on by reference. Within these
 * families a base is described before the types that extend it, and an enumeration before the type
 * that uses it. The strings are an interface: changing one breaks the templates and scripts that
 * use it, while a C++ member can be renamed freely.
 */
#include "engine/ui/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ControlEventBinding.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/ScrollBar.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/ContentFitter.h"
#include "engine/ui/layout/GridGroup.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LineGroup.h"

namespace engine {

namespace {

/// Scripts may give a texture, which they have just loaded, as a sprite.
Sprite* NewSprite(Texture& texture) { return &Asset::Make<Sprite>(texture.Name(), texture); }

// The anchors, pivot, size delta and anchored position are fields; the offsets and the size are
// properties with setters too. Just `rect` comes without one, so it is there to be read.
void DescribeRectangles() {
    Describe<RectTransform>("RectTransform")
        .Field<&RectTransform::AnchorMin, &RectTransform::SetAnchorMin>("anchorMin")
        .Field<&RectTransform::AnchorMax, &RectTransform::SetAnchorMax>("anchorMax")
        .Field<&RectTransform::Pivot, &RectTransform::SetPivot>("pivot")
        .Field<&RectTransform::SizeDelta, &RectTransform::SetSizeDelta>("sizeDelta")
        .Field<&RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>(
            "anchoredPosition")
        .Property<&RectTransform::OffsetMin, &RectTransform::SetOffsetMin>("offsetMin")
        .Property<&RectTransform::OffsetMax, &RectTransform::SetOffsetMax>("offsetMax")
        .Property<&RectTransform::Size, &RectTransform::SetSize>("size")
        .Property<&RectTransform::Rect>("rect");

    // Scripts see the names, not the numbers, so the values in the enumeration may change as long
    // as these strings stay.
    Describe<Canvas::Mode>("CanvasMode")
        .Enumerator("Screen", Canvas::Mode::Screen)
        .Enumerator("Camera", Canvas::Mode::Camera)
        .Enumerator("World", Canvas::Mode::World);
    // The settings are plain members that Fit and the drawing read later, so writing one has no
    // effect at once. `scaleFactor` has no setter, because Fit works it out, and on a nested
    // canvas it is that of the root. UpdateAll lets a script bring layout and meshes up to date
    // within the frame, for example before it measures something it has just changed.
    Describe<Canvas>("Canvas")
        .Field<&Canvas::mode>("mode")
        .Field<&Canvas::worldCamera>("worldCamera")
        .Field<&Canvas::planeDistance>("planeDistance")
        .Field<&Canvas::overrideSorting>("overrideSorting")
        .Field<&Canvas::sortingOrder>("sortingOrder")
        .Field<&Canvas::referenceSize>("referenceSize")
        .Property<&Canvas::ScaleFactor>("scaleFactor")
        .Static<&Canvas::UpdateAll>("UpdateAll");
    // Writing these members runs no code of the group; only enabling and disabling it marks the
    // structure as changed.
    Describe<CanvasGroup>("CanvasGroup")
        .Field<&CanvasGroup::alpha>("alpha")
        .Field<&CanvasGroup::interactable>("interactable")
        .Field<&CanvasGroup::blocksPointer>("blocksPointer");
    Describe<Mask>("Mask").Field<&Mask::showGraphic>("showGraphic");
    // It has no members, but needs a description so that it can be put on an object: its presence
    // alone lets pointers hit a canvas that is sorted on its own.
    Describe<PointerReceiver>("PointerReceiver");
}

// Color and material go through setters, so the graphic learns of a change, while `takesPointer`
// is a plain member. The types that extend Graphic below need not repeat any of these.
void DescribeGraphics() {
    Describe<Graphic>("Graphic")
        .Field<&Graphic::Color, &Graphic::SetColor>("color")
        .Field<&Graphic::GetMaterial, &Graphic::SetMaterial>("material")
        .Field<&Graphic::takesPointer>("takesPointer")
        .Property<&Graphic::Rectangle>("rectTransform")
        .Property<&Graphic::FadeAlpha, &Graphic::SetFadeAlpha>("fadeAlpha");
    // `Create` is bound to the free function above, not to a member of Sprite. The sprite gets the
    // name of its texture.
    Describe<Sprite>("Sprite")
        .Extends<Asset>()
        .Static<&NewSprite>("Create")
        .Property<&Sprite::texture>("texture")
        .Property<&Sprite::Size>("size");
    Describe<Image::Kind>("ImageKind")
        .Enumerator("Simple", Image::Kind::Simple)
        .Enumerator("Sliced", Image::Kind::Sliced)
        .Enumerator("Tiled", Image::Kind::Tiled)
        .Enumerator("Filled", Image::Kind::Filled);
    Describe<Image::Fill>("ImageFill")
        .Enumerator("Horizontal", Image::Fill::Horizontal)
        .Enumerator("Vertical", Image::Fill::Vertical)
        .Enumerator("Radial90", Image::Fill::Radial90)
        .Enumerator("Radial180", Image::Fill::Radial180)
        .Enumerator("Radial360", Image::Fill::Radial360);
    // Each field here has a getter and a setter, so a script cannot change the image without its
    // own code running. Bind a new setting in the same way, not to the bare member.
    Describe<Image>("Image")
        .Extends<Graphic>()
        .Field<&Image::GetSprite, &Image::SetSprite>("sprite")
        .Field<&Image::GetKind, &Image::SetKind>("kind")
        .Field<&Image::FillMethod, &Image::SetFillMethod>("fillMethod")
        .Field<&Image::FillAmount, &Image::SetFillAmount>("fillAmount")
        .Field<&Image::FillOrigin, &Image::SetFillOrigin>("fillOrigin")
        .Field<&Image::FillsClockwise, &Image::SetFillsClockwise>("fillClockwise")
        .Field<&Image::PreservesAspect, &Image::SetPreservesAspect>("preserveAspect")
        .Method<&Image::SetNativeSize>("SetNativeSize");
    // It takes a texture directly, where Image takes a sprite; a script with a bare texture can
    // use this, or make a sprite with `Create`.
    Describe<RawImage>("RawImage")
        .Extends<Graphic>()
        .Field<&RawImage::GetTexture, &RawImage::SetTexture>("texture")
        .Field<&RawImage::UvRect, &RawImage::SetUvRect>("uvRect")
        .Method<&RawImage::SetNativeSize>("SetNativeSize");
    Describe<DropShadow>("DropShadow")
        .Field<&DropShadow::Distance, &DropShadow::SetDistance>("distance")
        .Field<&DropShadow::Color, &DropShadow::SetColor>("color");
    // Adds no entries of its own: distance and color come from DropShadow.
    Describe<Outline>("Outline").Extends<DropShadow>();
}

/// How it is drawn. Links have a text of their own.
TextLayout LayoutOf(const Label& label) {
    // The layout is made afresh at each call and nothing is kept, so the result fits the label's
    // current text and settings, at the price of a full layout for every read. Scripts should not
    // read the properties built on it in a tight loop.
    TextLayout layout;
    layout.Fit(label.Units(), label.CurrentSettings());
    return layout;
}
bool IsShortened(const Label& label) { return LayoutOf(label).IsShortened(); }
bool HasBrokenWord(const Label& label) {
    // The ellipsis is tested first, which makes the answer false without the cost of a layout when
    // it is on.
    return !label.Get<&TextSettings::ellipsis>() && LayoutOf(label).HasLongWord();
}

// Binds getter and setter of one text setting from a single member pointer, so the two cannot
// refer to different settings. With `&TextSettings::size` and "fontSize" it registers
// `Label::Get<&TextSettings::size>` and `Label::Set<&TextSettings::size>` as the field `fontSize`.
template <auto Setting>
void DescribeSetting(Describe<Label>& label, const char* name) {
    label.Field<&Label::Get<Setting>, &Label::Set<Setting>>(name);
}

void DescribeLabels() {
    // Kept in a variable because DescribeSetting adds to the same description by reference.
    Describe<Label> label("Label");
    label.Extends<Graphic>()
        .Field<&Label::Content, &Label::SetContent>("text")
        .Property<&Label::PreferredWidth>("preferredWidth")
        .Property<&Label::PreferredHeight>("preferredHeight")
        .Property<&IsShortened>("isShortened")
        .Property<&HasBrokenWord>("hasBrokenWord");
    // Some names differ from those of the members: `size` is `fontSize`, `style` is `fontStyle`
    // and `anchor` is `alignment`. A new text setting needs one more line here to reach scripts.
    DescribeSetting<&TextSettings::font>(label, "font");
    DescribeSetting<&TextSettings::size>(label, "fontSize");
    DescribeSetting<&TextSettings::style>(label, "fontStyle");
    DescribeSetting<&TextSettings::anchor>(label, "alignment");
    DescribeSetting<&TextSettings::lineSpacing>(label, "lineSpacing");
    DescribeSetting<&TextSettings::richText>(label, "richText");
    DescribeSetting<&TextSettings::wrap>(label, "wrap");
    DescribeSetting<&TextSettings::cutHeight>(label, "cutHeight");
    DescribeSetting<&TextSettings::ellipsis>(label, "ellipsis");
    DescribeSetting<&TextSettings::bestFit>(label, "bestFit");
    DescribeSetting<&TextSettings::bestFitMin>(label, "bestFitMin");
    DescribeSetting<&TextSettings::bestFitMax>(label, "bestFitMax");
}

void DescribeLayout() {
    // RebuildNow is static, so scripts call it on the type and not on a part.
    Describe<LayoutPart>("LayoutPart").Static<&LayoutPart::RebuildNow>("RebuildNow");
    Describe<LayoutElement>("LayoutElement")
        .Extends<LayoutPart>()
        .Field<&LayoutElement::ignoreLayout>("ignoreLayout")
        .Field<&LayoutElement::minWidth>("minWidth")
        .Field<&LayoutElement::minHeight>("minHeight")
        .Field<&LayoutElement::preferredWidth>("preferredWidth")
        .Field<&LayoutElement::preferredHeight>("preferredHeight")
        .Field<&LayoutElement::flexibleWidth>("flexibleWidth")
        .Field<&LayoutElement::flexibleHeight>("flexibleHeight");
    // The constructor lets a script make a padding from four numbers. As all four are floats, the
    // compiler would not notice if their order in Padding changed, but scripts would get wrong
    // sides.
    Describe<Padding>("Padding")
        .Constructor<float, float, float, float>()
        .Field<&Padding::left>("left")
        .Field<&Padding::right>("right")
        .Field<&Padding::top>("top")
        .Field<&Padding::bottom>("bottom");
    // Holds what line and grid groups share, so that both offer padding and alignment under the
    // same names.
    Describe<LayoutGroup>("LayoutGroup")
        .Extends<LayoutPart>()
        .Field<&LayoutGroup::padding>("padding")
        .Field<&LayoutGroup::childAlignment>("childAlignment");
    // One type serves rows and columns, with `vertical` choosing between them; there are no
    // separate names for the two.
    Describe<LineGroup>("LineGroup")
        .Extends<LayoutGroup>()
        .Field<&LineGroup::vertical>("vertical")
        .Field<&LineGroup::spacing>("spacing")
        .Field<&LineGroup::controlChildWidth>("controlChildWidth")
        .Field<&LineGroup::controlChildHeight>("controlChildHeight")
        .Field<&LineGroup::expandChildWidth>("expandChildWidth")
        .Field<&LineGroup::expandChildHeight>("expandChildHeight");
    Describe<GridGroup::Axis>("GridAxis")
        .Enumerator("Horizontal", GridGroup::Axis::Horizontal)
        .Enumerator("Vertical", GridGroup::Axis::Vertical);
    Describe<GridGroup::Constraint>("GridConstraint")
        .Enumerator("Flexible", GridGroup::Constraint::Flexible)
        .Enumerator("Columns", GridGroup::Constraint::Columns)
        .Enumerator("Rows", GridGroup::Constraint::Rows);
    // `spacing` is described here and in LineGroup, not in their base, since each has a member of
    // its own for it.
    Describe<GridGroup>("GridGroup")
        .Extends<LayoutGroup>()
        .Field<&GridGroup::cellSize>("cellSize")
        .Field<&GridGroup::spacing>("spacing")
        .Field<&GridGroup::startAxis>("startAxis")
        .Field<&GridGroup::constraint>("constraint")
        .Field<&GridGroup::constraintCount>("constraintCount");
    Describe<ContentFitter>("ContentFitter")
        .Extends<LayoutPart>()
        .Field<&ContentFitter::fitWidth>("fitWidth")
        .Field<&ContentFitter::fitHeight>("fitHeight");
}

// Controls with an event describe it twice: as a field, and through Listeners, which adds its
// entries to the same describer. That is why these are named variables and not one chain.
void DescribeControls() {
    Describe<BoundCall>("BoundCall")
        .Field<&BoundCall::target>("target")
        .Field<&BoundCall::method>("method")
        .Field<&BoundCall::argument>("argument");
    // Select works on one control, while Selected and Deselect are static, as they concern the
    // selection as a whole. `interactable` has a setter; the colors are plain members.
    Describe<Control>("Control")
        .Field<&Control::Interactable, &Control::SetInteractable>("interactable")
        .Field<&Control::targetGraphic>("targetGraphic")
        .Field<&Control::normalColor>("normalColor")
        .Field<&Control::pressedColor>("pressedColor")
        .Field<&Control::disabledColor>("disabledColor")
        .Method<&Control::Select>("Select")
        .Static<&Control::Selected>("Selected")
        .Static<&Control::Deselect>("Deselect");

    Describe<Button> button("Button");
    button.Extends<Control>().Field<&Button::onClick>("onClick").Method<&Button::Press>("Press");
    Listeners<&Button::onClick>::Describe(button);

    // The state goes through SetOn, so a script that writes `isOn` runs the toggle's own code
    // instead of just changing a flag.
    Describe<Toggle> toggle("Toggle");
    toggle.Extends<Control>()
        .Field<&Toggle::onChanged>("onChanged")
        .Field<&Toggle::mark>("mark")
        .Field<&Toggle::group>("group")
        .Field<&Toggle::IsOn, &Toggle::SetOn>("isOn");
    Listeners<&Toggle::onChanged>::Describe(toggle);

    // Only `value` goes through a setter. The bounds and `wholeNumbers` are plain members, so
    // writing them calls nothing of the slider.
    Describe<Slider> slider("Slider");
    slider.Extends<Control>()
        .Field<&Slider::onChanged>("onChanged")
        .Field<&Slider::fill>("fill")
        .Field<&Slider::handle>("handle")
        .Field<&Slider::minimum>("minimum")
        .Field<&Slider::maximum>("maximum")
        .Field<&Slider::wholeNumbers>("wholeNumbers")
        .Field<&Slider::Value, &Slider::SetValue>("value");
    Listeners<&Slider::onChanged>::Describe(slider);

    Describe<InputField::Kind>("InputKind")
        .Enumerator("Standard", InputField::Kind::Standard)
        .Enumerator("Integer", InputField::Kind::Integer)
        .Enumerator("Decimal", InputField::Kind::Decimal)
        .Enumerator("Alphanumeric", InputField::Kind::Alphanumeric)
        .Enumerator("Password", InputField::Kind::Password);
    // `text` is the content of the field itself, set through SetContent; `label` and `placeholder`
    // are separate members. `isFocused` has no setter, and a script takes the focus with the Focus
    // method.
    Describe<InputField> input("InputField");
    input.Extends<Control>()
        .Field<&InputField::onChanged>("onChanged")
        .Field<&InputField::onEndEdit>("onEndEdit")
        .Field<&InputField::label>("label")
        .Field<&InputField::placeholder>("placeholder")
        .Field<&InputField::characterLimit>("characterLimit")
        .Field<&InputField::kind>("kind")
        .Field<&InputField::multiLine>("multiLine")
        .Field<&InputField::Content, &InputField::SetContent>("text")
        .Property<&InputField::IsFocused>("isFocused")
        .Method<&InputField::Focus>("Focus");
    // These listeners are those of `onChanged`; `onEndEdit` is reached as a field.
    Listeners<&InputField::onChanged>::Describe(input);

    Describe<ScrollView::Movement>("ScrollMovement")
        .Enumerator("Free", ScrollView::Movement::Free)
        .Enumerator("Elastic", ScrollView::Movement::Elastic)
        .Enumerator("Clamped", ScrollView::Movement::Clamped);
    // It does not extend Control, so it has no `interactable` or state colors. The position can be
    // set, while `velocity` is given without a setter, next to StopMovement.
    Describe<ScrollView> scroll("ScrollView");
    scroll.Field<&ScrollView::onChanged>("onChanged")
        .Field<&ScrollView::content>("content")
        .Field<&ScrollView::viewport>("viewport")
        .Field<&ScrollView::horizontal>("horizontal")
        .Field<&ScrollView::vertical>("vertical")
        .Field<&ScrollView::movement>("movement")
        .Field<&ScrollView::inertia>("inertia")
        .Field<&ScrollView::elasticity>("elasticity")
        .Field<&ScrollView::deceleration>("deceleration")
        .Field<&ScrollView::wheelStep>("wheelStep")
        .Property<&ScrollView::NormalizedPosition, &ScrollView::SetNormalizedPosition>(
            "normalizedPosition")
        .Property<&ScrollView::Velocity>("velocity")
        .Method<&ScrollView::StopMovement>("StopMovement");
    Listeners<&ScrollView::onChanged>::Describe(scroll);

    // Like the view it is no Control here, and it has no event of its own; it refers to its view
    // by a field.
    Describe<ScrollBar>("ScrollBar")
        .Field<&ScrollBar::view>("view")
        .Field<&ScrollBar::handle>("handle");
}

}  // namespace

// Keep graphics ahead of labels, as Label extends the Graphic described there.
void DescribeWidgets() {
    DescribeRectangles();
    DescribeGraphics();
    DescribeLabels();
    DescribeLayout();
    DescribeControls();
}

}  // namespace engine
