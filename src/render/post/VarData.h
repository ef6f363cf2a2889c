#pragma once

#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "engine/base/Math.h"

namespace game {

/// The parameter values of a post effect, by key. A key that is absent reads as 0 or black; one
/// that holds another kind of value throws, except that ints and floats convert.
class VarData {
public:
    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetFloat(std::string_view key, float value) { Set(key, value); }
    void SetColor(std::string_view key, const engine::Color& value) { Set(key, value); }
    void SetVector(std::string_view key, const engine::Vector4& value) { Set(key, value); }

    /// A float is rounded, a half to the even neighbour.
    int GetInt(std::string_view key) const;
    float GetFloat(std::string_view key) const;
    engine::Color GetColor(std::string_view key) const;
    /// Returns x, y, z, w as r, g, b, a.
    engine::Color GetVector(std::string_view key) const;

private:
    using Entry = std::variant<int, float, engine::Color, engine::Vector4>;

    void Set(std::string_view key, const Entry& value);
    /// Null unless the key holds a `T`.
    template <class T>
    const T* Find(std::string_view key) const;
    template <class T>
    T Get(std::string_view key, const T& absent) const;

    std::map<std::string, Entry, std::less<>> varMap_;
};

}  // namespace game
