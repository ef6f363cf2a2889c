#pragma once

#include <map>
#include <set>

#include "ui/framework/pointer/KeyBinding.h"

namespace game {

/// The keys that were pressed in this frame through on-screen buttons. `KeyBinding` reaches it by
/// messages.
class FInput final : public engine::Component {
public:
    static inline engine::Handle<FInput> ins;

    /// A later binding of the same key replaces the earlier.
    void OnKeyBinding(KeyBinding& binder) { bindings_[binder.keyCode] = &binder; }
    void OnKeyRemove(KeyBinding& binder) { bindings_.erase(binder.keyCode); }
    void OnKeyDown(UIKeyCode keyCode) { pressed_.insert(keyCode); }
    bool GetKeyDown(UIKeyCode keyCode) const { return pressed_.contains(keyCode); }
    void Reset() { pressed_.clear(); }

    void OnCreated() override { ins = this; }
    void OnLateFrame() override { Reset(); }

private:
    std::map<UIKeyCode, engine::Handle<KeyBinding>> bindings_;
    std::set<UIKeyCode> pressed_;
};

}  // namespace game
