#include "engine/ui/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/MeshEffect.h"
#include "engine/ui/RawImage.h"

namespace engine {

/// To templates and scripts an event is the list of its bound calls.
template <class... A>
struct Bind<ControlEvent<A...>> {
    using Calls = Bind<std::vector<BoundCall>>;

    static bool Fits(lua_State* state, int index) { return Calls::Fits(state, index); }
    static ControlEvent<A...> Get(lua_State* state, int index) {
        return Made(Calls::Get(state, index));
    }
    static void Push(lua_State* state, const ControlEvent<A...>& value) {
        Calls::Push(state, value.bound);
    }
    static ControlEvent<A...> From(const Value& value) { return Made(Calls::From(value)); }
    static Value To(const ControlEvent<A...>& value) { return Calls::To(value.bound); }

private:
    static ControlEvent<A...> Made(std::vector<BoundCall> calls) {
        ControlEvent<A...> made;
        made.bound = std::move(calls);
        return made;
    }
};

template <class... A>
void Rebind(ControlEvent<A...>& event, const Remap& remap) {
    detail::Rebind(event.bound, remap);
}

namespace {

/// Listeners that scripts add to an event of a control.
template <auto Event, class E = decltype(Event)>
struct Listeners;
template <auto Event, class C, class... A>
struct Listeners<Event, ControlEvent<A...> C::*> {
    static void Add(C& control, const Delegate<void(A...)>& listener) {
        (control.*Event).Add(listener);
    }
    static void Remove(C& control, const Delegate<void(A...)>& listener) {
        (control.*Event).Remove(listener);
    }
    static void RemoveAll(C& control) { (control.*Event).RemoveAll(); }
};

/// Scripts may give a texture, which they have just loaded, as a sprite.
Sprite* NewSprite(Texture& texture) { return &Asset::Make<Sprite>(texture.Name(), texture); }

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

    Describe<Canvas::Mode>("CanvasMode")
        .Enumerator("Screen", Canvas::Mode::Screen)
        .Enumerator("Camera", Canvas::Mode::Camera)
        .Enumerator("World", Canvas::Mode::World);
    Describe<Canvas>("Canvas")
        .Field<&Canvas::mode>("mode")
        .Field<&Canvas::worldCamera>("worldCamera")
        .Field<&Canvas::planeDistance>("planeDistance")
        .Field<&Canvas::overrideSorting>("overrideSorting")
        .Field<&Canvas::sortingOrder>("sortingOrder")
        .Field<&Canvas::referenceSize>("referenceSize")
        .Field<&Canvas::matchWidthOrHeight>("matchWidthOrHeight")
        .Property<&Canvas::ScaleFactor>("scaleFactor")
        .Static<&Canvas::UpdateAll>("UpdateAll");
    Describe<CanvasGroup>("CanvasGroup")
        .Field<&CanvasGroup::alpha>("alpha")
        .Field<&CanvasGroup::interactable>("interactable")
        .Field<&CanvasGroup::blocksPointer>("blocksPointer");
    Describe<Mask>("Mask").Field<&Mask::showGraphic>("showGraphic");
    Describe<PointerReceiver>("PointerReceiver");
}

void DescribeGraphics() {
    Describe<Graphic>("Graphic")
        .Field<&Graphic::Color, &Graphic::SetColor>("color")
        .Field<&Graphic::GetMaterial, &Graphic::SetMaterial>("material")
        .Field<&Graphic::takesPointer>("takesPointer")
        .Property<&Graphic::Rectangle>("rectTransform")
        .Property<&Graphic::FadeAlpha, &Graphic::SetFadeAlpha>("fadeAlpha");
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
    Describe<RawImage>("RawImage")
        .Extends<Graphic>()
        .Field<&RawImage::GetTexture, &RawImage::SetTexture>("texture")
        .Field<&RawImage::UvRect, &RawImage::SetUvRect>("uvRect")
        .Method<&RawImage::SetNativeSize>("SetNativeSize");
    Describe<DropShadow>("DropShadow")
        .Field<&DropShadow::Distance, &DropShadow::SetDistance>("distance")
        .Field<&DropShadow::Color, &DropShadow::SetColor>("color");
    Describe<Outline>("Outline").Extends<DropShadow>();
}

void DescribeControls() {
    Describe<BoundCall>("BoundCall")
        .Field<&BoundCall::target>("target")
        .Field<&BoundCall::method>("method")
        .Field<&BoundCall::argument>("argument");
    Describe<Control>("Control")
        .Field<&Control::Interactable, &Control::SetInteractable>("interactable")
        .Field<&Control::targetGraphic>("targetGraphic")
        .Field<&Control::normalColor>("normalColor")
        .Field<&Control::pressedColor>("pressedColor")
        .Field<&Control::disabledColor>("disabledColor")
        .Method<&Control::Select>("Select")
        .Static<&Control::Selected>("Selected")
        .Static<&Control::Deselect>("Deselect");
    using Clicks = Listeners<&Button::onClick>;
    Describe<Button>("Button")
        .Extends<Control>()
        .Field<&Button::onClick>("onClick")
        .Method<&Clicks::Add>("AddListener")
        .Method<&Clicks::Remove>("RemoveListener")
        .Method<&Clicks::RemoveAll>("RemoveAllListeners")
        .Method<&Button::Press>("Press");
}

}  // namespace

void DescribeWidgets() {
    DescribeRectangles();
    DescribeGraphics();
    DescribeControls();
}

}  // namespace engine
