#pragma once

#include <string>
#include <string_view>

namespace engine {

/// The name of a shader's property or keyword, as a number that is the same in the whole process:
/// `material.SetFloat("_IsGrey", 1)`. Keep one where the look-up counts.
class ShaderName {
public:
    ShaderName(std::string_view text);
    ShaderName(const std::string& text) : ShaderName(std::string_view(text)) {}
    ShaderName(const char* text) : ShaderName(std::string_view(text)) {}
    ShaderName(int number) : number_(number) {}

    int Number() const { return number_; }
    const std::string& Text() const;

    friend bool operator==(ShaderName, ShaderName) = default;

private:
    int number_;
};

}  // namespace engine
