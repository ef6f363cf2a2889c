#include "engine/draw/Light.h"

#include <vector>

#include "engine/draw/RenderSettings.h"

namespace engine {

namespace {

std::vector<const Light*>& Active() {
    static auto& active = *new std::vector<const Light*>;
    return active;
}

}  // namespace

void Light::OnEnabled() { Active().push_back(this); }
void Light::OnDisabled() { std::erase(Active(), this); }

std::span<const Light* const> Light::All() { return Active(); }

const Light* Light::Sun(unsigned layers) {
    const Light* sun = nullptr;
    for (const Light* light : Active()) {
        if (light->kind != LightKind::Directional || (light->cullingMask & layers) == 0) continue;
        if (sun == nullptr || light->intensity > sun->intensity) sun = light;
    }
    const Light* baked = RenderSettings::Current().bakedSun.get();
    return sun == nullptr && baked != nullptr && (baked->cullingMask & layers) != 0 ? baked : sun;
}

}  // namespace engine
