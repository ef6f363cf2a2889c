#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/draw/assets/GlName.h"
#include "engine/draw/shader/ShaderSource.h"

namespace engine {

class Material;
class Texture;

/// One pass of a shader, compiled for one set of its keywords.
class ShaderProgram {
public:
    /// What the engine itself gives to all programs.
    static constexpr unsigned kViewBlock = 0;
    // Texture units.
    static constexpr int kLightmapUnit = 13;
    static constexpr int kShadowUnit = 14;
    static constexpr int kBoneUnit = 15;

    /// Bit i of `keywords` stands for the source's keyword i.
    ShaderProgram(const std::string& name, const ShaderSource& source, std::uint64_t keywords,
                  int pass);

    /// Different for each, so that equal ones can be sorted together.
    int Number() const { return number_; }
    std::uint64_t Keywords() const { return keywords_; }
    int Pass() const { return pass_; }
    const DrawState& State() const { return state_; }
    /// Whether nothing shows through of what was drawn there before.
    bool IsOpaque() const { return isOpaque_; }

    bool IsCompiled() const { return static_cast<bool>(program_); }
    /// Makes it the program of the next drawing calls, compiling it first where needed. False, with
    /// one log line, when this machine cannot run it.
    bool Use();
    /// Gives it the material's values; false when one of its textures is gone. A main texture that
    /// is given takes the place of the material's.
    bool SetValues(const Material& material, Texture* mainTexture = nullptr);

private:
    struct Uniform {
        int location;
        unsigned type;
        ShaderName name;
        Vector4 fallback;
        int unit;         // of a texture
        Vector4 sent{0};  // what the program holds now
    };

    void Compile();
    void ReadUniforms();
    bool SetTexture(const Uniform& uniform, const ShaderValue* value) const;

    const std::string& name_;
    const ShaderSource& source_;
    std::uint64_t keywords_;
    int pass_;
    DrawState state_;
    bool isOpaque_;
    int number_;
    GlName program_{GlName::Kind::Program};
    int triedContext_ = 0;  // where it was compiled, or could not be
    std::vector<Uniform> uniforms_;
};

}  // namespace engine
