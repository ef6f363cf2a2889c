#pragma once

#include <cstdint>
#include <map>
#include <string_view>
#include <utility>

#include "engine/asset/OwnedAsset.h"
#include "engine/draw/Camera.h"

namespace game {

/// Holds the textures that a reflecting or refracting surface samples: ready-made ones, or live
/// ones with a hidden camera for each viewing camera. It renders nothing itself; it offers the
/// set-up and the matrices of a planar reflection to whoever does.
class AmbienceSampler final : public engine::Component {
public:
    enum class WaterMode { Simple = 0, Reflective = 1, Refractive = 2 };

    /// The ready-made texture, or else the live one.
    engine::Texture* reflectionTexture() const;
    engine::Texture* refractionTexture() const;
    engine::RenderTexture* reflectionRenderTexture() const { return reflection_.texture.get(); }
    engine::RenderTexture* refractionRenderTexture() const { return refraction_.texture.get(); }
    WaterMode GetWaterMode() const;

    /// Makes the live textures that the mode needs. Returns the reflection and the refraction
    /// camera for that viewer, null where the mode has none.
    std::pair<engine::Camera*, engine::Camera*> CreateWaterObjects(
        const engine::Camera& currentCamera);
    static void UpdateCameraModes(const engine::Camera& src, engine::Camera* dest);

    /// Returns the plane through `pos`, lifted by `m_ClipPlaneOffset`, in the camera's view space.
    engine::Vector4 CameraSpacePlane(const engine::Camera& cam, engine::Vector3 pos,
                                     engine::Vector3 normal, float sideSign) const;
    /// Bends the projection's near plane onto a plane in view space.
    static void CalculateObliqueMatrix(engine::Matrix4& projection,
                                       const engine::Vector4& clipPlane);
    static void CalculateReflectionMatrix(engine::Matrix4& reflection,
                                          const engine::Vector4& plane);
    static float sgn(float value);

    void OnDisabled() override;

    WaterMode m_WaterMode = WaterMode::Refractive;
    WaterMode m_HardwareWaterSupport = WaterMode::Refractive;
    int m_TextureSize = 256;
    float m_ClipPlaneOffset = 0.07f;
    engine::Handle<engine::Texture> m_MirrorReflectionTexture;
    engine::Handle<engine::Texture> m_MirrorRefractionTexture;
    // For whoever renders the live textures.
    bool m_DisablePixelLights = true;
    int m_ReflectLayers = -1;
    int m_RefractLayers = -1;

private:
    struct LiveView {
        engine::OwnedAsset<engine::RenderTexture> texture;
        int textureSize = 0;
        std::map<int, engine::Handle<engine::Camera>> cameras;  // by the viewer's instance id
    };

    engine::Camera& Prepare(LiveView& view, std::string_view textureName,
                            std::string_view cameraName, const engine::Camera& viewer);

    LiveView reflection_;
    LiveView refraction_;
};

}  // namespace game
