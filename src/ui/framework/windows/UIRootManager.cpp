#include "ui/framework/windows/UIRootManager.h"

#include <string>

#include "engine/scene/Transform.h"

namespace game {

engine::SceneObject& UIRootManager::mUIRoot() {
    if (!root_) root_ = engine::SceneObject::Find("UIRoot");
    return *root_;
}

engine::SceneObject& UIRootManager::Child(Cached& cached, std::string_view name) {
    if (!cached) {
        const engine::Transform* child = mUIRoot().GetTransform().FindChild(name);
        if (child != nullptr) cached = &child->Owner();
    }
    return *cached;
}

engine::SceneObject& UIRootManager::CoverPanel() {
    const bool isNew = !cover_;
    engine::SceneObject& panel = Child(cover_, "CoverPanel");
    // Before all that stands out of the other windows.
    if (isNew) panel.GetTransform().SetLocalPosition({0, 0, -1000});
    return panel;
}

engine::RawImage* UIRootManager::CaptureImage() { return ScreenCapture().Get<engine::RawImage>(); }

engine::RectTransform* UIRootManager::UIRootRect() {
    return mUIRoot().Get<engine::RectTransform>();
}

void UIRootManager::SetTitleRootState(bool state) {
    areTitlesWanted_ = state;
    ShowTitles();
}

void UIRootManager::SetTitlesCovered(bool areCovered) {
    areTitlesCovered_ = areCovered;
    ShowTitles();
}

void UIRootManager::ShowTitles() const {
    const engine::SceneObject* root = engine::SceneObject::Find("UIRoot");
    engine::Transform* titles =
        root != nullptr ? root->GetTransform().FindChild("titleRoot") : nullptr;
    if (titles != nullptr) titles->Owner().SetActive(areTitlesWanted_ && !areTitlesCovered_);
}

}  // namespace game
