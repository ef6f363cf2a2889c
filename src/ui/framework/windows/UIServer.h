#pragma once

#include <cstdint>
#include <map>

#include "engine/base/Value.h"
#include "engine/scene/Component.h"

namespace game {

enum class UIDataKey : std::int32_t {
    SkillSP = 10,
    DuplicateModule = 11,
    PlayerAddProp = 12,
    SoulTrailInfo = 13
};

/// Keeps what scripts put on the queued bus for windows that open later.
class UIServer : public engine::Component {
public:
    static inline engine::Handle<UIServer> Instance;

    void onEvent(const engine::Args& param);
    /// The event's id, a `UIDataKey` and the data. The last data of a key counts.
    void PutUIData(const engine::Args& objs);
    /// Null when there is none.
    engine::Args GetUIData(UIDataKey key) const;

    void OnCreated() override { Instance = this; }
    void OnStarted() override;
    void OnDestroyed() override;

private:
    std::map<UIDataKey, engine::Args> mUIDataDic_;
};

}  // namespace game
