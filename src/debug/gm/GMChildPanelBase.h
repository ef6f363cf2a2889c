#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/ui/controls/InputField.h"

namespace game {

/// A page of the GM panel.
class GMChildPanelBase : public engine::Component {
public:
    virtual void OnAwake() {}
    /// Each time its tab is chosen.
    virtual void Init() {}

    void OnCreated() override { OnAwake(); }
};

/// Calls a method of the panel with the input's text when its editing ends. The input may be
/// missing.
template <class Panel, class Method>
void OnEndEdit(const engine::Handle<engine::InputField>& input, Panel* panel, Method method) {
    if (!input) return;
    input->onEndEdit.Add(engine::ControlEvent<std::string>::Listener::Closure(
        [target = engine::Handle<Panel>(panel), method](const std::string& text) {
            if (target) (target.get()->*method)(text);
        }));
}

}  // namespace game
