#include "engine/draw/frame/DrawView.h"

#include "engine/draw/RenderSettings.h"
#include "engine/scene/Transform.h"

namespace engine {

Vector3 DrawView::Focus() const {
    constexpr float kAhead = 10;
    const Transform* focus = RenderSettings::Current().focus.get();
    return focus != nullptr ? focus->Position() : eye + forward * kAhead;
}

}  // namespace engine
