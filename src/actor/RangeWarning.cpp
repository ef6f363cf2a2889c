#include "actor/RangeWarning.h"

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

#include "script/queries/FuncIdDefine.h"
#include "world/map/ClientAndServerCoordinateConverter.h"

namespace game {

using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float kCellSize = 0.25f;
constexpr float kNoGroundHeight = -1000;

const FuncId kCircular("FuncEnum.Skill_Shape_Circular");
const FuncId kRectangle("FuncEnum.Skill_Shape_Rectangle");
const FuncId kSector("FuncEnum.Skill_Shape_Sector");
const FuncId kSelfCircular("FuncEnum.Skill_Shape_SelfCircular");

RangeWarning Circle(Vector2 center, float radius) {
    const Vector2 x(radius, 0), y(0, radius);
    return {Vector2(2 * radius), 0, {center, center + x, center - x, center + y, center - y}};
}

RangeWarning Rectangle(Vector2 start, Vector2 size, float degrees) {
    const float angle = glm::radians(degrees);
    const Vector2 ahead(std::cos(angle), std::sin(angle));
    const Vector2 end = start + ahead * size;
    const Vector2 middle = (start + end) * 0.5f;
    const Vector2 aside = Vector2(-ahead.y, ahead.x) * (size.y * 0.5f);
    return {size, degrees, {start, end, middle, middle + aside, middle - aside}};
}

}  // namespace

RangeWarning RangeWarning::Of(int shape, Vector2 extent, Vector2 caster, Vector2 target,
                              float degrees) {
    const Vector2 units = extent * kCellSize;
    if (shape == kCircular) return Circle(target, units.x);
    if (shape == kRectangle) return Rectangle(caster, {units.y, units.x}, degrees);
    if (shape == kSector) return Circle(caster, units.x);
    if (shape == kSelfCircular) return {Vector2(2 * units.x), 0, {}};
    return {};
}

Vector3 RangeWarning::Position(Vector3 casterPosition) const {
    if (samples.empty()) return casterPosition;
    Vector3 position = ClientAndServerCoordinateConverter::ServerToClient(samples.front());
    position.y = kNoGroundHeight;
    for (const Vector2 cell : samples) {
        bool hasGround = false;
        const float height = ClientAndServerCoordinateConverter::ServerToClient(cell, hasGround).y;
        if (hasGround) position.y = std::max(position.y, height);
    }
    return position;
}

}  // namespace game
