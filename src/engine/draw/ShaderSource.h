#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/RenderQueue.h"
#include "engine/draw/ShaderName.h"
#include "engine/draw/ShaderValues.h"

namespace engine {

/// How a surface meets what was drawn before it.
struct DrawState {
    enum class Blend : std::uint8_t { Off, Alpha, Add, Multiply };
    enum class Cull : std::uint8_t { Back, Front, Off };

    Blend blend = Blend::Off;
    Cull cull = Cull::Back;
    bool testsDepth = true;
    bool writesDepth = true;

    friend bool operator==(const DrawState&, const DrawState&) = default;
};

/// A shader's text, and what it says about itself; docs/shaders.md describes the language.
struct ShaderSource {
    struct Property {
        ShaderName name;
        bool isTexture;
        Vector4 value;  // of a texture, the colour that stands in for it
    };

    /// Throws `DataError` when a file that it includes is missing.
    explicit ShaderSource(std::string_view file);

    const Property* Find(ShaderName name) const;

    std::string text;
    std::vector<Property> properties;
    std::vector<ShaderName> keywords;  // those that make a difference
    int queue = RenderQueue::kGeometry;
    DrawState state;

private:
    void Read(std::string_view lines);
    void ReadPragma(std::string_view line);
    void ReadProperty(std::string_view line);
    void ReadCondition(std::string_view line);
};

}  // namespace engine
