/*
 * Compiles one pass of a shader for one set of keywords and feeds it the values of materials. Use
 * compiles on the first call in each context and makes the program current; SetValues must come
 * after it, as uniforms go to the current program. Compiling also lists the active uniforms with
 * their defaults and texture units, and SetValues walks that list. What the engine binds itself,
 * the view block and the reserved textures, is wired up once and stays out of it.
 */
#include "engine/draw/shader/ShaderProgram.h"

#include <GLES3/gl32.h>
#include <fmt/format.h>

#include <array>
#include <cstddef>
#include <glm/gtc/type_ptr.hpp>
#include <memory>
#include <stdexcept>
#include <utility>

#include "engine/base/Log.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/Texture.h"
#include "engine/draw/shader/Shader.h"
#include "engine/post/Graphics.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

/// A texture of one colour.
Texture& Plain(const Vector4& color) {
    // Kept for good, one texture for each colour asked for, so equal defaults share it.
    static auto& made = *new std::vector<std::pair<Vector4, std::unique_ptr<Texture>>>;
    for (const auto& [each, texture] : made) {
        if (each == color) return *texture;
    }
    auto texture = std::make_unique<Texture>(1, 1);
    texture->SetPixel(0, 0, {color.r, color.g, color.b, color.a});
    return *made.emplace_back(color, std::move(texture)).second;
}

/// The message of the driver when something went wrong.
template <auto Get, auto GetText>
void Check(GLuint object, GLenum status) {
    GLint isFine = 0;
    Get(object, status, &isFine);
    if (isFine != 0) return;
    // Filled with zeros and cut to its size by the driver, so the text always ends.
    std::array<char, 2000> text{};
    GetText(object, text.size(), nullptr, text.data());
    throw std::runtime_error(text.data());
}

void CompileStage(GLuint program, GLenum stage, const std::string& head, const std::string& text) {
    const GLuint shader = glCreateShader(stage);
    glAttachShader(program, shader);
    // While attached, the shader is only marked for deletion. So it also goes when compiling
    // throws and the program is freed.
    glDeleteShader(shader);  // it goes with the program
    // GL joins the two strings, which spares a copy of the source for each stage.
    const std::array parts{head.c_str(), text.c_str()};
    glShaderSource(shader, parts.size(), parts.data(), nullptr);
    glCompileShader(shader);
    Check<&glGetShaderiv, &glGetShaderInfoLog>(shader, GL_COMPILE_STATUS);
}

/// The unit of a texture that the engine binds itself; -1 for any other.
int ReservedUnit(std::string_view name) {
    if (name == "lightmap") return ShaderProgram::kLightmapUnit;
    if (name == "shadowMap") return ShaderProgram::kShadowUnit;
    return name == "boneRows" ? ShaderProgram::kBoneUnit : -1;
}

}  // namespace

ShaderProgram::ShaderProgram(const std::string& name, const ShaderSource& source,
                             std::uint64_t keywords, int pass)
    : name_(name),
      source_(source),
      keywords_(keywords),
      pass_(pass),
      state_(source.passes.at(pass)),
      isOpaque_(state_.blend == DrawState::Blend::Off && state_.write == DrawState::Write::All &&
                source.text.find("discard") == std::string::npos) {
    static int last = 0;
    number_ = ++last;
}

bool ShaderProgram::Use() {
    // Set before the attempt, so a shader that fails is logged once and not tried again until the
    // context changes.
    if (triedContext_ != Window::Context()) {
        triedContext_ = Window::Context();
        try {
            Compile();
        } catch (const std::exception& e) {
            Log::Error(fmt::format("the shader {} cannot be used: {}", name_, e.what()));
            // An empty name marks the failure: the test below then returns false on this call and
            // on later ones.
            program_.Free();
        }
    }
    if (!program_) return false;
    glUseProgram(program_.get());
    return true;
}

void ShaderProgram::Compile() {
    const GLuint program = program_.Make();
    // The version has to be the first line, so all defines follow it.
    std::string head = fmt::format("#version {} es\n#define PASS {}\n", source_.version, pass_);
    for (std::size_t i = 0; i < source_.keywords.size(); ++i) {
        if ((keywords_ >> i & 1) == 0) continue;
        head += fmt::format("#define {}\n", source_.keywords[i].Text());
    }
    // Must stand before the source, as a macro only affects the text after it.
    if (!Graphics::Features().halfFloats) head += "#define mediump highp\n";
    // One text serves both stages, told apart by the macros. The #line makes the driver count from
    // the start of the source, so its messages fit the file and not the head.
    CompileStage(program, GL_VERTEX_SHADER, head + "#define VERTEX\n#define VARYING out\n#line 1\n",
                 source_.text);
    CompileStage(program, GL_FRAGMENT_SHADER,
                 head + "#define FRAGMENT\n#define VARYING in\n#line 1\n", source_.text);
    glLinkProgram(program);
    Check<&glGetProgramiv, &glGetProgramInfoLog>(program, GL_LINK_STATUS);

    const GLuint view = glGetUniformBlockIndex(program, "View");
    // The index is invalid when the pass does not use the block, which is no error.
    if (view != GL_INVALID_INDEX) glUniformBlockBinding(program, view, kViewBlock);
    ReadUniforms();
}

