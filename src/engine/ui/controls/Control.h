#pragma once

#include "engine/input/PointerHandler.h"
#include "engine/ui/Graphic.h"

namespace engine {

/// A control that can be pressed, selected and greyed.
class Control : public Component, public PointerHandler {
public:
    bool Interactable() const { return interactable_; }
    void SetInteractable(bool interactable);
    /// Its own switch, and those of the canvas groups above.
    bool IsInteractable() const;

    /// Takes the colours as factors on its own; without one it is the graphic of the same object.
    Handle<Graphic> targetGraphic;
    Color normalColor;
    Color pressedColor{0.78f, 0.78f, 0.78f, 1};
    Color disabledColor{0.78f, 0.78f, 0.78f, 0.5f};

    /// The control that keys go to: the one that was pressed last, until something else is.
    static Control* Selected();
    void Select();
    static void Deselect();
    /// Lets go of the selected one if it stands below an object that goes out of sight but stays
    /// active.
    static void DeselectBelow(const Transform& root);
    /// Lets go of the selected one when a finger comes down beside all controls. Once per frame.
    static void RunFrame();

    void OnEnabled() override { Tint(); }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;

protected:
    virtual void OnSelected() {}
    virtual void OnDeselected() {}

private:
    void SetPressed(bool pressed);
    void Tint();

    bool interactable_ = true;
    bool pressed_ = false;
};

}  // namespace engine
