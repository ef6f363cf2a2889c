#include "world/assets/models/SkinnedMeshParser.h"

#include <utility>

#include "engine/draw/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace game {

namespace {

constexpr const char* kShader = "Corvane/Bumped Specular Point Light";
// The least that one entry takes of the stream.
constexpr std::size_t kWeightBytes = 32;
constexpr std::size_t kBoneBytes = 29;
constexpr std::size_t kNodeBytes = 46;

}  // namespace

bool SkinnedMeshParser::ProceedParsing() {
    if (!BeginStream(kHeader)) return true;
    if (!hasEnded_) {
        ReadSection();
        return false;
    }
    switch (finishingStep_++) {
        case 0:
            CreateVertexBuffer();
            return false;
        case 1:
            CreateUVBuffer();
            return false;
        case 2:
            CreateTriBuffer();
            return false;
        default:
            ShowMesh();
            return true;
    }
}

void SkinnedMeshParser::ReadSection() {
    const std::string keyword = reader_.ReadString();
    if (keyword == "vertexs") {
        ParseVertex();
    } else if (keyword == "uvs") {
        ParseUV();
    } else if (keyword == "nomals") {
        ParseVertexNormal();
    } else if (keyword == "triangles") {
        ParseFace();
    } else if (keyword == "weights") {
        ParseWeights();
    } else if (keyword == "bindPoses") {
        ParseBindPoses();
    } else if (keyword == "bones") {
        ParseBones();
    } else if (keyword == "gos") {
        rootName = reader_.ReadString();
        CreateGameObjects();
    } else if (keyword == "material") {
        ParseMainMaterial();
    } else if (keyword == "end") {
        hasEnded_ = true;
    }
}

void SkinnedMeshParser::ParseVertex() { vertices_ = reader_.ReadArray<engine::Vector3>(); }

void SkinnedMeshParser::ParseUV() { uvs_ = reader_.ReadArray<engine::Vector2>(); }

void SkinnedMeshParser::ParseVertexNormal() { reader_.ReadInt32(); }

void SkinnedMeshParser::ParseFace() { triangles_ = reader_.ReadArray<std::uint32_t>(); }

void SkinnedMeshParser::ParseWeights() {
    weights_.resize(reader_.ReadCount(kWeightBytes));
    for (engine::BoneWeight& vertex : weights_) {
        for (float& weight : vertex.weights) weight = reader_.ReadSingle();
        for (std::uint8_t& bone : vertex.bones) {
            const std::int32_t index = reader_.ReadInt32();
            if (!std::in_range<std::uint8_t>(index)) {
                throw engine::DataError("a bone index is out of range");
            }
            bone = static_cast<std::uint8_t>(index);
        }
    }
}

void SkinnedMeshParser::ParseBindPoses() { bindPoses_ = reader_.ReadArray<engine::Matrix4>(); }

void SkinnedMeshParser::ParseBones() {
    for (std::size_t left = reader_.ReadCount(kBoneBytes); left > 0; --left) {
        engine::Transform& bone = Node(reader_.ReadString()).GetTransform();
        bone.SetLocalPosition(reader_.ReadVector3());
        bone.SetLocalRotation(reader_.ReadRotation());
    }
}

engine::SceneObject& SkinnedMeshParser::CreateGameObjects(engine::SceneObject* parent) {
    engine::SceneObject& node = CreateNode(reader_.ReadString(), parent);  // bounds the depth
    gos[node.Name()] = &node;
    ReadPlacement(node);
    reader_.ReadBoolean();
    for (std::size_t left = reader_.ReadCount(kNodeBytes); left > 0; --left) {
        CreateGameObjects(&node);
    }
    return node;
}

void SkinnedMeshParser::ParseMainMaterial() { texturePath_ = reader_.ReadString(); }

engine::SceneObject& SkinnedMeshParser::Node(const std::string& nodeName) const {
    const auto found = gos.find(nodeName);
    if (found == gos.end()) throw engine::DataError("there is no node \"" + nodeName + "\"");
    return *found->second;
}

void SkinnedMeshParser::CreateVertexBuffer() {
    mesh = &AddMesh(Node(rootName));
    mesh->vertices = std::move(vertices_);
}

void SkinnedMeshParser::CreateUVBuffer() {
    if (!uvs_.empty() && uvs_.size() != mesh->vertices.size()) {
        throw engine::DataError("the texture coordinates do not match the vertices");
    }
    mesh->uv = std::move(uvs_);
}

void SkinnedMeshParser::CreateTriBuffer() {
    CheckTriangles(triangles_, mesh->vertices.size());
    mesh->triangles[0] = std::move(triangles_);
}

void SkinnedMeshParser::CreateWeightsBuffer() { mesh->boneWeights = weights_; }

void SkinnedMeshParser::CreateBindposes() { mesh->bindPoses = bindPoses_; }

void SkinnedMeshParser::ShowMesh() {
    mesh->RecalculateNormals();
    mesh->Apply();
    engine::SceneObject& node = Node(rootName);
    auto& renderer = node.Add<engine::MeshRenderer>();
    if (!texturePath_) return;
    engine::Material& material = MakeMaterial(node, rootName, kShader);
    LoadMainTexture(material, *texturePath_);
    renderer.SetSharedMaterial(&material);
}

}  // namespace game
