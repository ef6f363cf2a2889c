#pragma once

#include "world/assets/models/ParserBase.h"

namespace game {

/// Builds a static model. Its stream lists nodes, parents first, each followed by the sections of
/// its mesh and material.
class MeshParser final : public ParserBase {
public:
    static constexpr std::string_view kHeader = "model";

    bool ProceedParsing() override;

    // Each reads one section, after its keyword.
    engine::SceneObject& CreateGameObjects();
    void ParseMesh();
    void ParseVertex();
    void ParseUV();
    void ParseVertexNormal();
    void ParseFace();
    void ParseMainMaterial();

private:
    // These two throw when the stream has not made one yet.
    engine::SceneObject& CurrentNode() const;
    engine::Mesh& CurrentMesh() const;
    /// Makes the current mesh visible; no section adds to it afterwards.
    void FinishMesh();

    engine::Handle<engine::SceneObject> node_;
    engine::Handle<engine::Mesh> mesh_;
};

}  // namespace game
