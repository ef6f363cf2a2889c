#include "update/chain/StartWindow.h"

#include <cstddef>
#include <limits>
#include <utility>

#include "core/util/Debuger.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/controls/Button.h"
#include "resource/bundles/InternalResManager.h"

namespace game {

using engine::SceneObject;

namespace {

template <class T>
T* Find(const SceneObject& window, std::string_view path) {
    const engine::Transform* found = window.GetTransform().FindChild(path);
    return found != nullptr ? found->Owner().Get<T>() : nullptr;
}

}  // namespace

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
    made.GetTransform().SetLocalPosition(engine::Vector3(0));
    made.GetTransform().SetLocalScale(engine::Vector3(1));
    if (auto* rectangle = made.Get<engine::RectTransform>()) {
        rectangle->SetOffsetMin(engine::Vector2(0));
        rectangle->SetOffsetMax(engine::Vector2(0));
    }
    return &made;
}

void StartWindow::ToFront(const SceneObject& window) {
    window.GetTransform().SetSiblingIndex(std::numeric_limits<std::size_t>::max());
}

void StartWindow::SetText(const SceneObject& window, std::string_view path, std::string_view text) {
    if (auto* label = Find<engine::Label>(window, path)) label->SetContent(text);
}

void StartWindow::SetActive(const SceneObject& window, std::string_view path, bool isActive) {
    const engine::Transform* found = window.GetTransform().FindChild(path);
    if (found != nullptr) found->Owner().SetActive(isActive);
}

void StartWindow::SetClick(const SceneObject& window, std::string_view path,
                           engine::Action action) {
    auto* button = Find<engine::Button>(window, path);
    if (button == nullptr) return;
    button->onClick.RemoveAll();
    button->onClick.Add(std::move(action));
}

}  // namespace game
