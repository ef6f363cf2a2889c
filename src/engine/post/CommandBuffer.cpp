/*
 * Records global shader values, colours as vectors, and sets them in the order of recording on
 * `Execute`, so the later of two values for one property wins.
 */
#include "engine/post/CommandBuffer.h"

#include "engine/draw/shader/Shader.h"

namespace engine {

void CommandBuffer::SetGlobalColor(ShaderName property, const Color& value) {
    SetGlobalVector(property, {value.r, value.g, value.b, value.a});
}

void CommandBuffer::SetGlobalVector(ShaderName property, const Vector4& value) {
    commands_.emplace_back(property, value);
}

void CommandBuffer::Execute() const {
    for (const auto& [property, value] : commands_) Shader::SetGlobalVector(property, value);
}

}  // namespace engine
