#include "ui/framework/text/ColorRecorder.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace game {

namespace {

constexpr engine::Color kGray{0.5f, 0.5f, 0.5f, 1};

bool IsImage(const engine::Graphic* graphic) {
    return dynamic_cast<const engine::Image*>(graphic) != nullptr;
}

}  // namespace

ColorRecorder& ColorRecorder::Get(engine::SceneObject& obj) {
    if (auto* recorder = obj.Get<ColorRecorder>()) return *recorder;
    auto& made = obj.Add<ColorRecorder>();
    made.Init();
    return made;
}

void ColorRecorder::Init() {
    const auto add = [this](engine::Graphic* graphic) {
        const bool isText = dynamic_cast<const engine::Label*>(graphic) != nullptr;
        if (isText || IsImage(graphic)) elements_.emplace_back(graphic);
    };
    add(Owner().Get<engine::Graphic>());  // also when the object is inactive
    for (const auto& graphic : Owner().AllInChildren<engine::Graphic>()) {
        if (&graphic->Owner() != &Owner()) add(graphic.get());
    }
}

void ColorRecorder::ShowGary(bool bIsGary, engine::Material* material, bool isChangeColor) {
    if (isGray_ == bIsGary) return;
    isGray_ = bIsGary;
    for (const ColorRecorderData& element : elements_) {
        engine::Graphic* graphic = element.graphic.get();
        if (graphic == nullptr) continue;
        if (isChangeColor) graphic->SetColor(isGray_ ? kGray : element.color);
        if (IsImage(graphic)) graphic->SetMaterial(isGray_ ? material : nullptr);
    }
}

}  // namespace game
