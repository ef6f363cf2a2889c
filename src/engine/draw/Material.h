#pragma once

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace engine {

class Texture;

/// The order of drawing; materials may take any number between.
namespace RenderQueue {
inline constexpr int kBackground = 1000;
inline constexpr int kGeometry = 2000;
inline constexpr int kCutOut = 2450;
inline constexpr int kTransparent = 3000;
inline constexpr int kOverlay = 4000;
}  // namespace RenderQueue

/// A program of the graphics processor with its properties and their defaults. Each shader is a
/// GLSL file below shaders/, found by its given name, and compiled once for each set of keywords in
/// use.
class Shader final : public Asset {
public:
    /// Null, with one log line, when there is no such shader.
    static Shader* Find(std::string_view name);
    /// The same number for the same name in the whole process.
    static int PropertyId(std::string_view name);

    // Values for every material that has no value of its own.
    static void SetGlobalFloat(int property, float value);
    static void SetGlobalColor(int property, const Color& value);
    static void SetGlobalVector(int property, const Vector4& value);
    static void SetGlobalMatrix(int property, const Matrix4& value);
    static void SetGlobalTexture(int property, Handle<Texture> value);
    static void SetKeyword(std::string_view keyword, bool on);

    /// Whether this machine can run it.
    bool IsSupported() const;
    int Queue() const;

private:
    friend class Material;
    friend class ShaderStore;
    struct Program;
    std::shared_ptr<Program> program_;
};

/// A shader with values. Several renderers may share one; a renderer that is asked for its own
/// material gets a copy.
class Material final : public Asset {
public:
    using Property = std::variant<float, Color, Vector4, Matrix4, Handle<Texture>>;

    /// With a null shader it draws nothing.
    explicit Material(Shader* shader);
    Material& Copy() const;

    Shader* GetShader() const { return shader_.get(); }
    void SetShader(Shader* shader) { shader_ = shader; }

    /// Whether the shader knows the property, or the material has a value for it.
    bool Has(int property) const;
    float GetFloat(int property) const;
    Color GetColor(int property) const;
    Vector4 GetVector(int property) const;
    Texture* GetTexture(int property) const;
    void SetFloat(int property, float value);
    void SetColor(int property, const Color& value);
    void SetVector(int property, const Vector4& value);
    void SetMatrix(int property, const Matrix4& value);
    void SetTexture(int property, Texture* value);

    Vector2 TextureScale(int property) const;
    void SetTextureScale(int property, Vector2 scale);
    Vector2 TextureOffset(int property) const;
    void SetTextureOffset(int property, Vector2 offset);

    // The properties "_Color" and "_MainTex".
    Color MainColor() const;
    void SetMainColor(const Color& value);
    Texture* MainTexture() const;
    void SetMainTexture(Texture* value);

    bool IsKeywordOn(std::string_view keyword) const;
    void SetKeyword(std::string_view keyword, bool on);

    /// The shader's, unless it was set.
    int Queue() const;
    void SetQueue(int queue) { queue_ = queue; }

private:
    friend class Renderer;
    friend class DrawList;

    Handle<Shader> shader_;
    std::unordered_map<int, Property> properties_;
    std::unordered_map<int, Vector4> textureTransforms_;  // scale in x and y, offset in z and w
    std::set<std::string, std::less<>> keywords_;
    int queue_ = -1;
    unsigned version_ = 0;  // grows with each change
};

}  // namespace engine
