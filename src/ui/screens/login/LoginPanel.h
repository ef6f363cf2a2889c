#pragma once

#include <string>

#include "engine/base/Value.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "session/LoginShowStep.h"

namespace game {

/// The base of the panels that come with the package, so that they can be shown before the scripts
/// and their windows are there. There is one of each, made when it is first shown, and anew when
/// its bundle was unloaded since. On closing it can go on with a step of the login window.
class LoginPanel : public engine::Component {
public:
    /// Takes the panel away. With `needEarse` the login does not go on.
    virtual void ClosePanel(bool needEarse);

    /// Closes it on Escape and Return; late, so that no window below takes the same press.
    void OnLateFrame() override;

protected:
    /// The panel's object, made or only activated; null when the package lacks it.
    static engine::SceneObject* Open(engine::Handle<engine::SceneObject>& panel,
                                     const std::string& name);
    void SetText(const std::string& path, int loginText) const;
    /// Remembers where to go on, when the value names a step.
    void GoOnWith(const engine::Value& step);

private:
    engine::Handle<engine::SceneObject> template_;
    LoginShowStep panelIdx_ = LoginShowStep::Null;
    bool wasCovered_ = false;  // by a box, in the frame before
};

}  // namespace game
