#include "render/post/Bindings.h"

#include "engine/lua/Describe.h"
#include "render/post/AdvanceBloom.h"
#include "render/post/AdvanceDepthOfField.h"
#include "render/post/Bloom.h"
#include "render/post/CameraAnimationAutoSuicide.h"
#include "render/post/CameraCapture.h"
#include "render/post/FastBloomEffect.h"
#include "render/post/FastSwitchRadialBlur.h"
#include "render/post/Fog.h"
#include "render/post/FogEffect.h"
#include "render/post/GlobalFog.h"
#include "render/post/LineBlurEffect.h"
#include "render/post/RadialBlur.h"

namespace game {

namespace {

using engine::Describe;

void DescribeParameters() {
    Describe<VarData>("VarData")
        .Method<&VarData::SetInt>("SetInt")
        .Method<&VarData::SetFloat>("SetFloat")
        .Method<&VarData::SetColor>("SetColor")
        .Method<&VarData::SetVector>("SetVector")
        .Method<&VarData::GetInt>("GetInt")
        .Method<&VarData::GetFloat>("GetFloat")
        .Method<&VarData::GetColor>("GetColor")
        .Method<&VarData::GetVector>("GetVector");
    Describe<MatParam>("MatParam")
        .Property<&MatParam::key>("key")
        .Property<&MatParam::type>("type");
    Describe<PEBase>("PEBase")
        .Property<&PEBase::matParams>("matParams")
        .Property<&PEBase::varData>("varData")
        .Property<&PEBase::isSupported>("isSupported")
        .Property<&PEBase::supportHDRTextures>("supportHDRTextures")
        .Property<&PEBase::supportDX11>("supportDX11")
        .Method<&PEBase::LoadParams>("LoadParams")
        .Method<&PEBase::Dx11Support>("Dx11Support");
}

void DescribeBlooms() {
    Describe<AdvanceBloom::TweakMode>("TweakMode")
        .Enumerator("Basic", AdvanceBloom::TweakMode::Basic)
        .Enumerator("Complex", AdvanceBloom::TweakMode::Complex);
    Describe<AdvanceBloom::BloomScreenBlendMode>("BloomScreenBlendMode")
        .Enumerator("Screen", AdvanceBloom::BloomScreenBlendMode::Screen)
        .Enumerator("Add", AdvanceBloom::BloomScreenBlendMode::Add);
    Describe<AdvanceBloom::HDRBloomMode>("HDRBloomMode")
        .Enumerator("Auto", AdvanceBloom::HDRBloomMode::Auto)
        .Enumerator("On", AdvanceBloom::HDRBloomMode::On)
        .Enumerator("Off", AdvanceBloom::HDRBloomMode::Off);
    Describe<AdvanceBloom::BloomQuality>("BloomQuality")
        .Enumerator("Cheap", AdvanceBloom::BloomQuality::Cheap)
        .Enumerator("High", AdvanceBloom::BloomQuality::High);
    Describe<AdvanceBloom::LensFlareStyle>("LensFlareStyle")
        .Enumerator("Ghosting", AdvanceBloom::LensFlareStyle::Ghosting)
        .Enumerator("Anamorphic", AdvanceBloom::LensFlareStyle::Anamorphic)
        .Enumerator("Combined", AdvanceBloom::LensFlareStyle::Combined);
    Describe<AdvanceBloom>("AdvanceBloom")
        .Extends<PEBase>()
        .Field<&AdvanceBloom::tweakMode>("tweakMode")
        .Field<&AdvanceBloom::screenBlendMode>("screenBlendMode")
        .Field<&AdvanceBloom::hdr>("hdr")
        .Field<&AdvanceBloom::sepBlurSpread>("sepBlurSpread")
        .Field<&AdvanceBloom::quality>("quality")
        .Field<&AdvanceBloom::bloomIntensity>("bloomIntensity")
        .Field<&AdvanceBloom::bloomThreshold>("bloomThreshold")
        .Field<&AdvanceBloom::bloomThresholdColor>("bloomThresholdColor")
        .Field<&AdvanceBloom::bloomBlurIterations>("bloomBlurIterations")
        .Field<&AdvanceBloom::hollywoodFlareBlurIterations>("hollywoodFlareBlurIterations")
        .Field<&AdvanceBloom::flareRotation>("flareRotation")
        .Field<&AdvanceBloom::lensflareMode>("lensflareMode")
        .Field<&AdvanceBloom::hollyStretchWidth>("hollyStretchWidth")
        .Field<&AdvanceBloom::lensflareIntensity>("lensflareIntensity")
        .Field<&AdvanceBloom::lensflareThreshold>("lensflareThreshold")
        .Field<&AdvanceBloom::lensFlareSaturation>("lensFlareSaturation")
        .Field<&AdvanceBloom::flareColorA>("flareColorA")
        .Field<&AdvanceBloom::flareColorB>("flareColorB")
        .Field<&AdvanceBloom::flareColorC>("flareColorC")
        .Field<&AdvanceBloom::flareColorD>("flareColorD")
        .Field<&AdvanceBloom::lensFlareVignetteMask>("lensFlareVignetteMask")
        .Field<&AdvanceBloom::lensFlareShader>("lensFlareShader")
        .Field<&AdvanceBloom::screenBlendShader>("screenBlendShader")
        .Field<&AdvanceBloom::blurAndFlaresShader>("blurAndFlaresShader")
        .Field<&AdvanceBloom::brightPassFilterShader>("brightPassFilterShader")
        .Property<&AdvanceBloom::doHdr>("doHdr")
        .Method<&AdvanceBloom::CheckResources>("CheckResources");
    Describe<Bloom>("Bloom")
        .Extends<PEBase>()
        .Field<&Bloom::threshhold>("threshhold")
        .Field<&Bloom::intensity>("intensity")
        .Field<&Bloom::blurSize>("blurSize")
        .Field<&Bloom::blurIterations>("blurIterations");
    Describe<FastBloomEffect>("FastBloomEffect")
        .Field<&FastBloomEffect::bloomShader>("bloomShader")
        .Field<&FastBloomEffect::downSample>("downSample")
        .Field<&FastBloomEffect::colorThreshold>("colorThreshold")
        .Field<&FastBloomEffect::samplerScale>("samplerScale")
        .Field<&FastBloomEffect::bloomColor>("bloomColor")
        .Field<&FastBloomEffect::originalFactor>("originalFactor")
        .Field<&FastBloomEffect::bloomFactor>("bloomFactor")
        .Field<&FastBloomEffect::lightIntensity0>("lightIntensity0")
        .Field<&FastBloomEffect::lightIntensity1>("lightIntensity1")
        .Field<&FastBloomEffect::isShowDebugBlurTex>("isShowDebugBlurTex")
        .Method<&FastBloomEffect::CopyFrom>("CopyFrom");
}

void DescribeFogs() {
    Describe<Fog>("Fog")
        .Extends<PEBase>()
        .Field<&Fog::enableLinearFog>("enableLinearFog")
        .Field<&Fog::enableExpFog>("enableExpFog")
        .Field<&Fog::enableExp2Fog>("enableExp2Fog")
        .Field<&Fog::enableHeightFog>("enableHeightFog")
        .Field<&Fog::linearFogColor>("linearFogColor")
        .Field<&Fog::expFogColor>("expFogColor")
        .Field<&Fog::heightFogColor>("heightFogColor")
        .Field<&Fog::fogStart>("fogStart")
        .Field<&Fog::fogEnd>("fogEnd")
        .Field<&Fog::fogHeightStart>("fogHeightStart")
        .Field<&Fog::fogHeightEnd>("fogHeightEnd")
        .Field<&Fog::linearFogHeightFactor>("linearFogHeightFactor")
        .Field<&Fog::fogDensity>("fogDensity")
        .Property<&Fog::velt_FogParams>("velt_FogParams")
        .Property<&Fog::velt_HeightFogParams>("velt_HeightFogParams")
        .Method<&Fog::ForceUpdate>("ForceUpdate");
    Describe<GlobalFog>("GlobalFog")
        .Extends<PEBase>()
        .Field<&GlobalFog::distanceFog>("distanceFog")
        .Field<&GlobalFog::excludeFarPixels>("excludeFarPixels")
        .Field<&GlobalFog::useRadialDistance>("useRadialDistance")
        .Field<&GlobalFog::heightFog>("heightFog")
        .Field<&GlobalFog::height>("height")
        .Field<&GlobalFog::heightDensity>("heightDensity")
        .Field<&GlobalFog::startDistance>("startDistance")
        .Field<&GlobalFog::fogColor>("fogColor")
        .Field<&GlobalFog::syncSysFogColor>("syncSysFogColor")
        .Field<&GlobalFog::fogShader>("fogShader");
    Describe<FogEffect>("FogEffect")
        .Field<&FogEffect::fogShader>("fogShader")
        .Field<&FogEffect::m_bIsEnableDistanceFog>("m_bIsEnableDistanceFog")
        .Field<&FogEffect::m_fFogStart>("m_fFogStart")
        .Field<&FogEffect::m_fFogEnd>("m_fFogEnd")
        .Field<&FogEffect::m_fFogHeight>("m_fFogHeight")
        .Field<&FogEffect::m_fFogDensity>("m_fFogDensity")
        .Field<&FogEffect::m_FogColor>("m_FogColor")
        .Field<&FogEffect::m_bIsInvertYAxis>("m_bIsInvertYAxis")
        .Method<&FogEffect::CopyFrom>("CopyFrom");
}

void DescribeBlurs() {
    Describe<AdvanceDepthOfField::BlurType>("BlurType")
        .Enumerator("DiscBlur", AdvanceDepthOfField::BlurType::DiscBlur)
        .Enumerator("DX11", AdvanceDepthOfField::BlurType::DX11);
    Describe<AdvanceDepthOfField::BlurSampleCount>("BlurSampleCount")
        .Enumerator("Low", AdvanceDepthOfField::BlurSampleCount::Low)
        .Enumerator("Medium", AdvanceDepthOfField::BlurSampleCount::Medium)
        .Enumerator("High", AdvanceDepthOfField::BlurSampleCount::High);
    Describe<AdvanceDepthOfField>("AdvanceDepthOfField")
        .Extends<PEBase>()
        .Field<&AdvanceDepthOfField::visualizeFocus>("visualizeFocus")
        .Field<&AdvanceDepthOfField::focalLength>("focalLength")
        .Field<&AdvanceDepthOfField::focalSize>("focalSize")
        .Field<&AdvanceDepthOfField::aperture>("aperture")
        .Field<&AdvanceDepthOfField::focalTransform>("focalTransform")
        .Field<&AdvanceDepthOfField::maxBlurSize>("maxBlurSize")
        .Field<&AdvanceDepthOfField::highResolution>("highResolution")
        .Field<&AdvanceDepthOfField::blurType>("blurType")
        .Field<&AdvanceDepthOfField::blurSampleCount>("blurSampleCount")
        .Field<&AdvanceDepthOfField::nearBlur>("nearBlur")
        .Field<&AdvanceDepthOfField::foregroundOverlap>("foregroundOverlap")
        .Field<&AdvanceDepthOfField::blurScreen>("blurScreen")
        .Field<&AdvanceDepthOfField::blurScreenIntensity>("blurScreenIntensity")
        .Field<&AdvanceDepthOfField::dx11BokehThreshold>("dx11BokehThreshold")
        .Field<&AdvanceDepthOfField::dx11SpawnHeuristic>("dx11SpawnHeuristic")
        .Field<&AdvanceDepthOfField::dx11BokehTexture>("dx11BokehTexture")
        .Field<&AdvanceDepthOfField::dx11BokehScale>("dx11BokehScale")
        .Field<&AdvanceDepthOfField::dx11BokehIntensity>("dx11BokehIntensity")
        .Field<&AdvanceDepthOfField::dofHdrShader>("dofHdrShader")
        .Field<&AdvanceDepthOfField::dx11BokehShader>("dx11BokehShader")
        .Method<&AdvanceDepthOfField::CheckResources>("CheckResources");
    Describe<RadialBlurBase>("RadialBlurBase")
        .Field<&RadialBlurBase::shader>("shader")
        .Field<&RadialBlurBase::extraBlur>("extraBlur")
        .Field<&RadialBlurBase::SampleStrength>("SampleStrength")
        .Property<&RadialBlurBase::DelayTaskID>("DelayTaskID")
        .Method<&RadialBlurBase::Show>("Show")
        .Method<&RadialBlurBase::ClearBlurTask>("ClearBlurTask");
    Describe<RadialBlur>("RadialBlur")
        .Extends<RadialBlurBase>()
        .Field<&RadialBlur::SampleDist>("SampleDist");
    Describe<FastSwitchRadialBlur>("FastSwitchRadialBlur")
        .Extends<RadialBlurBase>()
        .Field<&FastSwitchRadialBlur::SampleDistMin>("SampleDistMin")
        .Field<&FastSwitchRadialBlur::SampleDistStep>("SampleDistStep")
        .Field<&FastSwitchRadialBlur::SampleDistMax>("SampleDistMax")
        .Property<&FastSwitchRadialBlur::lastSampleDist>("lastSampleDist")
        .Property<&FastSwitchRadialBlur::isFirstScreen>("isFirstScreen")
        .Method<&FastSwitchRadialBlur::Hide>("Hide");
    Describe<LineBlurEffect>("LineBlurEffect")
        .Field<&LineBlurEffect::blurShader>("blurShader")
        .Field<&LineBlurEffect::range>("range");
    Describe<BlurEffectX>("BlurEffectX").Extends<LineBlurEffect>();
    Describe<BlurEffectY>("BlurEffectY").Extends<LineBlurEffect>();
}

}  // namespace

void DescribePostEffects() {
    DescribeParameters();
    DescribeBlooms();
    DescribeFogs();
    DescribeBlurs();
    Describe<CameraCapture>("CameraCapture")
        .Property<&CameraCapture::everyFrame>("everyFrame")
        .Method<&CameraCapture::ReleaseRenderTexture>("ReleaseRenderTexture");
    Describe<CameraAnimationAutoSuicide>("CameraAnimationAutoSuicide")
        .Method<&CameraAnimationAutoSuicide::Suicide>("Suicide");
}

}  // namespace game
