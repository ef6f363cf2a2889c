#pragma once

#include <algorithm>
#include <array>
#include <vector>

#include "engine/draw/assets/Mesh.h"
#include "engine/scene/Component.h"

namespace game {

/// What the managers of rain and of splashes share. One stands on the parent of a rain area and
/// hands meshes of many small quads to the boxes below it.
class RainManagerBase : public engine::Component {
public:
    /// Returns the meshes in turn. Where the content brings none, some are built first.
    engine::Mesh* GetPreGennedMesh();
    /// Returns a new mesh, which the caller owns.
    virtual engine::Mesh& CreateMesh() = 0;

    void OnDestroyed() override;

    int numberOfParticles;  // in each mesh
    float areaSize = 40;
    float areaHeight = 15;
    float fallingSpeed = 23;
    float flakeRandom = 0.1f;  // how much larger a quad may be
    std::vector<engine::Handle<engine::Mesh>> preGennedMeshes;
    int preGennedIndex = 0;
    bool generateNewAssetsOnStart = false;  // for authoring

protected:
    explicit RainManagerBase(int particles) : numberOfParticles(particles) {}

    /// Returns `numberOfParticles`, limited to what 16-bit indexes reach.
    int QuadCount() const { return std::min(numberOfParticles, 16384); }
    /// The game camera's, which the quads face.
    static engine::Quaternion CameraRotation();
    /// The corners start at the lower left and go anticlockwise. `variant` is for the shader.
    static void AddQuad(engine::Mesh& mesh, const std::array<engine::Vector3, 4>& corners,
                        engine::Vector3 normal, engine::Vector2 variant);

private:
    std::vector<engine::Handle<engine::Mesh>> built_;
};

}  // namespace game
