#pragma once

#include <string>
#include <vector>

#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class Bundle;

/// The sample's art, used as the game uses the engine: 21 ground tiles and 1,000 props with
/// lightmaps, a baked sun, fog and lanterns, and a camera that looks down on the middle. It needs a
/// window and the package in out/package.
class Battlefield {
public:
    Battlefield();
    ~Battlefield();

    /// They run in circles with an axe and a blob shadow, all in sight. Each was hit once, and so
    /// has its own material.
    void AddWarriors(int count);
    /// An outlined name and a health bar above each warrior.
    void AddNamePlates();
    /// Each of flames, sparks and smoke.
    void AddEffects(int count);
    void BakeGround();
    /// Has the warriors drawn with all their triangles, however small they look.
    void DropCoarseForms();

    /// The least that a frame which really shows all this has to draw.
    int FewestTriangles() const;
    int VisibleWarriors() const;

private:
    SceneObject& Load(const std::string& path);
    void AddLight();
    void AddScenery();
    Vector3 SomewhereInSight();

    Random random_{1};
    Handle<Camera> camera_;
    std::vector<Handle<Bundle>> bundles_;
    std::vector<Handle<Renderer>> tiles_;
    std::vector<Handle<Renderer>> bodies_;
};

}  // namespace engine
