#pragma once

#include <string>

#include "core/frame/Singleton.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// Sends the game master's commands, which only the server interprets, and reads the GM keys.
class GMManager : public Singleton<GMManager> {
public:
    /// Sends the text as one command, unchanged.
    void SendGM(const std::string& cmd) const;

    /// Whether the GM panel is open. Return then belongs to its fields, not to the console.
    bool CheckOpenGMPanel() const { return goPanel && goPanel->ActiveSelf(); }
    bool IsShow() const { return CheckOpenGMPanel(); }
    /// Opens the window "GMPanel".
    void CheckUIState() const;

    /// Starts the cool-down of the GM keys. False while it is still running.
    bool CheckOperateCD() const;
    /// The GM keys of this frame.
    void OnUpdate();

    int t = 0;               // the key mode: 1 while the single-letter keys are live
    float scaleTime = 0.5f;  // seconds of the cool-down
    /// The panel's script sets it.
    engine::Handle<engine::SceneObject> goPanel;

private:
    friend class Singleton<GMManager>;
    GMManager() = default;

    /// Returns whether the mode is on now.
    bool FlipMode() { return (t = 1 - t) == 1; }
    void HandleWindowKeys() const;
};

/// Whether either Ctrl key is held.
bool IsCtrlHeld();
/// Whether a text field has the keyboard focus.
bool IsTyping();
/// For what listens to the end of an editing: whether Return has ended it. Who leaves the text in
/// another way has changed his mind, and wants nothing done.
bool IsEntered();

}  // namespace game
