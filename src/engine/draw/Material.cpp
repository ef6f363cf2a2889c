#include "engine/draw/Material.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/draw/ShaderProgram.h"
#include "engine/draw/Texture.h"

namespace engine {

namespace {

/// Where a texture lies on the surface: scale in x and y, offset in z and w.
ShaderName PlaceOf(ShaderName texture) { return texture.Text() + "Place"; }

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
    programs_ = {};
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
    values_.Set(property, Vector4(value.r, value.g, value.b, value.a));
}

Texture* Material::GetTexture(ShaderName property) const {
    const ShaderValue* value = values_.Find(property);
    if (value == nullptr) GetVector(property);  // tells when there is no such property
    const auto* texture = value != nullptr ? std::get_if<Handle<Texture>>(value) : nullptr;
    return texture != nullptr ? texture->get() : nullptr;
}

void Material::SetTexture(ShaderName property, Texture* value) {
    values_.Set(property, Handle<Texture>(value));
}

Vector2 Material::TextureScale(ShaderName property) const {
    const Vector4 place = TexturePlace(property);
    return {place.x, place.y};
}

void Material::SetTextureScale(ShaderName property, Vector2 scale) {
    const Vector4 place = TexturePlace(property);
    values_.Set(PlaceOf(property), Vector4(scale, place.z, place.w));
}

Vector2 Material::TextureOffset(ShaderName property) const {
    const Vector4 place = TexturePlace(property);
    return {place.z, place.w};
}

void Material::SetTextureOffset(ShaderName property, Vector2 offset) {
    const Vector4 place = TexturePlace(property);
    values_.Set(PlaceOf(property), Vector4(place.x, place.y, offset));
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
    programs_ = {};
}

int Material::Queue() const {
    if (queue_ >= 0 || shader_ == nullptr) return queue_;
    return shader_->Queue();
}

ShaderProgram* Material::Program(bool isSkinned) {
    if (shader_ == nullptr) return nullptr;
    Found& found = programs_[isSkinned ? 1 : 0];
    if (found.changes != Shader::KeywordChanges()) {
        found = {&shader_->Program(keywords_, isSkinned), Shader::KeywordChanges()};
    }
    return found.program;
}

}  // namespace engine
