#pragma once

#include <string>

#include "engine/draw/assets/Texture.h"

namespace game {

class BinaryReader;

/// The water of one terrain tile, from which `Water` builds its surface.
struct WaterData {
    /// Reads a tile's water record and fetches its textures. Throws `engine::DataError` when the
    /// record is damaged.
    void Read(BinaryReader& br);

    /// Drops the textures; their paths stay.
    void Release() { colorControlMap = bumpMap = depthMap = nullptr; }

    int ambienceSamplerID = 0;
    float height = 0;  // of the surface, in the world
    engine::Vector4 waveSpeed{2, 2, -2, -2};
    float waveScale = 0.02f;
    engine::Color horizonColor{0, 0, 0, 0};
    std::string depthMapPath;
    std::string colorControlPath;
    std::string waterBumpMapPath;
    float waterVisibleDepth = 0;  // the depth at which the depth map is full
    float waterDiffValue = 0;     // how far below the surface "under water" begins
    float reflDistort = 0.44f;
    float refrDistort = 0.2f;
    engine::Handle<engine::Texture> colorControlMap;
    engine::Handle<engine::Texture> bumpMap;
    engine::Handle<engine::Texture> depthMap;
    float alpha = 1;
};

}  // namespace game
