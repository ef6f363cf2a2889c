#include "engine/gui/Gui.h"

#include <cstddef>
#include <limits>
#include <utility>
#include <vector>

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/InputField.h"

namespace engine {

namespace {

constexpr int kTextSize = 18;
constexpr float kPadding = 8;

struct Widget {
    Handle<SceneObject> object;
    Handle<Label> label;
};

/// The retained widgets of one kind, reused from frame to frame.
struct Pool {
    std::vector<Widget> widgets;
    std::size_t used = 0;
    int frame = -1;  // that `used` counts

    void FollowFrame() {
        if (std::exchange(frame, Time::FrameCount()) != Time::FrameCount()) used = 0;
    }
    void HideUnused() {
        FollowFrame();
        for (std::size_t i = used; i < widgets.size(); ++i) widgets[i].object->SetActive(false);
    }
};

class GuiCanvas final : public Component {
public:
    static GuiCanvas& Get() {
        static Handle<GuiCanvas> instance;
        if (!instance) {
            SceneObject& object = SceneObject::Create("Gui");
            object.KeepAcrossScenes();
            object.Add<RectTransform>();
            auto& canvas = object.Add<Canvas>();
            canvas.referenceSize = Vector2(0);
            canvas.sortingOrder = std::numeric_limits<short>::max();
            instance = &object.Add<GuiCanvas>();
        }
        return *instance.get();
    }

    const Widget& Next(Pool& pool, const Rect& area, Widget (GuiCanvas::*make)()) {
        pool.FollowFrame();
        if (pool.used == pool.widgets.size()) pool.widgets.push_back((this->*make)());
        const Widget& widget = pool.widgets[pool.used++];
        RectTransform& rect = *widget.object->Get<RectTransform>();
        rect.SetAnchoredPosition({area.x, -area.y});
        rect.SetSizeDelta({area.width, area.height});
        widget.object->SetActive(true);
        return widget;
    }

    Widget MakeButton() {
        const Widget widget =
            MakeBox("Button", {0.25f, 0.28f, 0.33f, 0.9f}, TextAnchor::MiddleCenter);
        widget.object->Add<Button>().onClick.Add(
            Action::Closure([object = widget.object] { Get().clicked = object; }));
        return widget;
    }

    Widget MakeTextField() {
        const Widget widget =
            MakeBox("TextField", {0.05f, 0.05f, 0.07f, 0.8f}, TextAnchor::MiddleLeft);
        widget.object->Add<InputField>().label = widget.label;
        return widget;
    }

    void OnLateFrame() override {
        buttons.HideUnused();
        fields.HideUnused();
        clicked = {};
    }

    Pool buttons, fields;
    Handle<SceneObject> clicked;

private:
    Widget MakeBox(const char* name, const Color& color, TextAnchor anchor) {
        SceneObject& box = SceneObject::Create(name, &GetTransform());
        auto& rect = box.Add<RectTransform>();
        rect.SetAnchorMin({0, 1});
        rect.SetAnchorMax({0, 1});
        rect.SetPivot({0, 1});
        box.Add<Image>().SetColor(color);

        SceneObject& text = SceneObject::Create("Text", &box.GetTransform());
        auto& inside = text.Add<RectTransform>();
        inside.SetAnchorMin(Vector2(0));
        inside.SetAnchorMax(Vector2(1));
        inside.SetSizeDelta({-2 * kPadding, 0});
        inside.SetAnchoredPosition(Vector2(0));
        auto& label = text.Add<Label>();
        label.SetSettings({.size = kTextSize, .anchor = anchor, .richText = false, .wrap = false});
        label.takesPointer = false;
        return {&box, &label};
    }
};

}  // namespace

bool Gui::Button(const Rect& area, std::string_view caption) {
    GuiCanvas& canvas = GuiCanvas::Get();
    const Widget& widget = canvas.Next(canvas.buttons, area, &GuiCanvas::MakeButton);
    widget.label->SetContent(caption);
    return canvas.clicked == widget.object;
}

std::string Gui::TextField(const Rect& area, std::string_view text) {
    GuiCanvas& canvas = GuiCanvas::Get();
    const Widget& widget = canvas.Next(canvas.fields, area, &GuiCanvas::MakeTextField);
    InputField& field = *widget.object->Get<InputField>();
    if (!field.IsFocused() && field.Content() != text) field.SetContent(text);
    return field.Content();
}

}  // namespace engine
