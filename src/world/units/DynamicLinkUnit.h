#pragma once

#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace game {

class DynamicUnit;

/// The roles of a moving unit, as bits: it carries others, it is carried.
enum class DynamicState { None = 0, LINK_PARENT = 1, LINK_CHILD = 2, LINK_PARENT_CHILD = 3 };

/// A carried unit, as its carrier sees it. While it is carried it is not the main unit, makes no
/// ripples and takes its height from the carrier.
class DynamicLinkUnit {
public:
    explicit DynamicLinkUnit(DynamicUnit& unit);

    /// Null once it is destroyed, also when the scene has used the object again.
    DynamicUnit* mDynamic() const;

    void Init() const;
    /// Relative to the carrier; the heading is in radians.
    void SetPositionAndOrient(engine::Vector3 position, float orient);
    /// The offset from a carrier whose yaw is `y` degrees.
    engine::Vector3 GetPosition(float y) const;
    /// Follows a carrier that stands there.
    void Update(engine::Vector3 position, const engine::Quaternion& rotation, bool moving) const;
    /// Gives the unit its own flags back.
    void Remove() const;

    float localorient = 0;
    engine::Vector3 dir{0};

private:
    engine::Handle<DynamicUnit> unit_;
    int createID_;
    bool wasMainUnit_;
    bool madeRipples_;
    bool sampledHeight_;
};

}  // namespace game
