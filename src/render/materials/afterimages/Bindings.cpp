#include "render/materials/afterimages/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "render/materials/afterimages/CanYinControl.h"
#include "render/materials/afterimages/CanYing.h"
#include "render/materials/afterimages/CanYingEffect.h"

namespace game {

using engine::Describe;

void DescribeAfterimages() {
    Describe<CanYinControl>("CanYinControl")
        .Method<&CanYinControl::bCreateCanYinMesh>("bCreateCanYinMesh")
        .Method<&CanYinControl::GetSkinedMeshObject>("GetSkinedMeshObject")
        .Method<&CanYinControl::InitFadeInObj>("InitFadeInObj")
        .Method<&CanYinControl::Remove>("Remove")
        .Method<&CanYinControl::Clear>("Clear");
    Describe<AfterimageEmitter>("AfterimageEmitter")
        .Property<&AfterimageEmitter::objs>("objs")
        .Method<&AfterimageEmitter::UnInit>("UnInit")
        .Method<&AfterimageEmitter::OnDespawned>("OnDespawned");
    Describe<CanYing>("CanYing")
        .Extends<AfterimageEmitter>()
        .Field<&CanYing::interval>("interval")
        .Field<&CanYing::lifeCycle>("lifeCycle")
        .Field<&CanYing::shaderName>("shaderName")
        .Method<&CanYing::Run>("Run");
    Describe<CanYingEffect::EffectConfig>("CanYingEffectConfig")
        .Field<&CanYingEffect::EffectConfig::delay>("delay")
        .Field<&CanYingEffect::EffectConfig::playtime>("playtime")
        .Field<&CanYingEffect::EffectConfig::interval>("interval")
        .Field<&CanYingEffect::EffectConfig::lifeCycle>("lifeCycle");
    Describe<CanYingEffect>("CanYingEffect")
        .Extends<AfterimageEmitter>()
        .Field<&CanYingEffect::effects>("effects")
        .Method<&CanYingEffect::ReStart>("ReStart");
}

}  // namespace game
