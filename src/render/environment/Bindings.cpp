#include "render/environment/Bindings.h"

#include "engine/lua/Describe.h"
#include "render/environment/AmbienceSampler.h"
#include "render/environment/Billboard.h"
#include "render/environment/CorvaneFogPro.h"
#include "render/environment/EffectRainBox.h"
#include "render/environment/EffectRainManager.h"
#include "render/environment/EffectRainsplashBox.h"
#include "render/environment/ExEffect.h"
#include "render/environment/FlickerLight.h"
#include "render/environment/LayingOnTheGround.h"
#include "render/environment/PlayerLightControl.h"
#include "render/environment/Ripple.h"
#include "render/environment/Water.h"
#include "world/scene/WaterData.h"

namespace game {

using engine::Describe;

namespace {

Water& CreateWater(std::shared_ptr<WaterData> record) {
    return Water::CreateWaterGameObject(std::move(record));
}
Water& CreateEmptyWater() { return Water::CreateWaterGameObject(); }

void DescribeWater() {
    Describe<WaterData>("WaterData")
        .Property<&WaterData::ambienceSamplerID>("ambienceSamplerID")
        .Property<&WaterData::height>("height")
        .Property<&WaterData::waveSpeed>("waveSpeed")
        .Property<&WaterData::waveScale>("waveScale")
        .Property<&WaterData::horizonColor>("horizonColor")
        .Property<&WaterData::waterVisibleDepth>("waterVisibleDepth")
        .Property<&WaterData::waterDiffValue>("waterDiffValue")
        .Property<&WaterData::reflDistort>("reflDistort")
        .Property<&WaterData::refrDistort>("refrDistort")
        .Property<&WaterData::colorControlMap>("colorControlMap")
        .Property<&WaterData::bumpMap>("bumpMap")
        .Property<&WaterData::depthMap>("depthMap")
        .Property<&WaterData::alpha>("alpha")
        .Method<&WaterData::Release>("Release")
        .Constructor<>();
    Describe<Water>("Water")
        .Field<&Water::ambienceSampler>("ambienceSampler")
        .Property<&Water::waterData>("waterData")
        .Property<&Water::waterRenderer>("waterRenderer")
        .Method<&Water::Underwater>("Underwater")
        .Method<&Water::BuildMaterial>("BuildMaterial")
        .Method<&Water::BuildShareWaterMesh>("BuildShareWaterMesh")
        .Method<&Water::ForcedUpdate>("ForcedUpdate")
        .Method<&Water::UpdateDepthMap>("UpdateDepthMap")
        .Method<&Water::Destroy>("Destroy")
        .Static<&CreateEmptyWater>("CreateWaterGameObject")
        .Static<&CreateWater>("CreateWaterGameObject");
    Describe<Ripple>("Ripple")
        .Property<&Ripple::tick>("tick")
        .Property<&Ripple::life>("life")
        .Property<&Ripple::scale>("scale")
        .Method<&Ripple::Reset>("Reset")
        .Static<&Ripple::CreateRippleGameObject>("CreateRippleGameObject");
    Describe<AmbienceSampler::WaterMode>("WaterMode")
        .Enumerator("Simple", AmbienceSampler::WaterMode::Simple)
        .Enumerator("Reflective", AmbienceSampler::WaterMode::Reflective)
        .Enumerator("Refractive", AmbienceSampler::WaterMode::Refractive);
    Describe<AmbienceSampler>("AmbienceSampler")
        .Field<&AmbienceSampler::m_WaterMode>("m_WaterMode")
        .Field<&AmbienceSampler::m_HardwareWaterSupport>("m_HardwareWaterSupport")
        .Field<&AmbienceSampler::m_TextureSize>("m_TextureSize")
        .Field<&AmbienceSampler::m_ClipPlaneOffset>("m_ClipPlaneOffset")
        .Field<&AmbienceSampler::m_MirrorReflectionTexture>("m_MirrorReflectionTexture")
        .Field<&AmbienceSampler::m_MirrorRefractionTexture>("m_MirrorRefractionTexture")
        .Field<&AmbienceSampler::m_DisablePixelLights>("m_DisablePixelLights")
        .Field<&AmbienceSampler::m_ReflectLayers>("m_ReflectLayers")
        .Field<&AmbienceSampler::m_RefractLayers>("m_RefractLayers")
        .Property<&AmbienceSampler::reflectionTexture>("reflectionTexture")
        .Property<&AmbienceSampler::refractionTexture>("refractionTexture")
        .Property<&AmbienceSampler::reflectionRenderTexture>("reflectionRenderTexture")
        .Property<&AmbienceSampler::refractionRenderTexture>("refractionRenderTexture")
        .Method<&AmbienceSampler::GetWaterMode>("GetWaterMode")
        .Method<&AmbienceSampler::CreateWaterObjects>("CreateWaterObjects")
        .Method<&AmbienceSampler::CameraSpacePlane>("CameraSpacePlane")
        .Static<&AmbienceSampler::UpdateCameraModes>("UpdateCameraModes");
}

void DescribeRain() {
    Describe<RainManagerBase>("RainManagerBase")
        .Field<&RainManagerBase::numberOfParticles>("numberOfParticles")
        .Field<&RainManagerBase::areaSize>("areaSize")
        .Field<&RainManagerBase::areaHeight>("areaHeight")
        .Field<&RainManagerBase::fallingSpeed>("fallingSpeed")
        .Field<&RainManagerBase::flakeRandom>("flakeRandom")
        .Field<&RainManagerBase::preGennedMeshes>("preGennedMeshes")
        .Field<&RainManagerBase::preGennedIndex>("preGennedIndex")
        .Field<&RainManagerBase::generateNewAssetsOnStart>("generateNewAssetsOnStart")
        .Method<&RainManagerBase::GetPreGennedMesh>("GetPreGennedMesh")
        .Method<&RainManagerBase::CreateMesh>("CreateMesh");
    Describe<EffectRainManager>("EffectRainManager")
        .Extends<RainManagerBase>()
        .Field<&EffectRainManager::minYPosition>("minYPosition")
        .Field<&EffectRainManager::particleSize>("particleSize");
    Describe<EffectRainsplashManager>("EffectRainsplashManager")
        .Extends<RainManagerBase>()
        .Field<&EffectRainsplashManager::flakeWidth>("flakeWidth")
        .Field<&EffectRainsplashManager::flakeHeight>("flakeHeight");
    Describe<EffectRainBox>("EffectRainBox");
    Describe<EffectRainsplashBox>("EffectRainsplashBox");
}

void DescribeSceneFog() {
    Describe<CorvaneFogPro::MatFogMode>("MatFogMode")
        .Enumerator("LINEAR", CorvaneFogPro::MatFogMode::LINEAR)
        .Enumerator("EXP", CorvaneFogPro::MatFogMode::EXP);
    Describe<CorvaneFogPro>("CorvaneFogPro")
        .Field<&CorvaneFogPro::useDistanceFog>("useDistanceFog")
        .Field<&CorvaneFogPro::distantFogMode>("distantFogMode")
        .Field<&CorvaneFogPro::distanceFogColor>("distanceFogColor")
        .Field<&CorvaneFogPro::distanceFogDensity>("distanceFogDensity")
        .Field<&CorvaneFogPro::distanceFogStart>("distanceFogStart")
        .Field<&CorvaneFogPro::distanceFogEnd>("distanceFogEnd")
        .Field<&CorvaneFogPro::skyFogHeight>("skyFogHeight")
        .Field<&CorvaneFogPro::skyFogRate>("skyFogRate")
        .Field<&CorvaneFogPro::useSecondDistanceFog>("useSecondDistanceFog")
        .Field<&CorvaneFogPro::secondDistanceFogColor>("secondDistanceFogColor")
        .Field<&CorvaneFogPro::secondDistanceFogDensity>("secondDistanceFogDensity")
        .Field<&CorvaneFogPro::useHeightFog>("useHeightFog")
        .Field<&CorvaneFogPro::heightFogMode>("heightFogMode")
        .Field<&CorvaneFogPro::heightFogColor>("heightFogColor")
        .Field<&CorvaneFogPro::heightFogDensity>("heightFogDensity")
        .Field<&CorvaneFogPro::height>("height")
        .Field<&CorvaneFogPro::heightDensity>("heightDensity")
        .Field<&CorvaneFogPro::heightFogStart>("heightFogStart")
        .Field<&CorvaneFogPro::heightFogEnd>("heightFogEnd")
        .Method<&CorvaneFogPro::SetKeywordAndParameters>("SetKeywordAndParameters");
}

}  // namespace

void DescribeEnvironment() {
    DescribeWater();
    DescribeRain();
    DescribeSceneFog();
    Describe<LayingOnTheGround>("LayingOnTheGround")
        .Field<&LayingOnTheGround::m_Targets>("m_Targets")
        .Method<&LayingOnTheGround::GetTopParent>("GetTopParent");
    Describe<FlickerLight>("FlickerLight")
        .Field<&FlickerLight::lampSpeed>("lampSpeed")
        .Field<&FlickerLight::intens_Speed>("intens_Speed")
        .Field<&FlickerLight::minIntens>("minIntens")
        .Field<&FlickerLight::maxIntens>("maxIntens")
        .Field<&FlickerLight::range_Speed>("range_Speed")
        .Field<&FlickerLight::minRange>("minRange")
        .Field<&FlickerLight::maxRange>("maxRange")
        .Field<&FlickerLight::col_Main>("col_Main")
        .Field<&FlickerLight::col_Speed>("col_Speed")
        .Field<&FlickerLight::col_Blend1>("col_Blend1")
        .Field<&FlickerLight::col_Blend2>("col_Blend2")
        .Property<&FlickerLight::timung>("timung")
        .Property<&FlickerLight::loopEnd>("loopEnd");
    Describe<ExEffect>("ExEffect")
        .Field<&ExEffect::trailRender>("trailRender")
        .Field<&ExEffect::width>("width")
        .Method<&ExEffect::SetExData>("SetExData");
    Describe<Billboard>("Billboard").Field<&Billboard::m_camera>("m_camera");

    Describe<PlayerLightCommandBuffer>("PlayerLightCommandBuffer")
        .Field<&PlayerLightCommandBuffer::worldCamera>("worldCamera")
        .Method<&PlayerLightCommandBuffer::Cleanup>("Cleanup");
    Describe<PlayerLightControl>("PlayerLightControl")
        .Field<&PlayerLightControl::sunLight>("sunLight")
        .Field<&PlayerLightControl::sunLightS>("sunLightS")
        .Field<&PlayerLightControl::ambientLightS>("ambientLightS")
        .Field<&PlayerLightControl::color>("color")
        .Field<&PlayerLightControl::intensity>("intensity")
        .Field<&PlayerLightControl::mainLightDir>("mainLightDir")
        .Field<&PlayerLightControl::secLightDir>("secLightDir")
        .Field<&PlayerLightControl::mIsUpdate>("mIsUpdate")
        .Static<&PlayerLightControl::ConvertRGBToHSV>("ConvertRGBToHSV");
}

}  // namespace game
