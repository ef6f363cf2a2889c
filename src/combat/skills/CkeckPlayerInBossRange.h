#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Value.h"
#include "engine/scene/Component.h"

namespace game {

enum class CameraPosType { normal = 0, boss = 1 };

/// The boss area of a scene: its camera values, and whether the local player stands in an area.
class CkeckPlayerInBossRange final : public engine::Component {
public:
    /// A tag that is not read, then numbers in server cells, or texts that are numbers.
    using Area = std::vector<engine::Value>;

    /// The one that was created last.
    static inline engine::Handle<CkeckPlayerInBossRange> Instance;

    void OnCreated() override { Instance = this; }

    void SetAreaValue(float fCameraX, float fCameraY, float fCameraD, float fCameraH);
    /// The numbers are the x and y of each corner.
    bool IsPointInPolygon(const Area& polygon) const;
    /// Against its name the area is a square: the x and y of its centre, and half its side.
    bool IsPointInCircular(const Area& Circular) const;

    // The same tests for any point.
    static bool PolygonContains(const Area& polygon, engine::Vector2 point);
    static bool SquareContains(const Area& square, engine::Vector2 point);

    // For the template and the scripts.
    std::vector<Area> mSafeArea;
    CameraPosType eCameraState = CameraPosType::normal;
    bool bChangeImmediately = false;
    std::string csSceneCameraName;
    engine::Vector3 vBossCameraRot{7.9f, 179, 0};
    float fBossCameraD = 30;
    float fBossCameraH = 4.5f;
    bool m_bIsSpecialPurpose = false;
};

}  // namespace game
