#pragma once

#include <utility>

namespace engine {
class RectTransform;
class SceneObject;
}  // namespace engine

namespace game {

class Ghost;

/// Gives an actor its name plate, and reaches the plate's `HeadTitleBase`. Nothing happens for an
/// actor that is null or has no plate.
class HeadTitleUpdateFacade {
public:
    static void AddHeadTitle(Ghost* ghost);
    static void SetHeadShowState(Ghost* ghost, bool state);
    static void AddHeadtitleElement(Ghost* ghost, engine::RectTransform* rect);
    static void RemoveHeadtitleElement(Ghost* ghost, engine::RectTransform* rect);
    /// The text layer and the image layer.
    static std::pair<engine::SceneObject*, engine::SceneObject*> GetHeadtitleObj(Ghost* ghost);
    /// For every actor in every frame, after the camera has moved.
    static void UpdateShowObjPosition(Ghost* ghost);
    /// Then: where plates overlap, the target's is in front, and the nearer one of all others.
    static void SortByDistance();
};

}  // namespace game
