/*
 * Draws the depth of what casts shadows into a texture, as seen along the light of the sun. Render
 * decides whether there is anything to do, and Draw then gathers the casters with the sun's
 * matrix, works out what the shaders need and fills the target. The one map is used again by each
 * call, so a result holds only until the next one.
 */
#include "engine/draw/frame/ShadowMap.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <glm/common.hpp>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/draw/GlCheck.h"
#include "engine/draw/Light.h"
#include "engine/draw/Quality.h"
#include "engine/draw/shader/ShaderProgram.h"
#include "engine/scene/Transform.h"

namespace engine {

namespace {

constexpr int kSize = 2048;
constexpr float kRadius = 26;  // half the side of the square, in world units
constexpr float kDepth = 70;   // towards the sun and away from it
// 52 units over 2048 texels, about 0.025 units each.
constexpr float kTexel = 2 * kRadius / kSize;

Matrix4 SunToClip(const Light& sun, Vector3 focus) {
    // The conjugate of a unit quaternion is its inverse, so this turns world directions into the
    // sun's.
    const Matrix4 toSun = glm::mat4_cast(glm::conjugate(sun.GetTransform().Rotation()));
    // It moves by whole texels, or the edges of shadows would crawl while the player walks.
    const Vector3 at = glm::floor(Vector3(toSun * Vector4(focus, 1)) / kTexel) * kTexel;
    // The near plane lies behind the focus, at -70, so casters between the sun and the focus are
    // kept too.
    return glm::orthoLH_NO(-kRadius, kRadius, -kRadius, kRadius, -kDepth, kDepth) *
           glm::translate(Matrix4(1), -at) * toSun;
}

}  // namespace

const ShadowMap* ShadowMap::Render(const DrawView& view) {
    static ShadowMap& map = *new ShadowMap;
    const Light* sun = Quality::Current().shadows ? Light::Sun(view.layers) : nullptr;
    if (sun == nullptr || sun->shadows == LightShadows::None) return nullptr;
    return map.Draw(view, *sun) ? &map : nullptr;
}

bool ShadowMap::Draw(DrawView view, const Light& sun) {
    // The eye stays the camera's, so that a caster has the mesh that is seen.
    view.worldToClip = SunToClip(sun, view.Focus());
    view.isShadowPass = true;
    casters_.Start(view);
    casters_.AddRenderers();
    // Nothing has been bound yet, so the target is left as it was.
    if (casters_.Empty()) return false;

    // Brings clip space from -1 to 1 into 0 to 1: a half of the value plus a half.
    worldToMap_ =
        glm::scale(glm::translate(Matrix4(1), Vector3(0.5f)), Vector3(0.5f)) * view.worldToClip;
    // The bias is at least one texel and grows with the filter: about 0.025 units for hard shadows
    // and 0.058 for soft ones.
    const float filterTexels = sun.shadows == LightShadows::Soft ? 1.3f : 0;
    parameters_ = {std::clamp(sun.shadowStrength, 0.0f, 1.0f),
                   std::max(sun.shadowBias, kTexel * (1 + filterTexels)), filterTexels / kSize, 0};
    BindTarget();
    // glClear obeys the depth mask, so with writing off the old depths would stay.
    glDepthMask(GL_TRUE);
    glClear(GL_DEPTH_BUFFER_BIT);
    // Pushes the stored depths away from the sun, more so on steep faces, against surfaces
    // shadowing themselves. It is switched off again below, or later draws would be shifted too.
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(2, 4);
    casters_.Draw();
    glDisable(GL_POLYGON_OFFSET_FILL);
    return true;
}

void ShadowMap::BindTarget() {
    // Asked before Make, which gives the framebuffer its name; the storage and the settings are
    // made only that once.
    const bool isNew = !framebuffer_;
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.Make());
    glViewport(0, 0, kSize, kSize);
    if (!isNew) return;
    texture_.Make();
    Bind(ShaderProgram::kShadowUnit);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT16, kSize, kSize);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Sampling gives the result of a depth comparison rather than the depth, and the linear filter
    // can blend several such results.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture_.get(), 0);
    GlCheck::Framebuffer();
}

void ShadowMap::Bind(int unit) const {
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, texture_.get());
}

}  // namespace engine
