#include "render/environment/SceneLightingSetting.h"

namespace game {

void SceneLightingSetting::Read() {
    const engine::RenderSettings& settings = engine::RenderSettings::Current();
    ambientMode = settings.ambientMode;
    ambientLight = settings.ambientLight;
    ambientSkyColor = settings.ambientLight;
    ambientEquatorColor = settings.ambientEquator;
    ambientGroundColor = settings.ambientGround;
    ambientIntensity = settings.ambientIntensity;
    fog = false;
    fogColor = settings.fogColor;
    fogDensity = settings.fogDensity;
    fogMode = settings.fogMode;
}

void SceneLightingSetting::Write() const {
    engine::RenderSettings& settings = engine::RenderSettings::Current();
    settings.ambientMode = ambientMode;
    settings.ambientLight = ambientSkyColor;
    settings.ambientEquator = ambientEquatorColor;
    settings.ambientGround = ambientGroundColor;
    settings.ambientIntensity = ambientIntensity;
    settings.fog = false;
    settings.fogColor = fogColor;
    settings.fogDensity = fogDensity;
    settings.fogMode = fogMode;
}

}  // namespace game
