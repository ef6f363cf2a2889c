#pragma once

#include <memory>
#include <vector>

#include "engine/base/Delegate.h"
#include "render/effects/EffectPlay.h"
#include "render/effects/SyntaxParser.h"

namespace game {

/// The effects of one call. Whoever keeps it also sees those that are placed later.
using EffectList = std::shared_ptr<EffectObjects>;
/// Gets the effect, null when the package lacks it, and the caller's handle of `DataPacketPool`.
using EffectCallback = engine::Delegate<void(engine::SceneObject* effect, int dataPacketIndex)>;
using EffectListCallback = engine::Delegate<void(const EffectList&)>;

/// Keeps the parameters of effect requests while their bundles load. Records are reused, the lowest
/// index first.
class ParamPool {
public:
    struct ParamInfo {
        EffectList ret{};
        SyntaxParser::EffectDetails info{};
        engine::Handle<engine::Transform> parent{};
        engine::Vector3 position{0};
        engine::Quaternion rotation = engine::kNoRotation;
        engine::Vector3 scale{1};
        float castTime = 0;  // replaces the lifetime, unless it is 0
        bool isOtherEffects = false;
        EffectCallback loadCompAction{};
        int dataPacketIndex = 0;
        EffectListCallback loadCompAction2{};
        bool m_bIsUsed = false;
    };

    /// Returns the index of the record that now holds the request.
    int PopParam(ParamInfo request);
    /// Null, with a log line, for an index out of range. Valid until the next `PopParam`.
    ParamInfo* GetParam(int idx);
    void PushParam(int idx);

private:
    std::vector<ParamInfo> params_;
};

}  // namespace game
