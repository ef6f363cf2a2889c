#pragma once

#include <string>

#include "pack/model/GltfFile.h"

namespace game::pack {

/// The bytes of a mesh, with a part for each of its primitives. `skin` is -1 for a stiff one.
std::string MeshBytes(const GltfFile& file, const tinygltf::Mesh& mesh, int skin);

}  // namespace game::pack
