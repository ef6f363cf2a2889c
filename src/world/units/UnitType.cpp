#include "world/units/UnitType.h"

#include "core/config/GameLayer.h"
#include "engine/draw/Camera.h"
#include "engine/scene/SceneObject.h"
#include "render/environment/AmbienceSampler.h"
#include "script/queries/LanguageMnager.h"
#include "world/units/LightParser.h"

namespace game {

std::unique_ptr<UnitParser> UnitType::GenUnitParser(int type) {
    switch (type) {
        case UnitType_General:
            return std::make_unique<UnitParser>();
        case UnitType_Light:
            return std::make_unique<LightParser>();
        case UnitType_Effect:
            return std::make_unique<EffectParser>();
        case UnitType_AmbienceSphere:
            return std::make_unique<AmbienceSphereParser>();
        case UnitType_Npc:
            return std::make_unique<NPCParser>();
        default:
            return nullptr;
    }
}

int UnitType::GetType(int lay) {
    if (lay == GameLayer::Layer_Light) return UnitType_Light;
    if (lay == GameLayer::Layer_Camera) return UnitType_Camera;
    if (lay == GameLayer::Layer_Effect) return UnitType_Effect;
    if (lay == GameLayer::Layer_AmbienceSphere) return UnitType_AmbienceSphere;
    if (lay == GameLayer::Layer_NPC) return UnitType_Npc;
    return UnitType_General;
}

int UnitType::GetTypeByComponent(const engine::SceneObject& gameObject) {
    if (gameObject.Get<engine::Light>() != nullptr) return UnitType_Light;
    if (gameObject.Get<engine::Camera>() != nullptr) return UnitType_Camera;
    if (gameObject.Get<AmbienceSampler>() != nullptr) return UnitType_AmbienceSphere;
    if (gameObject.Get("Npc") != nullptr) return UnitType_Npc;
    return -1;
}

std::string UnitType::GetTypeName(int type) {
    constexpr int kLightText = 89843;  // the next four types follow it
    constexpr int kGeneralText = 89848;
    if (type == UnitType_Npc) return "Npc";
    const bool hasOwnText = type >= UnitType_Light && type <= UnitType_AmbienceSphere;
    return LanguageMnager::Get(hasOwnText ? kLightText + type - UnitType_Light : kGeneralText);
}

}  // namespace game
