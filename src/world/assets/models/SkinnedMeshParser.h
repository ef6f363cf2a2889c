#pragma once

#include <optional>
#include <vector>

#include "engine/draw/assets/Mesh.h"
#include "world/assets/models/ParserBase.h"

namespace game {

/// Builds a tree of nodes with one mesh. The bones of the stream pose the nodes; the mesh itself
/// stays rigid unless the caller adds the weights and bind poses.
class SkinnedMeshParser final : public ParserBase {
public:
    static constexpr std::string_view kHeader = "skeletonModel";

    /// After the last section, four more steps build the mesh.
    bool ProceedParsing() override;

    // Each reads one section, after its keyword.
    void ParseVertex();
    void ParseUV();
    void ParseVertexNormal();
    void ParseFace();
    void ParseWeights();
    void ParseBindPoses();
    /// The nodes must have been read.
    void ParseBones();
    /// Reads a node and all below it.
    engine::SceneObject& CreateGameObjects(engine::SceneObject* parent = nullptr);
    void ParseMainMaterial();

    // Each hands one of the arrays that were read to the mesh, which the first one makes.
    void CreateVertexBuffer();
    void CreateUVBuffer();
    void CreateTriBuffer();
    void CreateWeightsBuffer();
    void CreateBindposes();
    void CreateBones() {}

    engine::Handle<engine::Mesh> mesh;
    std::string rootName;  // of the node that carries the mesh

private:
    void ReadSection();
    /// Throws when there is no node of that name.
    engine::SceneObject& Node(const std::string& nodeName) const;
    void ShowMesh();

    std::vector<engine::Vector3> vertices_;
    std::vector<engine::Vector2> uvs_;
    std::vector<std::uint32_t> triangles_;
    std::vector<engine::BoneWeight> weights_;
    std::vector<engine::Matrix4> bindPoses_;
    std::optional<std::string> texturePath_;  // nothing without a material section
    int finishingStep_ = 0;
};

}  // namespace game
