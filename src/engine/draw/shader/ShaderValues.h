#pragma once

#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/draw/shader/ShaderName.h"

namespace engine {

class Texture;

/// What a shader's property can be given. A colour is a vector, too.
using ShaderValue = std::variant<float, Vector4, Matrix4, Handle<Texture>>;

/// A number stands for a vector of it, and a vector for its first part.
Vector4 AsVector(const ShaderValue& value);

/// Values by the names of their properties: so few that they are simply looked through.
class ShaderValues {
public:
    const ShaderValue* Find(ShaderName name) const;
    void Set(ShaderName name, const ShaderValue& value);
    const std::vector<std::pair<ShaderName, ShaderValue>>& All() const { return values_; }

private:
    std::vector<std::pair<ShaderName, ShaderValue>> values_;
};

}  // namespace engine
