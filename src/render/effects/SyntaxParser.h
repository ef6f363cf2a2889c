#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace game {

/// What the tokens of an effect string say about one entry; docs/effects.md lists them.
struct EffectOptions {
    float deltaTime = 0;      // seconds until it is created
    bool isBounding = false;  // follows its owner, or the bone
    std::string boundingBone;
    engine::Handle<engine::SceneObject> bone;  // found by that name when the effect is played
    bool isRandOff = false;
    bool isRandDir = false;
    bool isRandName = false;
    float randOffset = 2.5f;
    int randRange = 0;
    bool isIndependant = false;  // outlives its owner
    // Which parts of the owner's or bone's placement it takes over.
    bool isMove = true;
    bool isRot = true;
    bool isScale = true;
    bool isShake = false;
    std::string shakeName;
};

/// Reads effect strings, "Player/Hit#300#Bounding_hitpos,Player/Dust", and finds bones by name.
class SyntaxParser {
public:
    struct EffectDetails : EffectOptions {
        std::string name;
        engine::Handle<engine::SceneObject> owner;  // at first the effect manager's object
    };

    /// One record for each entry, empty ones too. Throws `std::invalid_argument` when what follows
    /// "RandOff" or "RandName" is no integer.
    static std::vector<EffectDetails> ParseEffect(std::string_view str);

    /// A bound node of the body of the actor on `target`, or null. Against its name,
    /// `includeInactive` refuses a node that is switched off; `equalName` has no effect.
    static engine::Transform* FindBone(const engine::Transform& target, std::string_view boneName,
                                       bool includeInactive, bool equalName);
    /// The same with the first body at or below `target`, which need not be an actor.
    static engine::Transform* FindObjBone(const engine::Transform* target,
                                          std::string_view boneName, bool includeInactive,
                                          bool equalName);
    /// The first node at or below `target` whose name equals `boneName`, or starts with it.
    static engine::Transform* FindBone_old(const engine::Transform& target,
                                           std::string_view boneName, bool includeInactive,
                                           bool equalName);
};

}  // namespace game
