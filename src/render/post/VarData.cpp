#include "render/post/VarData.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/base/Value.h"

namespace game {

void VarData::Set(std::string_view key, const Entry& value) {
    // Effects write every frame: a known key allocates nothing.
    if (const auto found = varMap_.find(key); found != varMap_.end()) {
        found->second = value;
    } else {
        varMap_.emplace(key, value);
    }
}

template <class T>
const T* VarData::Find(std::string_view key) const {
    const auto found = varMap_.find(key);
    return found != varMap_.end() ? std::get_if<T>(&found->second) : nullptr;
}

template <class T>
T VarData::Get(std::string_view key, const T& absent) const {
    if (const T* value = Find<T>(key)) return *value;
    if (!varMap_.contains(key)) return absent;
    throw engine::BadValue(fmt::format("the parameter {} holds another kind of value", key));
}

int VarData::GetInt(std::string_view key) const {
    const float* number = Find<float>(key);
    return number != nullptr ? engine::ToInt(std::nearbyint(*number)) : Get(key, 0);
}

float VarData::GetFloat(std::string_view key) const {
    const int* number = Find<int>(key);
    return number != nullptr ? static_cast<float>(*number) : Get(key, 0.0f);
}

engine::Color VarData::GetColor(std::string_view key) const {
    return Get(key, engine::Color{0, 0, 0, 1});
}

engine::Color VarData::GetVector(std::string_view key) const {
    const engine::Vector4 value = Get(key, engine::Vector4(0));
    return {value.x, value.y, value.z, value.w};
}

}  // namespace game
