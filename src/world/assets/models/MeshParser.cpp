#include "world/assets/models/MeshParser.h"

#include <optional>
#include <utility>

#include "engine/draw/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace game {

bool MeshParser::ProceedParsing() {
    if (!BeginStream(kHeader) || hasEnded_) return true;
    const std::string keyword = reader_.ReadString();
    if (keyword == "gameobject") {
        CreateGameObjects();
    } else if (keyword == "mesh") {
        ParseMesh();
    } else if (keyword == "vertexs") {
        ParseVertex();
    } else if (keyword == "uvs") {
        ParseUV();
    } else if (keyword == "nomals") {
        ParseVertexNormal();
    } else if (keyword == "triangles") {
        ParseFace();
    } else if (keyword == "material") {
        ParseMainMaterial();
    } else if (keyword == "end") {
        FinishMesh();
        hasEnded_ = true;
    }
    return false;
}

engine::SceneObject& MeshParser::CreateGameObjects() {
    std::string nodeName = reader_.ReadString();
    const std::string key = reader_.ReadString();
    engine::SceneObject* parent = nullptr;
    if (reader_.ReadBoolean()) {
        const auto found = gos.find(reader_.ReadString());
        if (found == gos.end()) throw engine::DataError("a node comes before its parent");
        parent = found->second.get();
    }
    engine::SceneObject& node = CreateNode(std::move(nodeName), parent);
    ReadPlacement(node);
    node_ = gos[key] = &node;
    return node;
}

engine::SceneObject& MeshParser::CurrentNode() const {
    if (!node_) throw engine::DataError("a section comes before the first node");
    return *node_;
}

engine::Mesh& MeshParser::CurrentMesh() const {
    if (!mesh_) throw engine::DataError("a section comes before its mesh");
    return *mesh_;
}

void MeshParser::ParseMesh() {
    FinishMesh();
    mesh_ = &AddMesh(CurrentNode());
}

void MeshParser::FinishMesh() {
    if (!mesh_) return;
    CheckTriangles(mesh_->triangles[0], mesh_->vertices.size());
    if (!mesh_->uv.empty() && mesh_->uv.size() != mesh_->vertices.size()) {
        throw engine::DataError("the texture coordinates do not match the vertices");
    }
    std::exchange(mesh_, nullptr)->Apply();
}

void MeshParser::ParseVertex() { CurrentMesh().vertices = reader_.ReadArray<engine::Vector3>(); }

void MeshParser::ParseUV() { CurrentMesh().uv = reader_.ReadArray<engine::Vector2>(); }

void MeshParser::ParseVertexNormal() { reader_.ReadInt32(); }

void MeshParser::ParseFace() { CurrentMesh().triangles[0] = reader_.ReadArray<std::uint32_t>(); }

void MeshParser::ParseMainMaterial() {
    engine::SceneObject& node = CurrentNode();
    const std::string materialName = reader_.ReadString();
    engine::Material& material = MakeMaterial(node, materialName, reader_.ReadString());
    const std::string colorName = reader_.ReadString();
    if (colorName == "_TintColor" || colorName == "_Color") {
        material.SetColor(colorName, reader_.ReadRgba());
    }
    LoadMainTexture(material, reader_.ReadString());
    node.GetOrAdd<engine::MeshRenderer>().SetSharedMaterial(&material);
}

}  // namespace game
