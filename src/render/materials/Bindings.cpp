#include "render/materials/Bindings.h"

#include "engine/lua/Describe.h"
#include "render/materials/BodyEffect.h"
#include "render/materials/SwitchBodyMaterial.h"
#include "render/materials/SwitchEquipMaterial.h"
#include "render/materials/SwitchShaderWithMaterial.h"

namespace game {

void DescribeMaterialSwitches() {
    using engine::Describe;
    Describe<MaterialSwitch>("MaterialSwitch")
        .Field<&MaterialSwitch::ShowMaterial>("ShowMaterial")
        .Field<&MaterialSwitch::GameMaterial>("GameMaterial")
        .Field<&MaterialSwitch::GrayMaterial>("GrayMaterial")
        .Method<&MaterialSwitch::UseMaterialForGame>("UseMaterialForGame")
        .Method<&MaterialSwitch::UseMaterialForShow>("UseMaterialForShow")
        .Method<&MaterialSwitch::UseMaterialForGray>("UseMaterialForGray");
    Describe<BoundNodeStruct>("BoundNodeStruct")
        .Field<&BoundNodeStruct::NodeName>("NodeName")
        .Field<&BoundNodeStruct::NodeTran>("NodeTran")
        .Constructor<std::string, engine::Handle<engine::Transform>>();
    Describe<SwitchBodyMaterial>("SwitchBodyMaterial")
        .Extends<MaterialSwitch>()
        .Field<&SwitchBodyMaterial::LeftHandNode>("LeftHandNode")
        .Field<&SwitchBodyMaterial::RightHandNode>("RightHandNode")
        .Field<&SwitchBodyMaterial::BackNode>("BackNode")
        .Field<&SwitchBodyMaterial::SkinMaterial>("SkinMaterial")
        .Field<&SwitchBodyMaterial::BoundNodeList>("BoundNodeList")
        .Method<&SwitchBodyMaterial::SetBoundNode>("SetBoundNode")
        .Method<&SwitchBodyMaterial::GetBoundNode>("GetBoundNode")
        .Method<&SwitchBodyMaterial::ClearBoundNode>("ClearBoundNode");
    Describe<SwitchEquipMaterial>("SwitchEquipMaterial")
        .Extends<MaterialSwitch>()
        .Field<&SwitchEquipMaterial::EquipMaterial>("EquipMaterial");
    using Switch = SwitchShaderWithMaterial;
    Describe<Switch>("SwitchShaderWithMaterial")
        .Field<&Switch::m_BodyMaterialForGame>("m_BodyMaterialForGame")
        .Field<&Switch::m_Weapon1MaterialForGame>("m_Weapon1MaterialForGame")
        .Field<&Switch::m_Weapon2MaterialForGame>("m_Weapon2MaterialForGame")
        .Field<&Switch::m_BodyMaterialForShow>("m_BodyMaterialForShow")
        .Field<&Switch::m_Weapon1MaterialForShow>("m_Weapon1MaterialForShow")
        .Field<&Switch::m_Weapon2MaterialForShow>("m_Weapon2MaterialForShow")
        .Method<&Switch::UseMaterialForGame>("UseMaterialForGame")
        .Method<&Switch::UseMaterialForShow>("UseMaterialForShow");

    Describe<FlashState>("FlashState")
        .Enumerator("Flash_None", FlashState::Flash_None)
        .Enumerator("Flash_White", FlashState::Flash_White)
        .Enumerator("Flash_Stay", FlashState::Flash_Stay)
        .Enumerator("Flash_Back", FlashState::Flash_Back);
    Describe<BodyEffect>("BodyEffect")
        .Field<&BodyEffect::mSkinnedMeshRender>("mSkinnedMeshRender")
        .Field<&BodyEffect::startPower>("startPower")
        .Field<&BodyEffect::endPower>("endPower")
        .Field<&BodyEffect::mfPlusTime>("mfPlusTime")
        .Field<&BodyEffect::mfSpeed>("mfSpeed")
        .Field<&BodyEffect::LockFlash>("LockFlash")
        .Property<&BodyEffect::originalPower>("originalPower")
        .Property<&BodyEffect::mfCurTime>("mfCurTime")
        .Property<&BodyEffect::flashState>("flashState")
        .Property<&BodyEffect::IsInit>("IsInit")
        .Method<&BodyEffect::Reset>("Reset")
        .Method<&BodyEffect::ReInit>("ReInit")
        .Method<&BodyEffect::Restart>("Restart");
}

}  // namespace game
