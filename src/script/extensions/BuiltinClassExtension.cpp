/*
 * Projects a point of the world onto the window and rescales it to the size of UIRoot, looking the
 * root up by name while its handle is empty.
 */
#include "script/extensions/BuiltinClassExtension.h"

#include "engine/scene/SceneObject.h"
#include "engine/system/Window.h"

namespace game {

engine::Vector3 BuiltinClassExtension::EX_WorldToScreenPoint(const engine::Camera& cam,
                                                             engine::Vector3 point) {
    if (!uiRoot_) {
        const engine::SceneObject* root = engine::SceneObject::Find("UIRoot");
        if (root != nullptr) uiRoot_ = root->Get<engine::RectTransform>();
    }
    if (!uiRoot_) return engine::Vector3(0);
    const engine::Vector2 screen(engine::Window::Width(), engine::Window::Height());
    // With a window 2560 wide and a root 1280 wide, pixel 640 becomes 320.
    return {engine::Vector2(cam.WorldToScreen(point)) * uiRoot_->Size() / screen, 0};
}

}  // namespace game
