#include "actor/showcase/NPCExhibition.h"

#include <utility>

#include "control/player/PlayerControlUtils.h"
#include "control/player/PlayerDeriveFacade.h"
#include "engine/draw/Camera.h"
#include "engine/tween/Tweens.h"
#include "resource/bundles/ResourceManager.h"
#include "script/extensions/VeltExtend.h"
#include "session/Global.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

namespace {

using engine::SceneObject;
using engine::Vector3;

constexpr char kActorLayer[] = "CharacterModle";
constexpr char kShowcaseLayer[] = "nihao";
constexpr float kSlideSeconds = 0.3f;

void SetLayer(SceneObject* object, const char* layer) {
    if (object != nullptr)
        VeltExtend::EX_SetLayer(object, layer, /*bSetAllChild=*/true, /*bComplete=*/true);
}

void ShowWorld(bool isShown) {
    UIRootManager::Instance().SetTitleRootState(isShown);
    if (const engine::Camera* camera = Global::Instance().MainCamera())
        camera->Owner().SetActive(isShown);
}

}  // namespace

void NPCExhibition::Move(float distance, float altitude, float angle) {
    const auto ahead = [this](float by, float height) {
        return PlayerControlUtils::Beyond(GetTransform(), by, 0) + Vector3(0, height, 0);
    };
    if (!camera_) {
        const auto* source = ResourceManager::Instance().LoadBundle<SceneObject>(
            "ResFile/UI/UIComponent/OtherCamera");
        if (source == nullptr) return;  // the world stays in view
        camera_ = &engine::Instantiate(
            *source, ahead(distance + 0.5f, altitude + 0.1f),
            GetTransform().Rotation() * engine::EulerRotation({angle, 180, 0}));
    }
    SetLayer(PlayerDeriveFacade::GetGhostGameObject(), kActorLayer);
    SetLayer(&Owner(), kShowcaseLayer);
    engine::LocalMoveTo(camera_->GetTransform(), ahead(distance, altitude), kSlideSeconds);
    ShowWorld(false);
}

void NPCExhibition::Restore() {
    if (SceneObject* camera = std::exchange(camera_, {}).get()) engine::DestroyNow(camera);
    ShowWorld(true);
    SetLayer(&Owner(), kActorLayer);
}

}  // namespace game
