#pragma once

#include <cstdint>
#include <string>

namespace game {

/// Packs a scene's folder, with its scene file, lightmaps and regions, into one file, and unpacks
/// such a file; docs/formats.md gives the layout. Both throw when a file is missing or damaged.
class SceneZip {
public:
    // The regions that are packed, both ends included. Each must have a folder.
    static inline std::int32_t startRegX = -1, startRegY = -1;
    static inline std::int32_t endRegX = 1, endRegY = 1;

    /// Writes the file whole or not at all.
    static void Zip(const std::string& scenePath, const std::string& zipfilePath);
    /// Into "Resources/Scenes/" + `sceneID` of the data folder. What was written before a damaged
    /// entry stays.
    static void UnZip(const std::string& zipfile, std::int32_t sceneID);
};

}  // namespace game
