#pragma once

#include <array>
#include <filesystem>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

namespace game::pack {

struct PointLight {
    glm::vec3 position;
    glm::vec3 color;
    float intensity;
    float range;
};

/// What packing a map needs to know of a model: the first node's mesh and the lights below it.
struct SceneryModel {
    /// The part of the surface that one texel of the model's lightmap stands for.
    struct Probe {
        glm::vec3 position;
        glm::vec3 normal;
    };

    /// `resourcePath` names the bundle that the file becomes.
    SceneryModel(const std::filesystem::path& file, const std::string& resourcePath);

    std::string name;
    nlohmann::json components;  // those that draw it
    std::vector<glm::vec3> vertices;
    std::vector<std::array<int, 3>> triangles;
    std::vector<PointLight> lights;
    float radius = 0;  // about its vertical axis
    float top = 0;
    int lightmapSide = 0;       // texels
    std::vector<Probe> probes;  // row by row from the lower left
};

}  // namespace game::pack
