#pragma once

#include <cstdint>

#include "core/frame/Manager.h"

namespace game {

/// Has no work of its own: the conditions of the tutorial are the scripts'.
class GuideManager : public Manager<GuideManager> {
public:
    enum class ConditionType : std::int32_t { EnterScene = 0, Quest = 1, Level = 2 };
    struct ConditionData {
        ConditionType Type = ConditionType::EnterScene;
        std::int32_t Data = 0;
        bool isCompelte = false;
    };
    struct GuideData {};

    void CalcGuideData() {}
    void Dispose() override {}
};

}  // namespace game
