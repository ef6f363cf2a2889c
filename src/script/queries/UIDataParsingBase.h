#pragma once

#include <cstdint>
#include <memory>
#include <utility>

#include "engine/base/Value.h"

namespace game {

/// What windows can have gathered for them out of the scripts' data.
enum class UIParsingKey : std::int32_t {
    SkillSPShow = 10,
    DuplicateModule = 11,
    PlayerAddProp = 12,
    SoulTrailInfo = 13,
    HeadTitleFunc = 14,
    GeneDataFunc = 15,
    HorseWindow = 16,
    MapWindow = 17,
    GodPopWindow = 18,
    TreasureHunter = 19
};

/// Gathers data for a window: gets the request's parameters and fills one list, which the next
/// request to the same parser uses again.
class UIDataParsingBase {
public:
    virtual ~UIDataParsingBase() = default;

    void SetParam(UIParsingKey mkey, engine::Args paramData) {
        key = mkey;
        mFuncParam = std::move(paramData);
        mGetData->clear();
    }
    /// Null for a request that the parser does not know.
    virtual engine::Args GetData() { return nullptr; }

protected:
    UIParsingKey key{};
    engine::Args mFuncParam;
    const engine::Args mGetData = std::make_shared<engine::ValueList>();
};

}  // namespace game
