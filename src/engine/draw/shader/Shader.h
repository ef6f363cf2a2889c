#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/draw/shader/ShaderName.h"

namespace engine {

class ShaderProgram;
class ShaderValues;
class Texture;
struct ShaderSource;

/// How a surface is drawn. Each shader is a GLSL file below shaders/, found by its given name, and
/// compiled once for each set of keywords in use; docs/shaders.md describes them. Shaders live as
/// long as the process.
class Shader final : public Object {
public:
    /// Null, with one log line per name, when there is no such shader.
    static Shader* Find(std::string_view name);

    // Values for every material that has no value of its own.
    static void SetGlobalFloat(ShaderName property, float value);
    static void SetGlobalColor(ShaderName property, const Color& value);
    static void SetGlobalVector(ShaderName property, const Vector4& value);
    static void SetGlobalTexture(ShaderName property, Texture* value);
    static const ShaderValues& Globals();
    static void SetKeyword(ShaderName keyword, bool on);
    /// Forgets all global values and keywords.
    static void ClearGlobals();

    ~Shader() override;

    const std::string& Name() const { return name_; }
    std::string Text() const override { return name_; }
    /// The value of a property in materials that have none; null when there is no such property.
    const Vector4* Default(ShaderName property) const;
    int Queue() const;
    /// Whether this machine can run all its passes; never without a window.
    bool IsSupported();

    /// Whether it has a form for the shadow map.
    bool CastsShadows() const { return castsShadows_; }
    const ShaderSource& Source() const { return *source_; }

    /// The numbers of its passes, in rising order. Renderers draw all; blits choose.
    const std::vector<int>& Passes() const { return passes_; }
    /// The program for these keywords, the global ones and the bits of `ShaderVariant`. `pass` is
    /// one of `Passes()`.
    ShaderProgram& Program(const std::vector<ShaderName>& keywords, unsigned variant, int pass);
    /// Grows when a global keyword changes: then other programs may be due.
    static unsigned KeywordChanges();

private:
    explicit Shader(std::string_view name);

    std::string name_;
    std::unique_ptr<const ShaderSource> source_;
    std::vector<std::unique_ptr<ShaderProgram>> programs_;
    std::vector<int> passes_;
    bool castsShadows_ = false;
    int checkedContext_ = 0;  // where `isSupported_` was found out
    bool isSupported_ = false;
};

}  // namespace engine
