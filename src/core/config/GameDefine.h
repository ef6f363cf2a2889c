#pragma once

#include <string>

namespace engine {
class SceneObject;
}

namespace game {

/// The tags by which actors' scene objects are told apart. Scripts may change them.
class GameDefine {
public:
    static inline std::string TagOfOtherPlayer = "OtherPlayer";
    static inline std::string TagOfEnemy = "Enemy";
    static inline std::string TagOfNPC = "NPC";
    static inline std::string TagOfItem = "Item";
    static inline std::string TagOfPet = "Pet";
    static inline std::string TagOfSummon = "Summon";
    static inline std::string TagOfShenqi = "Shenqi";
    static inline std::string TagOfCloned = "Cloned";

    /// Timed effects on show; they count themselves.
    static inline int ShowEffectCount = 0;

    /// Takes the colours from an object and all below it, or gives them back, where their materials
    /// can do that. Nothing happens without an object.
    static void SetTargetGrey(engine::SceneObject* obj, bool isGrey);
};

}  // namespace game
