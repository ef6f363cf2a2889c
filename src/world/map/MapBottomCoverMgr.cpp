#include "world/map/MapBottomCoverMgr.h"

#include "actor/Ghost.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

namespace game {

void MapBottomCoverMgr::OnTriggerEnter(engine::Collider& other) {
    constexpr float kProbeHeight = 500;
    constexpr float kProbeLength = 2000;
    constexpr float kHeightWithoutFloor = 50;

    const engine::SceneObject& fallen = other.Owner();
    if (fallen.Get<Ghost>() == nullptr && &fallen != PlayerInfoMgr::Instance().mPlayer()) return;
    // The map loader moves the floor to the second layer; in the block tool it stays on the first.
    const unsigned floors = engine::Layers::Mask(engine::Layers::Number("Floor")) |
                            engine::Layers::Mask(engine::Layers::Number("FloorNoProject"));
    engine::Vector3 place = fallen.GetTransform().LocalPosition();
    const auto floor = engine::Physics::RayCast({{place.x, kProbeHeight, place.z}, -engine::kUp},
                                                kProbeLength, floors);
    place.y = floor ? floor->point.y : kHeightWithoutFloor;
    fallen.GetTransform().SetLocalPosition(place);
}

}  // namespace game
