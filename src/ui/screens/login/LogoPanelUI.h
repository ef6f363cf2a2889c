#pragma once

#include <cstddef>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"

namespace game {

/// Shows the logos one after another, and then lets the start go on. The first one stands there
/// from the beginning, the others fade in and out.
class LogoPanelUI : public engine::Component {
public:
    /// Nothing happens when the package has no logos.
    static void ShowLogoWnd();

    void Show();
    void GraduallyShow();
    void GraduallyHide();
    void CompPlay();

    // Of the template; seconds.
    engine::Handle<engine::Transform> tranBulletList;  // a child for each logo
    float fGradShowTime = 0.5f;
    float fShowStayTime = 1.5f;
    float fGradHideTime = 0.5f;
    float fWaitShowTime = 2;

private:
    void After(float seconds, engine::Action action);
    /// The logo that is played; null after the last one.
    engine::Graphic* Logo() const;
    void OnShown();
    void OnHidden();

    std::size_t nPlayIndex_ = 1;
    engine::Color oldColor_;  // of the logo in full
};

/// Uncovers objects one frame after its start, when the logos are over, and goes.
class LogoUI : public engine::Component {
public:
    void OnFrame() override;

    std::vector<engine::Handle<engine::SceneObject>> listObj;

private:
    bool m_bIsReady_ = false;
};

}  // namespace game
