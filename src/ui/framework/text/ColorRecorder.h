#pragma once

#include <vector>

#include "engine/draw/Material.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"

namespace game {

/// A text or image with the colour that it had when it was recorded.
struct ColorRecorderData {
    explicit ColorRecorderData(engine::Graphic* element)
        : graphic(element), color(element->Color()) {}

    engine::Handle<engine::Graphic> graphic;
    engine::Color color;
};

/// Turns the texts and images of an object grey, and back. It knows those that were there, and
/// active, when it was made.
class ColorRecorder final : public engine::Component {
public:
    /// Adds it where it is missing.
    static ColorRecorder& Get(engine::SceneObject& obj);

    /// Images get the material while they are grey.
    void ShowGary(bool bIsGary, engine::Material* material, bool isChangeColor);

private:
    void Init();

    std::vector<ColorRecorderData> elements_;
    bool isGray_ = false;
};

}  // namespace game
