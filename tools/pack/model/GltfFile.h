#pragma once

#include <tiny_gltf.h>

#include <cstddef>
#include <filesystem>
#include <glm/ext/quaternion_float.hpp>
#include <glm/ext/vector_float3.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace game::pack {

/// A glTF 2.0 file, which holds everything that belongs to it. What leads nowhere in it throws
/// `SourceError`.
class GltfFile {
public:
    explicit GltfFile(std::filesystem::path path);

    const tinygltf::Model& Content() const { return model_; }

    template <class T>
    const T& At(const std::vector<T>& list, int index, std::string_view what) const {
        if (index < 0 || static_cast<std::size_t>(index) >= list.size()) Fail("lacks a", what);
        return list[static_cast<std::size_t>(index)];
    }

    /// All numbers of an accessor whose entries have so many parts.
    std::vector<float> Numbers(int accessor, std::size_t parts) const;

    [[noreturn]] void Fail(std::string_view text, std::string_view name = {}) const;

private:
    std::filesystem::path path_;
    tinygltf::Model model_;
};

// The file's space is right-handed, ours left-handed: x changes sides.
inline glm::vec3 Mirrored(const glm::vec3& place) { return {-place.x, place.y, place.z}; }
inline glm::quat Mirrored(const glm::quat& turn) { return {turn.w, turn.x, -turn.y, -turn.z}; }

}  // namespace game::pack
