#pragma once

#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/frame/DrawState.h"
#include "engine/draw/frame/RenderQueue.h"
#include "engine/draw/shader/ShaderName.h"
#include "engine/draw/shader/ShaderValues.h"

namespace engine {

/// A shader's text, and what it says about itself; docs/shaders.md describes the language.
struct ShaderSource {
    struct Property {
        ShaderName name;
        Vector4 value;  // of a texture, the colour that stands in for it
        /// Of an instanced one: which of the eight numbers of an instance it takes.
        int instanceSlot = -1;
        int instanceSize = 0;
    };

    /// Throws `DataError` when a file that it includes is missing.
    explicit ShaderSource(std::string_view file);

    const Property* Find(ShaderName name) const;

    std::string text;
    std::vector<Property> properties;
    std::vector<ShaderName> keywords;  // those that make a difference
    int queue = RenderQueue::kGeometry;
    int version = 300;  // of GLSL ES
    /// By their numbers, which may have gaps. A shader that names none has the pass 0.
    std::map<int, DrawState> passes;

private:
    void Read(std::string_view lines);
    void ReadPragma(std::string_view line);
    void ReadProperty(std::string_view line);
    void ReadInstanced(std::string_view line);
    void ReadCondition(std::string_view line);

    // While reading.
    std::vector<std::string> included_;
    std::array<int, 2> instanceSlotsUsed_{};  // of each vector
    DrawState common_;                        // what stands above the first pass
    std::vector<int> selected_;               // the passes of the last condition that named some
};

}  // namespace engine
