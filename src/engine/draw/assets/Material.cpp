#include "engine/draw/assets/Material.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <string_view>
#include <utility>

#include "engine/base/Log.h"
#include "engine/draw/assets/Texture.h"
#include "engine/draw/shader/ShaderProgram.h"

namespace engine {

namespace {

/// Where a texture lies on the surface: scale in x and y, offset in z and w.
ShaderName PlaceOf(ShaderName texture) { return texture.Text() + "Place"; }

/// Of its bytes.
template <class T>
std::uint64_t Hash(const T& value, std::uint64_t seed = 0) {
    constexpr std::uint64_t kOdd = 0x9E3779B97F4A7C15;
    const std::string_view bytes(reinterpret_cast<const char*>(&value), sizeof value);
    const std::uint64_t mixed = (std::hash<std::string_view>()(bytes) + seed) * kOdd;
    return (mixed ^ mixed >> 32) * kOdd;
}

std::uint64_t HashOf(ShaderName property, const ShaderValue& value) {
    const std::uint64_t seed = Hash(property.Number());
    if (const auto* texture = std::get_if<Handle<Texture>>(&value))
        return Hash(texture->id(), seed);
    if (const auto* matrix = std::get_if<Matrix4>(&value)) return Hash(*matrix, seed);
    return Hash(AsVector(value), seed);
}

}  // namespace

Material& Material::Copy() const {
    Material& copy = Make<Material>(Name(), shader_);
    copy.values_ = values_;
    copy.keywords_ = keywords_;
    copy.queue_ = queue_;
    return copy;
}

void Material::SetShader(Shader* shader) {
    shader_ = shader;
    ForgetPrograms();
}

bool Material::Has(ShaderName property) const {
    return values_.Find(property) != nullptr ||
           (shader_ != nullptr && shader_->Default(property) != nullptr);
}

Vector4 Material::GetVector(ShaderName property) const {
    if (const ShaderValue* value = values_.Find(property)) return AsVector(*value);
    const Vector4* fallback = shader_ != nullptr ? shader_->Default(property) : nullptr;
    if (fallback != nullptr) return *fallback;
    Log::ErrorOnce(fmt::format("{} has no property {}", Name(), property.Text()));
    return Vector4(0);
}

Color Material::GetColor(ShaderName property) const {
    const Vector4 value = GetVector(property);
    return {value.r, value.g, value.b, value.a};
}

void Material::SetColor(ShaderName property, const Color& value) {
    Set(property, Vector4(value.r, value.g, value.b, value.a));
}

Texture* Material::GetTexture(ShaderName property) const {
    const ShaderValue* value = values_.Find(property);
    if (value == nullptr) GetVector(property);  // tells when there is no such property
    const auto* texture = value != nullptr ? std::get_if<Handle<Texture>>(value) : nullptr;
    return texture != nullptr ? texture->get() : nullptr;
}

void Material::SetTexture(ShaderName property, Texture* value) {
    Set(property, Handle<Texture>(value));
}

Vector2 Material::TextureScale(ShaderName property) const {
    const Vector4 place = TexturePlace(property);
    return {place.x, place.y};
}

void Material::SetTextureScale(ShaderName property, Vector2 scale) {
    const Vector4 place = TexturePlace(property);
    Set(PlaceOf(property), Vector4(scale, place.z, place.w));
}

Vector2 Material::TextureOffset(ShaderName property) const {
    const Vector4 place = TexturePlace(property);
    return {place.z, place.w};
}

void Material::SetTextureOffset(ShaderName property, Vector2 offset) {
    const Vector4 place = TexturePlace(property);
    Set(PlaceOf(property), Vector4(place.x, place.y, offset));
}

Vector4 Material::TexturePlace(ShaderName property) const {
    const ShaderValue* value = values_.Find(PlaceOf(property));
    return value != nullptr ? AsVector(*value) : Vector4(1, 1, 0, 0);
}

bool Material::IsKeywordOn(ShaderName keyword) const {
    return std::ranges::find(keywords_, keyword) != keywords_.end();
}

void Material::SetKeyword(ShaderName keyword, bool on) {
    if (IsKeywordOn(keyword) == on) return;
    on ? keywords_.push_back(keyword) : void(std::erase(keywords_, keyword));
    ForgetPrograms();
}

int Material::Queue() const {
    if (queue_ >= 0 || shader_ == nullptr) return queue_;
    return shader_->Queue();
}

void Material::Set(ShaderName property, const ShaderValue& value) {
    values_.Set(property, value);
    batch_.reset();
}

void Material::ForgetPrograms() {
    programs_.clear();
    batch_.reset();
}

bool Material::CastsShadows() const {
    return shader_ != nullptr && shader_->CastsShadows() && Queue() <= RenderQueue::kSky;
}

const Material::Batch& Material::GetBatch() {
    if (batch_) return *batch_;
    static const ShaderName kMainTexture = "_MainTex";
    Batch& batch = batch_.emplace(Batch{});
    // A sum, so that the order in which the values were set does not count.
    batch.key = Hash(shader_->InstanceId());
    for (const ShaderName keyword : keywords_) batch.key += Hash(keyword.Number(), 1);
    for (const ShaderSource::Property& property : shader_->Source().properties) {
        const ShaderValue* value = values_.Find(property.name);
        if (property.instanceSlot >= 0) {
            const Vector4 vector = value != nullptr ? AsVector(*value) : property.value;
            Vector4& slots =
                batch.instanceValues[static_cast<std::size_t>(property.instanceSlot / 4)];
            for (int i = 0; i < property.instanceSize; ++i)
                slots[property.instanceSlot % 4 + i] = vector[i];
        } else if (value != nullptr) {
            batch.key += HashOf(property.name, *value);
            const auto* texture = std::get_if<Handle<Texture>>(value);
            if (property.name == kMainTexture && texture != nullptr)
                batch.hasMainTexture = texture->id() != 0;
        }
    }
    return batch;
}

ShaderProgram* Material::Program(unsigned variant, std::size_t passIndex) {
    if (shader_ == nullptr) return nullptr;
    if (std::exchange(keywordChanges_, Shader::KeywordChanges()) != Shader::KeywordChanges()) {
        programs_.clear();
    }
    for (const Found& found : programs_) {
        if (found.variant == variant && found.passIndex == passIndex) return found.program;
    }
    ShaderProgram& program = shader_->Program(keywords_, variant, shader_->Passes()[passIndex]);
    programs_.push_back({variant, passIndex, &program});
    return &program;
}

}  // namespace engine
