#pragma once

#include "engine/scene/Component.h"

namespace game {

/// Tells the player that the account service or the network cannot be reached: as a sign that the
/// client tries again, or as a question whether to go on. There is one, made when it is first
/// shown.
class ConnectAMS : public engine::Component {
public:
    /// `action` is what going on does.
    static void ShowWnd(bool isLoading, engine::Action action);
    static bool IsShow();
    static void HideWnd();
    static void DestroyWnd();

    void OnCreated() override;

    // Parts of the template.
    engine::Handle<engine::SceneObject> objLoading;
    engine::Handle<engine::SceneObject> objMsgBox;
    engine::Handle<engine::SceneObject> objBtnGoOn;
    engine::Handle<engine::SceneObject> objBtnQuit;

private:
    void Show(bool isLoading, engine::Action action);
    void OnClickGoOn();
    void OnClickQuit();

    static inline engine::Handle<engine::SceneObject> goPrefab_;

    engine::Action action_;
};

}  // namespace game
