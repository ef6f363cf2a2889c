#pragma once

#include <string>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/input/PointerHandler.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace engine {

/// A call that a template binds to a control: a method by name, with one fixed argument.
struct BoundCall {
    Handle<Component> target;
    std::string method;
    Value argument;
};

/// What a control tells. The calls that its template binds run first; `RemoveAll` takes away only
/// the listeners that code has added.
template <class... A>
class ControlEvent {
public:
    std::vector<BoundCall> bound;

    void Add(Delegate<void(A...)> listener) { added_.Add(std::move(listener)); }
    void Remove(const Delegate<void(A...)>& listener) { added_.Remove(listener); }
    void RemoveAll() { added_.Clear(); }
    void Send(A... arguments) const;

private:
    Multicast<void(A...)> added_;
};

/// A control that can be pressed, selected and greyed.
class Control : public Component, public PointerHandler {
public:
    bool Interactable() const { return interactable_; }
    void SetInteractable(bool interactable);
    /// Its own switch, and those of the canvas groups above.
    bool IsInteractable() const;

    Handle<Graphic> targetGraphic;
    Color normalColor, pressedColor{0.78f, 0.78f, 0.78f, 1},
        disabledColor{0.78f, 0.78f, 0.78f, 0.5f};

    /// The control that keys go to.
    static Control* Selected();
    void Select();
    static void Deselect();

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

private:
    bool interactable_ = true;
};

class Button final : public Control {
public:
    ControlEvent<> onClick;

    void Press();
    void OnPointerClick(const PointerEvent& event) override;
};

class Toggle final : public Control {
public:
    ControlEvent<bool> onChanged;
    Handle<Graphic> mark;
    /// Of toggles with the same group object only one is on.
    Handle<SceneObject> group;

    bool IsOn() const { return on_; }
    void SetOn(bool on);
    void OnPointerClick(const PointerEvent& event) override;

private:
    bool on_ = false;
};

class Slider final : public Control {
public:
    ControlEvent<float> onChanged;
    Handle<RectTransform> fill, handle;
    float minimum = 0, maximum = 1;
    bool wholeNumbers = false;

    float Value() const { return value_; }
    void SetValue(float value);
    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

private:
    float value_ = 0;
};

class InputField final : public Control {
public:
    enum class Content { Standard = 0, Integer = 2, Decimal = 3, Alphanumeric = 4, Password = 7 };

    ControlEvent<std::string> onChanged, onEndEdit;
    Handle<Label> label, placeholder;
    int characterLimit = 0;  // UTF-16 units; 0 is none
    Content content = Content::Standard;
    bool multiLine = false;

    std::string Content_() const;
    void SetContent(std::string_view utf8);
    bool IsFocused() const;
    void Focus();

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnFrame() override;

private:
    std::u16string text_;
    int caret_ = 0;
    int selection_ = 0;  // the other end of what is marked
};

class ScrollView final : public Component, public PointerHandler {
public:
    enum class Movement { Free = 0, Elastic = 1, Clamped = 2 };

    ControlEvent<Vector2> onChanged;  // also when code or inertia moves the content
    Handle<RectTransform> content, viewport;
    bool horizontal = true, vertical = true;
    Movement movement = Movement::Elastic;
    bool inertia = true;
    float elasticity = 0.1f;
    float deceleration = 0.135f;
    float wheelStep = 40;

    /// 0 to 1; 1 is the right end and the top.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);
    Vector2 Velocity() const { return velocity_; }
    void StopMovement();

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnScroll(const PointerEvent& event) override;
    void OnLateFrame() override;

private:
    Vector2 velocity_{0};
    bool dragging_ = false;
    Vector2 dragStart_{0}, contentStart_{0}, lastPosition_{0};
};

}  // namespace engine
