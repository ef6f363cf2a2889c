#include "actor/looks/RoleModelDisplay.h"

#include <algorithm>
#include <stdexcept>

#include "actor/looks/CharacterExhibition.h"
#include "engine/asset/OwnedAsset.h"
#include "engine/draw/Camera.h"
#include "engine/draw/assets/RenderTexture.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "resource/bundles/ResourceManager.h"
#include "ui/framework/pointer/EventTriggerListener.h"

namespace game::VeltExtend {

using engine::Handle;
using engine::SceneObject;
using engine::Vector2;

namespace {

constexpr const char* kDisplayName = "Model";

/// On a display: the image that its camera draws, which goes with it.
struct DisplayImage final : engine::Component {
    engine::OwnedAsset<engine::RenderTexture> texture;
};

void ShowFigure(CharacterExhibition& display, const std::shared_ptr<PlayerInfo>& player) {
    display.SetPlayerModel("Model/PlayerContainer", player, /*isUI=*/false);
    if (const SceneObject* figure = display.PlayerContainer()) {
        figure->GetTransform().SetLocalPosition({0, -235, 0});
        figure->GetTransform().SetLocalScale(engine::Vector3(200));
    }
}

void ConnectCamera(SceneObject& display, engine::RawImage& image, engine::Vector3 position) {
    auto* camera = display.GetInChildren<engine::Camera>(/*includeInactive=*/true);
    if (camera == nullptr || !camera->targetTexture) {
        throw std::runtime_error("a role-model display needs a camera with a target texture");
    }
    // The texture is square; the image's shape takes a corner of it.
    const Vector2 size = image.Owner().Get<engine::RectTransform>()->Size();
    const float longer = std::max({size.x, size.y, 1.0f});
    camera->viewport = {0, 0, size.x / longer, size.y / longer};
    camera->GetTransform().SetLocalPosition(position);

    const engine::RenderTexture& pattern = *camera->targetTexture;
    auto& own = display.GetOrAdd<DisplayImage>().texture;
    camera->targetTexture =
        &own.Make("role model", pattern.Width(), pattern.Height(), pattern.DepthBits());
    image.SetTexture(own.get());
    image.SetUvRect(camera->viewport);
}

void HookPointer(SceneObject& image, Handle<CharacterExhibition> display, Handle<SceneObject> root,
                 bool turns, const ObjectCallback& onClick) {
    using Listener = EventTriggerListener;
    Listener& listener = *Listener::Get(&image);
    const auto isClick = std::make_shared<bool>(false);
    listener.onDown =
        Listener::VectorDelegate::Closure([=](SceneObject*, Vector2, int) { *isClick = true; });
    listener.onDrag =
        Listener::VectorDelegateEx::Closure([=](SceneObject*, Vector2, int, Vector2 delta) {
            if (!turns) return;
            *isClick = false;
            if (display) display->RotatePlayerContainer(delta.x);
        });
    listener.onExit = Listener::VoidDelegate::Closure([=](SceneObject*, int) { *isClick = false; });
    listener.onUp = Listener::VoidDelegate::Closure([=](SceneObject*, int) {
        if (std::exchange(*isClick, false)) onClick(root.get());
    });
}

CharacterExhibition* MakeDisplay(engine::Transform& root) {
    const auto* pattern = ResourceManager::Instance().LoadBundle<SceneObject>(
        "ResFile/UI/Effect/CharacterExhibition");
    if (pattern == nullptr) return nullptr;
    SceneObject& display = engine::Instantiate(*pattern, &root);
    display.SetName(kDisplayName);
    display.GetTransform().SetLocalPosition(engine::Vector3(0));
    display.GetTransform().SetLocalScale(engine::Vector3(1));
    return &display.GetOrAdd<CharacterExhibition>();
}

}  // namespace

void Ex_ShowRoleModel(engine::Transform& root, engine::RawImage* rawimage,
                      const std::shared_ptr<PlayerInfo>& player, engine::Vector3 vecCameraPos,
                      bool bRotate, const ObjectCallback& actionClick,
                      const std::optional<std::string>& strName, const ObjectCallback& onComp) {
    if (rawimage == nullptr) return onComp(nullptr);
    const std::string name = strName && !strName->empty() ? *strName : kDisplayName;
    if (const engine::Transform* earlier = root.FindChild(name)) {
        ShowFigure(earlier->Owner().GetOrAdd<CharacterExhibition>(), player);
        return onComp(&earlier->Owner());
    }

    auto* display = root.Owner().GetInChildren<CharacterExhibition>();
    if (display == nullptr) display = MakeDisplay(root);
    if (display == nullptr) return onComp(nullptr);
    ShowFigure(*display, player);
    ConnectCamera(display->Owner(), *rawimage, vecCameraPos);
    HookPointer(rawimage->Owner(), display, &root.Owner(), bRotate, actionClick);
    onComp(&display->Owner());
}

}  // namespace game::VeltExtend
