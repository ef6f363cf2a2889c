/*
 * Finds shaders by name and picks the compiled program for a set of keywords. Find reads a
 * shader's source once and keeps it; Program turns the keywords of the material, the global ones
 * and the variant into one bit mask and makes a program for each new pair of mask and pass. Global
 * values and keywords lie in one state shared by all shaders, with a count that tells when the
 * keywords have changed.
 */
#include "engine/draw/shader/Shader.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <map>

#include "engine/base/Log.h"
#include "engine/draw/assets/Texture.h"
#include "engine/draw/shader/ShaderFiles.h"
#include "engine/draw/shader/ShaderProgram.h"
#include "engine/draw/shader/ShaderSource.h"
#include "engine/draw/shader/ShaderValues.h"
#include "engine/draw/shader/ShaderVariant.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

// What counts for all materials.
struct State {
    ShaderValues values;
    std::vector<ShaderName> keywords;
    unsigned keywordChanges = 1;
};

State& Global() {
    static State& state = *new State;
    return state;
}

bool Contains(const std::vector<ShaderName>& keywords, ShaderName keyword) {
    return std::ranges::find(keywords, keyword) != keywords.end();
}

/// Its bit in `ShaderVariant`; 0 for any other keyword.
unsigned BitOf(ShaderName keyword) {
    // The position in the list is the bit: the third keyword gives 4.
    const auto& all = ShaderVariant::kKeywords;
    const auto found = std::ranges::find(all, keyword.Text());
    return found != all.end() ? 1u << (found - all.begin()) : 0;
}

}  // namespace

Shader::Shader(std::string_view name)
    : name_(name), source_(std::make_unique<ShaderSource>(fmt::format("{}.glsl", name))) {
    for (const auto& [pass, state] : source_->passes) passes_.push_back(pass);
    castsShadows_ = Contains(source_->keywords, "SHADOW_CASTER");
}

Shader::~Shader() = default;

Shader* Shader::Find(std::string_view name) {
    static auto& asked = *new std::map<std::string, std::unique_ptr<Shader>, std::less<>>;
    const auto known = asked.find(name);
    if (known != asked.end()) return known->second.get();
    // The entry is made before the file is looked for. A missing shader leaves a null there, which
    // later calls return without another log line.
    std::unique_ptr<Shader>& shader = asked[std::string(name)];
    if (ShaderFiles().contains(fmt::format("{}.glsl", name))) {
        shader.reset(new Shader(name));
    } else {
        Log::Error(fmt::format("there is no shader {}", name));
    }
    return shader.get();
}

void Shader::SetGlobalFloat(ShaderName property, float value) {
    Global().values.Set(property, value);
}
void Shader::SetGlobalColor(ShaderName property, const Color& value) {
    Global().values.Set(property, Vector4(value.r, value.g, value.b, value.a));
}
void Shader::SetGlobalVector(ShaderName property, const Vector4& value) {
    Global().values.Set(property, value);
}
void Shader::SetGlobalTexture(ShaderName property, Texture* value) {
    Global().values.Set(property, Handle<Texture>(value));
}
const ShaderValues& Shader::Globals() { return Global().values; }

void Shader::SetKeyword(ShaderName keyword, bool on) {
    State& state = Global();
    // Keeps the list free of duplicates, and the count still when nothing changes.
    if (Contains(state.keywords, keyword) == on) return;
    // The cast gives both branches the type void, as std::erase returns a number.
    on ? state.keywords.push_back(keyword) : void(std::erase(state.keywords, keyword));
    ++state.keywordChanges;
}

// The count goes on from its old value. Starting again at 1 could repeat a number that a caller
// remembers, and the change would go unseen.
void Shader::ClearGlobals() { Global() = {{}, {}, Global().keywordChanges + 1}; }

unsigned Shader::KeywordChanges() { return Global().keywordChanges; }

const Vector4* Shader::Default(ShaderName property) const {
    const ShaderSource::Property* found = source_->Find(property);
    return found != nullptr ? &found->value : nullptr;
}

int Shader::Queue() const { return source_->queue; }

bool Shader::IsSupported() {
    if (!Window::IsOpen()) return false;
    // The answer holds for one context and is worked out anew when that changes. Finding out
    // compiles each pass without keywords of a material, up to the first that fails, and leaves
    // the last good program in use.
    if (checkedContext_ != Window::Context()) {
        checkedContext_ = Window::Context();
        isSupported_ =
            (source_->version == 300 || Window::HasFullContext()) &&
            std::ranges::all_of(passes_, [&](int pass) { return Program({}, 0, pass).Use(); });
    }
    return isSupported_;
}

ShaderProgram& Shader::Program(const std::vector<ShaderName>& keywords, unsigned variant,
                               int pass) {
    // Bit i stands for the source's own keyword i. Keywords the source does not declare set no
    // bit, so materials that differ only in those share a program. With two declared and only the
    // second on, the mask is 2. It has room for 64.
    std::uint64_t on = 0;
    for (std::size_t i = 0; i < source_->keywords.size(); ++i) {
        const ShaderName keyword = source_->keywords[i];
        if (Contains(keywords, keyword) || Contains(Global().keywords, keyword) ||
            (BitOf(keyword) & variant) != 0) {
            on |= std::uint64_t{1} << i;
        }
    }
    for (const auto& program : programs_) {
        if (program->Keywords() == on && program->Pass() == pass) return *program;
    }
    // The list holds pointers, so references handed out earlier outlive its growth. Nothing is
    // compiled here; that waits for the first Use.
    return *programs_.emplace_back(std::make_unique<ShaderProgram>(name_, *source_, on, pass));
}

}  // namespace engine