void ShaderProgram::ReadUniforms() {
    const GLuint program = program_.get();
    // glUniform1i below acts on the program in use, so this one has to be current first.
    glUseProgram(program);
    uniforms_.clear();
    GLint count = 0;
    int units = 0;
    glGetProgramiv(program, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
        std::array<char, 100> text{};
        GLint size = 0;
        GLenum type = 0;
        glGetActiveUniform(program, static_cast<GLuint>(i), text.size(), nullptr, &size, &type,
                           text.data());
        const std::string_view name = text.data();
        const int location = glGetUniformLocation(program, text.data());
        // Members of a uniform block are listed as active too, but have no location.
        if (location < 0) continue;  // a part of the view
        if (const int reserved = ReservedUnit(name); reserved >= 0) {
            // Set once and not listed, so SetValues never puts a material's texture in its place.
            glUniform1i(location, reserved);
            continue;
        }
        // Only samplers move the count on: in the order sampler, float, sampler the textures get
        // units 0 and 1. For other types the number is not used.
        const int unit = units;
        if (type == GL_SAMPLER_2D) glUniform1i(location, units++);
        const ShaderSource::Property* property = source_.Find(name);
        uniforms_.push_back(
            {location, type, name, property != nullptr ? property->value : Vector4(0), unit});
    }
}

bool ShaderProgram::SetValues(const Material& material, Texture* mainTexture) {
    static const ShaderName kMainTexture = "_MainTex";
    for (Uniform& uniform : uniforms_) {
        // A given main texture goes before the material's own. After it come the material's value,
        // the global one and the shader's default.
        if (mainTexture != nullptr && uniform.name == kMainTexture) {
            // A texture that cannot be bound ends the whole call with false, and the uniforms
            // after it are not set.
            if (!mainTexture->Bind(uniform.unit)) return false;
            continue;
        }
        const ShaderValue* value = material.Values().Find(uniform.name);
        if (value == nullptr) value = Shader::Globals().Find(uniform.name);
        if (uniform.type == GL_SAMPLER_2D) {
            if (!SetTexture(uniform, value)) return false;
            continue;
        }
        if (uniform.type == GL_FLOAT_MAT4) {
            // A missing value, or one of another type, becomes the identity. Matrices are sent on
            // every call, unlike the vectors below.
            const auto* matrix = value != nullptr ? std::get_if<Matrix4>(value) : nullptr;
            const Matrix4 sent = matrix != nullptr ? *matrix : Matrix4(1);
            glUniformMatrix4fv(uniform.location, 1, GL_FALSE, glm::value_ptr(sent));
            continue;
        }
        const Vector4 vector = value != nullptr ? AsVector(*value) : uniform.fallback;
        // A program keeps its uniforms between draws, so a value equal to the last one sent needs
        // no call.
        if (std::exchange(uniform.sent, vector) == vector) continue;
        switch (uniform.type) {
            case GL_FLOAT:
                glUniform1f(uniform.location, vector.x);
                break;
            case GL_FLOAT_VEC2:
                glUniform2f(uniform.location, vector.x, vector.y);
                break;
            case GL_FLOAT_VEC3:
                glUniform3f(uniform.location, vector.x, vector.y, vector.z);
                break;
            default:
                glUniform4fv(uniform.location, 1, glm::value_ptr(vector));
        }
    }
    return true;
}

bool ShaderProgram::SetTexture(const Uniform& uniform, const ShaderValue* value) const {
    const auto* handle = value != nullptr ? std::get_if<Handle<Texture>>(value) : nullptr;
    // No texture was set, which is no failure: a single pixel of the default colour takes its
    // place.
    if (handle == nullptr || handle->id() == 0) return Plain(uniform.fallback).Bind(uniform.unit);
    Texture* texture = handle->get();
    // A handle that names a texture but no longer leads to one gives false, rather than the plain
    // colour.
    return texture != nullptr && texture->Bind(uniform.unit);
}

}  // namespace engine
