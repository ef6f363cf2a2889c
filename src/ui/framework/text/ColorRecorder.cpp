#include "ui/framework/text/ColorRecorder.h"

#include <utility>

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
    auto& recorder = obj.GetOrAdd<ColorRecorder>();
    if (!std::exchange(recorder.bInit, true)) recorder.Init();
    return recorder;
}

void ColorRecorder::Init() {
    const auto add = [this](engine::Graphic* graphic) {
        const bool isText = dynamic_cast<const engine::Label*>(graphic) != nullptr;
        if (isText || IsImage(graphic)) elements.emplace_back(graphic);
    };
    add(Owner().Get<engine::Graphic>());  // also when the object is inactive
    for (const auto& graphic : Owner().AllInChildren<engine::Graphic>()) {
        if (&graphic->Owner() != &Owner()) add(graphic.get());
    }
}

void ColorRecorder::ShowGary(bool isGray, engine::Material* material, bool isChangeColor) {
    if (bIsGary == isGray) return;
    bIsGary = isGray;
    for (const ColorRecorderData& element : elements) {
        engine::Graphic* graphic = element.graphic.get();
        if (graphic == nullptr) continue;
        if (isChangeColor) graphic->SetColor(isGray ? kGray : element.color);
        if (IsImage(graphic)) graphic->SetMaterial(isGray ? material : nullptr);
    }
}

}  // namespace game
