#include "actor/RangeWarning.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <vector>

#include "script/queries/FuncIdDefine.h"
#include "world/map/ClientAndServerCoordinateConverter.h"

namespace game {

using engine::Vector2;
using engine::Vector3;

namespace {

constexpr int kSamplesAcross = 7;
constexpr float kSteepest = 1;  // of a hillside; what is steeper is a wall or a cliff

const FuncId kCircular("FuncEnum.Skill_Shape_Circular");
const FuncId kRectangle("FuncEnum.Skill_Shape_Rectangle");
const FuncId kSector("FuncEnum.Skill_Shape_Sector");
const FuncId kSelfCircular("FuncEnum.Skill_Shape_SelfCircular");

/// Returns how much the ground rises towards +x and towards +z.
Vector2 SlopeOf(const std::vector<Vector3>& ground) {
    Vector3 mean(0);
    for (const Vector3 point : ground) mean += point / static_cast<float>(ground.size());
    float xx = 0, zz = 0, xz = 0, xy = 0, zy = 0;
    for (const Vector3 point : ground) {
        const Vector3 from = point - mean;
        xx += from.x * from.x;
        zz += from.z * from.z;
        xz += from.x * from.z;
        xy += from.x * from.y;
        zy += from.z * from.y;
    }
    const float determinant = xx * zz - xz * xz;
    if (determinant < 1e-6f) return Vector2(0);
    const Vector2 slope = Vector2(xy * zz - zy * xz, zy * xx - xy * xz) / determinant;
    return glm::length(slope) < kSteepest ? slope : Vector2(0);
}

}  // namespace

RangeWarning RangeWarning::Of(int shape, Vector2 extent, Vector2 caster, Vector2 target,
                              float degrees) {
    const Vector2 units = extent * kUnitsPerCell;
    if (shape == kCircular) return {Vector2(2 * units.x), target};
    if (shape == kRectangle) return {{units.y, units.x}, caster, degrees, /*isAhead=*/true};
    if (shape == kSector) return {Vector2(2 * units.x), caster, degrees};
    if (shape == kSelfCircular) return {Vector2(2 * units.x), caster};
    return {Vector2(1), caster};
}

RangeWarning::Pose RangeWarning::OnGround() const {
    using Converter = ClientAndServerCoordinateConverter;
    const engine::Quaternion turn = engine::EulerRotation({0, degrees, 0});
    Vector3 position = Converter::ServerToClient(origin);
    std::vector<Vector3> ground;
    for (int i = 0; i < kSamplesAcross * kSamplesAcross; ++i) {
        const Vector2 part = Vector2(i % kSamplesAcross, i / kSamplesAcross) /
                             static_cast<float>(kSamplesAcross - 1);
        const Vector3 offset((part.x - 0.5f) * size.x, 0, (part.y - (isAhead ? 0 : 0.5f)) * size.y);
        bool hasGround = false;
        const Vector3 point = Converter::ServerToClient(
            Converter::ClientToServer(position + turn * offset), hasGround);
        if (hasGround) ground.push_back(point);
    }
    if (ground.empty()) return {position, turn};

    const Vector2 slope = SlopeOf(ground);
    const auto heightAtOrigin = [&](Vector3 point) {
        return point.y - glm::dot(slope, Vector2(point.x - position.x, point.z - position.z));
    };
    position.y = heightAtOrigin(std::ranges::max(ground, {}, heightAtOrigin));
    const Vector3 up = glm::normalize(Vector3(-slope.x, 1, -slope.y));
    const Vector3 ahead = turn * engine::kForward;
    return {position, engine::LookRotation(ahead - up * glm::dot(ahead, up), up)};
}

}  // namespace game
