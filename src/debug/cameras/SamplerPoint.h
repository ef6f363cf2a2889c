#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace game {

/// A list of positions in the world, each shown as a coloured sphere. A sphere that is moved
/// writes its position back into the list.
class SamplerPoint {
public:
    /// Logs an error when the shared one exists already.
    SamplerPoint();
    static SamplerPoint& getIns();

    int Count() const { return static_cast<int>(points.size()); }
    /// Throws `std::out_of_range`.
    engine::Vector3 GetPointAt(int index) const;
    /// Null when there is no such sphere.
    engine::Transform* GetPointViewAt(int index) const;

    /// Only while `enableSamplePoint` is on.
    void AppendPoint(engine::Vector3 point);
    /// The spheres stay as they are.
    void RemovePoint(engine::Vector3 point);
    void ClearPoint();
    void HidePoint();
    void ViewPoint();
    void DrawPoint(engine::Vector3 vec);
    /// Its owner calls it once per frame: applies `viewPoint`, and reads the spheres' positions.
    void Update();

    std::vector<engine::Vector3> points;
    std::vector<engine::Handle<engine::SceneObject>> sphereList;
    bool viewPoint = true;
    bool enableSamplePoint = false;

private:
    static inline SamplerPoint* instance_ = nullptr;

    bool isViewed_ = false;  // `viewPoint` as it was last applied
};

}  // namespace game
