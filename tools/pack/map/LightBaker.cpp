/*
 * Bakes sun, sky and lamps into two images, one for the ground and one for the props. The
 * constructor makes the shadow maps and sorts the lamps into lists by tile. For a texel or a
 * probe, Openness then asks the shadow maps and Shade adds up the light. The ground's openness is
 * blurred in between, so its texels are visited twice.
 */
#include "pack/map/LightBaker.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <glm/common.hpp>
#include <glm/exponential.hpp>
#include <glm/geometric.hpp>
#include <numbers>
#include <utility>

namespace game::pack {

using mapsource::kTileSize;

namespace {

constexpr int kTexelsPerUnit = 4;
constexpr int kSkyDirections = 5;
constexpr float kBouncedSky = 0.3f;  // what is left of the sky's light where it is hidden
/// The nearest lamps also shine at run time; the baked part is the larger, so that nobody sees
/// them take turns.
constexpr float kBakedLampGain = 2.2f;
constexpr float kShadowBias = 0.08f;

glm::vec3 LightOf(const mapsource::Statement& statement) {
    // Squaring turns the colour into an amount of light that can be added up; Shade takes the root
    // at the end. 0.5 gives 0.25.
    return statement.Color(0) * statement.Color(0) * statement.Option("strength", 1);
}

/// As in the shaders: light reaches softly around a shape.
float Facing(glm::vec3 normal, glm::vec3 toLight) {
    // A surface edge-on to the light still gets about 0.18; the light ends at a cosine of -0.3.
    return glm::smoothstep(-0.3f, 0.8f, glm::dot(normal, toLight));
}

/// Smooths the sun's share over one texel to each side, and the sky's over two.
void Blur(std::vector<glm::vec2>& values, std::size_t stride) {
    // A copy, so that no sum reads values already smoothed. Both sets of weights add up to 1,
    // which keeps even areas as they are: 0.56 + 2 * 0.22, and 0.24 + 2 * 0.22 + 2 * 0.16.
    const std::vector<glm::vec2> sharp = values;
    for (std::size_t i = 2 * stride; i + 2 * stride < values.size(); ++i) {
        values[i] = sharp[i] * glm::vec2(0.56f, 0.24f) +
                    (sharp[i - stride] + sharp[i + stride]) * glm::vec2(0.22f) +
                    (sharp[i - 2 * stride] + sharp[i + 2 * stride]) * glm::vec2(0, 0.16f);
    }
}

}  // namespace

// `sun_` reads `toSun_`, which therefore has to be declared before it. `lights_` has the same
// indexes as the land's tiles.
LightBaker::LightBaker(const Land& land)
    : land_(land),
      toSun_(land.ToSun()),
      sunLight_(LightOf(land.Map().Require("sun"))),
      skyLight_(LightOf(land.Map().Require("sky"))),
      sun_(land, toSun_, 6),
      lights_(land.Tiles().size()) {
    for (int i = 0; i < kSkyDirections; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kSkyDirections;
        // The directions are 72 degrees apart and about 58 degrees above the horizon.
        sky_.emplace_back(land, glm::vec3(std::sin(angle), 1.6f, std::cos(angle)), 2);
    }
    for (const Land::Instance& instance : land.Instances()) {
        for (const PointLight& light : instance.model->lights) {
            AddLight({instance.ToWorld(light.position), light.color,
                      light.intensity * kBakedLampGain, light.range});
        }
    }
    for (const mapsource::Statement& statement : land.Map().Statements()) {
        if (statement.verb != "light") continue;
        for (std::size_t i = 1; i < std::max<std::size_t>(statement.words.size(), 2); i += 2) {
            const glm::vec2 at = statement.Point(i);
            AddLight({land.ToWorld(at, HeightOf(statement, land.Ground(), at)), statement.Color(0),
                      statement.Option("strength", 1), statement.Option("range", 7)});
        }
    }
}

Image LightBaker::BakeGround() const {
    const glm::ivec2 size = land_.TileCount() * kTileSize * kTexelsPerUnit;
    const auto forEachTexel = [&](const auto& visit) {
        for (int y = 0; y < size.y; ++y) {
            for (int x = 0; x < size.x; ++x) {
                // The middle of the texel. The image starts with the rim, one tile outside the
                // map.
                const glm::vec2 at =
                    (glm::vec2(x, y) + 0.5f) / float{kTexelsPerUnit} - float{kTileSize};
                visit(glm::ivec2(x, y), at, land_.ToWorld(at, land_.Ground().Height(at)));
            }
        }
    };
    std::vector<glm::vec2> openness;
    forEachTexel([&](glm::ivec2, glm::vec2, glm::vec3 position) {
        // Pushed row by row, so that y * size.x + x finds the value again.
        openness.push_back(Openness(position, position.y + kShadowBias));
    });
    Blur(openness, 1);
    Blur(openness, size.x);

    std::vector<std::pair<glm::vec3, mapsource::Mask>> tints;
    for (const mapsource::Statement& statement : land_.Map().Statements()) {
        if (statement.verb != "tint") continue;
        tints.emplace_back(statement.Color(0), land_.Map().MaskOf(statement, 1));
    }
    Image image(size, 3);
    forEachTexel([&](glm::ivec2 texel, glm::vec2 at, glm::vec3 position) {
        glm::vec3 color =
            Shade(position, land_.GroundNormal(at), openness[texel.y * size.x + texel.x]);
        // A weight of 0 leaves the colour alone; a tint of 0.5 at weight 0.5 multiplies by 0.75.
        // Overlapping tints multiply.
        for (const auto& [tint, mask] : tints)
            color *= glm::mix(glm::vec3(1), tint, mask.Weight(at));
        image.Set(texel, {color, 1});
    });
    return image;
}

Image LightBaker::BakeProps() const {
    Image image(land_.PropLightmapSize(), 3);
    for (const Land::Instance& instance : land_.Instances()) {
        const SceneryModel& model = *instance.model;
        // Its own shade is painted into its vertices, so only taller things cast a shadow on it.
        const float top = instance.position.y + model.top * instance.size + kShadowBias;
        for (int i = 0; i < static_cast<int>(model.probes.size()); ++i) {
            const glm::vec3 position = instance.ToWorld(model.probes[i].position);
            const glm::vec3 normal = instance.rotation * model.probes[i].normal;
            // Probes fill the patch in rows: with a side of 16, probe 18 goes to (2, 1).
            image.Set(instance.patch + glm::ivec2(i % model.lightmapSide, i / model.lightmapSide),
                      {Shade(position, normal, Openness(position, top)), 1});
        }
    }
    return image;
}

glm::vec2 LightBaker::Openness(glm::vec3 position, float above) const {
    float sky = 0;
    for (const ShadowMap& direction : sky_) sky += direction.Visibility(position, above);
    return {sun_.Visibility(position, above), sky / kSkyDirections};
}

glm::vec3 LightBaker::Shade(glm::vec3 position, glm::vec3 normal, glm::vec2 openness) const {
    // Faces that look up get the sky's full share, upright ones 0.8 of it and those that look down
    // 0.6.
    glm::vec3 light =
        sunLight_ * (Facing(normal, toSun_) * openness.x) +
        skyLight_ * (glm::mix(kBouncedSky, 1.0f, openness.y) * (0.8f + 0.2f * normal.y));
    for (const PointLight& lamp : lights_[land_.TileIndex(land_.ToPlan(position))]) {
        const glm::vec3 toLamp = lamp.position - position;
        // The small addend avoids a division by zero at the lamp itself.
        const float square = glm::dot(toLamp, toLamp) + 1e-4f;
        const float part = square / (lamp.range * lamp.range);
        if (part >= 1) continue;
        // At half the range `part` is 0.25, which leaves 0.5625 / 3, about 0.19. It falls to 0 at
        // the range, so skipping lamps beyond it shows no edge.
        const float falloff = (1 - part) * (1 - part) / (1 + 8 * part);
        light += lamp.color * lamp.color *
                 (lamp.intensity * falloff * Facing(normal, toLamp / std::sqrt(square)));
    }
    // Halved to leave room for bright places: light up to 4 fits, and Image::Set cuts off more.
    return glm::sqrt(light) / 2.0f;
}

void LightBaker::AddLight(const PointLight& light) {
    const glm::vec2 at = land_.ToPlan(light.position);
    for (std::size_t i = 0; i < lights_.size(); ++i) {
        const glm::vec2 corner = land_.Tiles()[i].corner;
        // The clamp finds the tile's point nearest to the lamp. Height is left out, so Shade may
        // still skip a lamp listed here.
        if (glm::distance(at, glm::clamp(at, corner, corner + float{kTileSize})) < light.range) {
            lights_[i].push_back(light);
        }
    }
}

}  // namespace game::pack
