#pragma once

namespace engine {
class SceneObject;
class Transform;
}  // namespace engine

namespace game {

/// Puts a model at the feet of an actor, as its first child.
void AttachModel(const engine::SceneObject& model, engine::Transform& actor);

}  // namespace game
