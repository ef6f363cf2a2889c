#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "render/effects/ParamPool.h"

namespace game {

class Ghost;

/// Shows the buffs of one actor. Each bit of the server's effect mask stands for a particle effect,
/// an animation state, another model or petrification, as the query "onGetBuffEffect" defines it.
/// Its actor owns it.
class BuffEffectMgr final : public engine::Object {
public:
    static constexpr std::int16_t EffectLength = 64;

    /// Enters or leaves a special animation state with that clip.
    using OnStateChangeToOther = engine::Delegate<void(bool isEnter, const std::string& clipName)>;
    /// Shows another model, or the own one when `layer` is empty.
    using OnChangePlayerModel = engine::Delegate<void(const std::string& layer, bool isTransform)>;

    BuffEffectMgr(engine::SceneObject* target, OnStateChangeToOther func0,
                  OnChangePlayerModel func1);

    /// Turns effects on and off until they match the mask. A failure is logged, and leaves the
    /// later bits for the next call.
    void Update(std::int64_t ids);
    void BuffEffectOper(int idx, bool state);
    /// Places the particle effects by the actor's present height and scale.
    void RefreshBuffEffectsPosAndScale();
    /// The blur and the shake of the local player's transformation.
    void OnTransformChange(int stage, bool isCG);
    /// Ends the particle effects and forgets all; models and animation states stay as they are.
    void Destroy();

    /// Empty when that bit shows none.
    EffectObjects GetEffectObjs(int effectId) const;
    bool HasBuff() const { return !active_.empty(); }
    /// Whether an effect of that `BuffEffectType` is both shown and in the mask.
    bool ContainsEffectByType(std::int64_t ids, int type) const;
    float getRadius() const;
    float getHitposHeight() const;
    std::string Dump() const;

private:
    struct Record {
        int kind = 0;
        unsigned arrival = 0;  // it covers those that came before
        // A particle effect, and at what part of the actor's height it sits. Null at low quality.
        EffectList effects{};
        float heightRatio = 0;
        float transformedHeightRatio = 0;
        std::string leaveClip{};
        float stoneSeconds = 0;
    };
    using Fields = std::vector<std::string_view>;

    // False when the bit has no definition, or was not on.
    bool TurnOn(int bit);
    bool TurnOff(int bit);
    /// Buffs of one kind cover each other, and so do all that change the model. Returns the latest.
    std::optional<int> LatestOf(int kind) const;
    /// There are no particles at the lowest quality. They come and go with it.
    void FollowQuality();
    void PlayParticles(int bit, const Fields& fields);
    void OnParticlesLoaded(int bit, int eid, Record record);
    void BeginTransformation();
    void PlayFirstTransformation();
    void EndFirstTransformation(const std::string& timer, float secondsLeft);
    void ShowTransformation();
    int TransformationStage() const;

    std::map<int, Record> active_;  // by bit
    std::int64_t mask_ = 0;         // what is to be shown
    unsigned lastArrival_ = 0;
    OnStateChangeToOther changeState_;
    OnChangePlayerModel changeModel_;
    engine::Handle<engine::SceneObject> target_;
    engine::Handle<Ghost> owner_;
    bool isTransformed_ = false;
};

}  // namespace game
