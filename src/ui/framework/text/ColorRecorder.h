#pragma once

#include <vector>

#include "engine/draw/assets/Material.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"

namespace game {

/// A text or image with the colour that it had when it was recorded.
struct ColorRecorderData {
    ColorRecorderData() = default;
    explicit ColorRecorderData(engine::Graphic* element)
        : graphic(element), color(element->Color()) {}

    engine::Handle<engine::Graphic> graphic;
    engine::Color color;
};

/// Turns the texts and images of an object grey, and back. It knows those that were there, and
/// active, when somebody first asked for it. A copy of the object knows its own.
class ColorRecorder final : public engine::Component {
public:
    // What a copy takes over.
    std::vector<ColorRecorderData> elements;
    bool bInit = false;  // they are recorded
    bool bIsGary = false;

    /// Adds it where it is missing.
    static ColorRecorder& Get(engine::SceneObject& obj);

    /// Images get the material while they are grey.
    void ShowGary(bool isGray, engine::Material* material, bool isChangeColor);

private:
    void Init();
};

}  // namespace game
