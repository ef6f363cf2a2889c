#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace game {

/// Names the icon by which an editor shows a unit that has no mesh. The game draws nothing for it.
class UnitGizmos final : public engine::Component {
public:
    std::string iconFileName;
};

/// Marks an object as the instance of a unit, for authoring tools.
class GameObjectUnitProp final : public engine::Component {};

}  // namespace game
