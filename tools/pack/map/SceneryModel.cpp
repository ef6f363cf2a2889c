/*
 * Loads a glTF model and derives what baking and placing it on a map need. The constructor joins
 * the parts of one mesh into a single list of corners, from which come the vertices, the size and
 * the lightmap probes, while triangles index that joined list. Lights are read from the children
 * of the mesh's node. Corners and lights both go through Mirrored, so they stay in the same space.
 */
#include "pack/map/SceneryModel.h"

#include <algorithm>
#include <cstddef>
#include <glm/geometric.hpp>

#include "pack/model/GltfFile.h"

namespace game::pack {

namespace {

constexpr float kLargeRadius = 2.5f;  // wider models get a finer lightmap

struct Corner {
    glm::vec3 position;
    glm::vec3 normal;
    glm::vec2 lightmapUv;
};

std::vector<Corner> CornersOf(const GltfFile& file, const tinygltf::Primitive& part) {
    const auto numbers = [&](const char* name, std::size_t size) {
        if (!part.attributes.contains(name)) file.Fail("is scenery and needs", name);
        return file.Numbers(part.attributes.at(name), size);
    };
    const std::vector<float> p = numbers("POSITION", 3), n = numbers("NORMAL", 3);
    const std::vector<float> uv = numbers("TEXCOORD_1", 2);
    std::vector<Corner> corners;
    for (std::size_t i = 0; i < std::min({p.size() / 3, n.size() / 3, uv.size() / 2}); ++i) {
        corners.push_back({Mirrored(glm::vec3(p[3 * i], p[3 * i + 1], p[3 * i + 2])),
                           Mirrored(glm::vec3(n[3 * i], n[3 * i + 1], n[3 * i + 2])),
                           {uv[2 * i], 1 - uv[2 * i + 1]}});
    }
    return corners;
}

/// Averages the corners, weighted by how near they lie to `uv` in the lightmap.
SceneryModel::Probe ProbeAt(const std::vector<Corner>& corners, glm::vec2 uv) {
    glm::vec3 position(0), normal(0);
    float total = 0;
    for (const Corner& corner : corners) {
        const glm::vec2 off = corner.lightmapUv - uv;
        // The 0.004 avoids a division by zero and caps nearness at 250. Cubed below, it fades
        // fast: a corner 0.1 away has a nearness of about 71 and weighs some 43 times less than
        // one at the spot.
        const float nearness = 1 / (glm::dot(off, off) + 0.004f);
        // What looks down is rarely seen.
        const float weight =
            nearness * nearness * nearness * std::max(corner.normal.y + 0.6f, 0.01f);
        position += weight * corner.position;
        normal += weight * corner.normal;
        total += weight;
    }
    // Every weight is above zero, so one corner is enough for a valid division; the constructor
    // rejects a mesh without any. The small push upwards gives normalize a direction when opposite
    // normals cancel out.
    return {position / total, glm::normalize(normal / total + glm::vec3(0, 1e-3f, 0))};
}

// Looks at direct children only, and passes over those without a light or an explicit translation.
// Positions are relative to the node, as the vertices are. A light without a colour is white.
std::vector<PointLight> LightsBelow(const GltfFile& file, const tinygltf::Node& node) {
    std::vector<PointLight> lights;
    for (const int index : node.children) {
        const tinygltf::Node& child = file.At(file.Content().nodes, index, "node");
        const auto extension = child.extensions.find("KHR_lights_punctual");
        if (extension == child.extensions.end() || child.translation.size() != 3) continue;
        const tinygltf::Light& light = file.At(
            file.Content().lights, extension->second.Get("light").GetNumberAsInt(), "light");
        const std::vector<double>&at = child.translation, &color = light.color;
        lights.push_back(
            {Mirrored(glm::vec3(at[0], at[1], at[2])),
             color.size() == 3 ? glm::vec3(color[0], color[1], color[2]) : glm::vec3(1),
             static_cast<float>(light.intensity), static_cast<float>(light.range)});
    }
    return lights;
}

}  // namespace

SceneryModel::SceneryModel(const std::filesystem::path& path, const std::string& resourcePath)
    : name(path.stem().string()) {
    const GltfFile file(path);
    const tinygltf::Model& content = file.Content();
    // tinygltf leaves defaultScene at -1 when the file names none; the first scene is then used.
    const tinygltf::Scene& scene =
        file.At(content.scenes, std::max(content.defaultScene, 0), "scene");
    const tinygltf::Node& node = file.At(content.nodes, file.At(scene.nodes, 0, "node"), "node");
    const tinygltf::Mesh& mesh = file.At(content.meshes, node.mesh, "mesh");
    const auto reference = [&](const std::string& part) -> nlohmann::json {
        return {{"$asset", resourcePath + "/" + name + "." + part}};
    };

    std::vector<Corner> corners;
    nlohmann::json materials = nlohmann::json::array();
    for (const tinygltf::Primitive& part : mesh.primitives) {
        materials.push_back(reference(file.At(content.materials, part.material, "material").name));
        const std::vector<Corner> own = CornersOf(file, part);
        const std::vector<float> indexes = file.Numbers(part.indices, 1);
        for (std::size_t i = 0; i + 2 < indexes.size(); i += 3) {
            std::array<int, 3>& triangle = triangles.emplace_back();
            for (std::size_t k = 0; k < 3; ++k) {
                // Called only for its check against this part's own corners. Once the offset is
                // added, a bad index could land unnoticed in another part.
                file.At(own, static_cast<int>(indexes[i + k]), "vertex");
                // Indexes start at 0 in each part: if 24 corners came before, index 3 becomes 27.
                // The part's corners must therefore be appended after this loop, not before.
                triangle[k] = static_cast<int>(corners.size()) + static_cast<int>(indexes[i + k]);
            }
        }
        corners.insert(corners.end(), own.begin(), own.end());
    }
    if (corners.empty()) file.Fail("has an empty mesh");
    components = {{{"class", "MeshFilter"}, {"mesh", reference(mesh.name)}},
                  {{"class", "MeshRenderer"}, {"materials", materials}}};
    lights = LightsBelow(file, node);

    for (const Corner& corner : corners) {
        vertices.push_back(corner.position);
        // Only x and z count, since an instance may turn about its vertical axis. Both radius and
        // top start at 0, so a model wholly below its origin keeps a top of 0.
        radius = std::max(radius, glm::length(glm::vec2(corner.position.x, corner.position.z)));
        top = std::max(top, corner.position.y);
    }
    lightmapSide = radius > kLargeRadius ? 8 : 4;
    for (int y = 0; y < lightmapSide; ++y) {
        for (int x = 0; x < lightmapSide; ++x) {
            // Dividing by one less than the side puts the outer probes right on the edges: a side
            // of 4 gives 0, 1/3, 2/3 and 1.
            probes.push_back(
                ProbeAt(corners, glm::vec2(x, y) / static_cast<float>(lightmapSide - 1)));
        }
    }
}

}  // namespace game::pack
