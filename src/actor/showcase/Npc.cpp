#include "actor/showcase/Npc.h"

#include "engine/scene/SceneObject.h"
#include "world/scene/GameScene.h"
#include "world/units/GameObjectUnit.h"

namespace game {

void Npc::OnFrame() {
    if (!GameScene::isEditor || !GameScene::mainScene) return;
    GameObjectUnit* unit = GameScene::mainScene->FindUnit(Owner().Name());
    if (unit == nullptr) return;
    unit->localScale = engine::Vector3(radius);
    if (unit->ins) unit->ins->GetTransform().SetLocalScale(unit->localScale);
}

}  // namespace game
