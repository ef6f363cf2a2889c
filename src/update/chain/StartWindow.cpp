#include "update/chain/StartWindow.h"

#include <cstddef>
#include <limits>
#include <utility>

#include "core/util/Debuger.h"
#include "engine/ui/Label.h"
#include "engine/ui/controls/Button.h"
#include "resource/bundles/InternalResManager.h"
#include "ui/framework/GlobalTools.h"

namespace game {

using engine::SceneObject;

SceneObject* StartWindow::Make(const std::string& name) {
    const auto* source = dynamic_cast<const SceneObject*>(InternalResManager::Instance().LoadBundle(
        "InternalRes/Prefab/" + name, /*layer=*/1, /*onlyLoadBundle=*/false,
        /*isCompUnload=*/false));
    const SceneObject* root = SceneObject::Find("UIRoot");
    if (source == nullptr || root == nullptr) {
        Debuger::LogError("there is no window " + name);
        return nullptr;
    }
    SceneObject& made = engine::Instantiate(*source, &root->GetTransform());
    made.SetActive(true);
    FillParent(made);
    return &made;
}

void StartWindow::ToFront(const SceneObject& window) {
    window.GetTransform().SetSiblingIndex(std::numeric_limits<std::size_t>::max());
}

void StartWindow::SetText(const SceneObject& window, std::string_view path, std::string_view text) {
    if (const auto label = ComponentAt<engine::Label>(window.GetTransform(), path))
        label->SetContent(text);
}

void StartWindow::SetActive(const SceneObject& window, std::string_view path, bool isActive) {
    const engine::Transform* found = window.GetTransform().FindChild(path);
    if (found != nullptr) found->Owner().SetActive(isActive);
}

void StartWindow::SetClick(const SceneObject& window, std::string_view path,
                           engine::Action action) {
    const auto button = ComponentAt<engine::Button>(window.GetTransform(), path);
    if (!button) return;
    button->onClick.RemoveAll();
    button->onClick.Add(std::move(action));
}

}  // namespace game
