#pragma once

#include <memory>
#include <string>

namespace engine {
class SceneObject;
}

namespace game {

class UnitParser;

/// The types of scene units, as their records store them.
class UnitType {
public:
    static constexpr int UnitType_General = 0;
    static constexpr int UnitType_Light = 1;
    static constexpr int UnitType_Camera = 2;
    static constexpr int UnitType_Effect = 3;
    static constexpr int UnitType_Sound = 4;
    static constexpr int UnitType_AmbienceSphere = 5;
    static constexpr int UnitType_Npc = 6;

    /// Null for cameras, sounds and unknown types.
    static std::unique_ptr<UnitParser> GenUnitParser(int type);
    /// The type of what stands on that layer.
    static int GetType(int lay);
    /// -1 for an object that has none of the components that tell a type.
    static int GetTypeByComponent(const engine::SceneObject& gameObject);
    /// In the player's language.
    static std::string GetTypeName(int type);
};

}  // namespace game
