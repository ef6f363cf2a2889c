#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Math.h"
#include "engine/base/Text.h"

namespace game {

/// Small helpers that the core and the scripts share.
class MathManager {
public:
    /// A duration in seconds, as one of the layouts 0 to 5. Its words are localised texts.
    static std::string ChangeTimeToString(std::int32_t time, std::int32_t type);
    /// The same with every number in a colour of the scripts.
    static std::string ChangeTimeToStringWithColor(std::int32_t time, std::int32_t type,
                                                   std::int32_t color);

    /// `max` wins when the bounds are in the wrong order.
    static float RangeValue(float min, float value, float max);

    /// The compass angle of a direction, in degrees: 90 is right, 180 back, 270 left. Straight
    /// ahead and no direction at all are 360.
    static float Vector2Angle(const engine::Vector3& vector);

    /// Makes the numbers of `Random` differ between players.
    static void SetRandomSeed(engine::GivenText uid, engine::GivenText name, engine::GivenText pwd);
    /// Both bounds included. Depends on the date and on how often it was called at that date.
    static std::int32_t Random(std::int32_t nMin, std::int32_t nMax);

    /// One name out of "name#percent;name#percent;...", by chance; empty when the percentages leave
    /// room for nothing and nothing comes up.
    static std::string GetRandomProbability(engine::GivenText strContent);

    /// The trimmed `source`, with stars for every letter of a word in it.
    static std::string LuaGSub(engine::GivenText source, engine::GivenText find);

    /// "512KB", "2M", "1,023.5M".
    static std::string GetTotalMemoryString(std::int64_t bytes);

private:
    static inline std::int32_t nRandomSeed_ = 0;
};

}  // namespace game
