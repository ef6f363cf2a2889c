#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/base/Math.h"
#include "engine/draw/frame/RenderQueue.h"
#include "engine/draw/shader/Shader.h"
#include "engine/draw/shader/ShaderValues.h"

namespace engine {

/// A shader with values. Several renderers may share one; a renderer that is asked for its own
/// material gets a copy.
class Material final : public Asset {
public:
    /// What a draw list needs to draw different materials by one call.
    struct Batch {
        /// Equal for materials that differ in instanced properties at most.
        std::uint64_t key = 0;
        std::array<Vector4, 2> instanceValues{};
        bool hasMainTexture = false;
    };

    /// With a null shader it draws nothing.
    explicit Material(Shader* shader) : shader_(shader) {}
    Material& Copy() const;

    Shader* GetShader() const { return shader_; }
    void SetShader(Shader* shader);

    /// Whether the shader knows the property, or the material has a value for it. Reading one that
    /// it has not gives 0 or null, and one log line.
    bool Has(ShaderName property) const;
    float GetFloat(ShaderName property) const { return GetVector(property).x; }
    Color GetColor(ShaderName property) const;
    Vector4 GetVector(ShaderName property) const;
    Texture* GetTexture(ShaderName property) const;
    void SetFloat(ShaderName property, float value) { Set(property, value); }
    void SetColor(ShaderName property, const Color& value);
    void SetVector(ShaderName property, const Vector4& value) { Set(property, value); }
    void SetMatrix(ShaderName property, const Matrix4& value) { Set(property, value); }
    /// Null stands for the shader's plain colour. Once a texture that was set is gone, the material
    /// draws nothing.
    void SetTexture(ShaderName property, Texture* value);

    Vector2 TextureScale(ShaderName property) const;
    void SetTextureScale(ShaderName property, Vector2 scale);
    Vector2 TextureOffset(ShaderName property) const;
    void SetTextureOffset(ShaderName property, Vector2 offset);

    // The properties that nearly all shaders have.
    Color MainColor() const { return GetColor("_Color"); }
    void SetMainColor(const Color& value) { SetColor("_Color", value); }
    Texture* MainTexture() const { return GetTexture("_MainTex"); }
    void SetMainTexture(Texture* value) { SetTexture("_MainTex", value); }

    const std::vector<ShaderName>& Keywords() const { return keywords_; }
    bool IsKeywordOn(ShaderName keyword) const;
    void SetKeyword(ShaderName keyword, bool on);

    /// The shader's, unless it was set.
    int Queue() const;
    void SetQueue(int queue) { queue_ = queue; }

    const ShaderValues& Values() const { return values_; }
    /// True for an opaque one whose shader has a form for the shadow map.
    bool CastsShadows() const;
    /// It must have a shader.
    const Batch& GetBatch();
    /// The program for the keywords that are on now and the bits of `ShaderVariant`; null without a
    /// shader. `passIndex` counts the shader's passes from 0.
    ShaderProgram* Program(unsigned variant, std::size_t passIndex = 0);

private:
    friend class Renderer;

    void Set(ShaderName property, const ShaderValue& value);
    void ForgetPrograms();
    Vector4 TexturePlace(ShaderName property) const;

    Shader* shader_;
    ShaderValues values_;
    std::vector<ShaderName> keywords_;
    int queue_ = -1;
    std::optional<Batch> batch_;  // empty after a change
    struct Found {
        unsigned variant;
        std::size_t passIndex;
        ShaderProgram* program;
    };
    std::vector<Found> programs_;
    unsigned keywordChanges_ = 0;  // the count of global changes at which they were found
    // A renderer's own copy goes with the last renderer that has it.
    int owner_ = 0;
    int users_ = 0;
};

}  // namespace engine
