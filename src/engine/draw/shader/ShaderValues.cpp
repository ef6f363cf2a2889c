#include "engine/draw/shader/ShaderValues.h"

namespace engine {

Vector4 AsVector(const ShaderValue& value) {
    if (const auto* vector = std::get_if<Vector4>(&value)) return *vector;
    const auto* number = std::get_if<float>(&value);
    return Vector4(number != nullptr ? *number : 0);
}

const ShaderValue* ShaderValues::Find(ShaderName name) const {
    for (const auto& [each, value] : values_) {
        if (each == name) return &value;
    }
    return nullptr;
}

void ShaderValues::Set(ShaderName name, const ShaderValue& value) {
    if (const ShaderValue* old = Find(name)) {
        const_cast<ShaderValue&>(*old) = value;
    } else {
        values_.emplace_back(name, value);
    }
}

}  // namespace engine
