#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/assets/Mesh.h"

namespace engine {

class Material;

/// The triangles that particles, trails and lines build anew for each view, in world space. They
/// lie in one mesh with a part for each draw call, whose memory is kept from frame to frame.
class DynamicGeometry {
public:
    /// Appends to one part. What it returns is valid until the next call.
    class Writer {
    public:
        /// Four vertices for each quad, clockwise from the lower left.
        std::span<PackedVertex> Quads(std::size_t count);
        /// Two vertices for each of at least two cross sections of a ribbon.
        std::span<PackedVertex> Strip(std::size_t sections);

    private:
        friend class DynamicGeometry;
        Writer(Mesh& mesh, std::size_t part) : mesh_(mesh), part_(part) {}
        /// `quads` times the `corners`, each time `stride` vertices further.
        std::span<PackedVertex> Append(std::size_t vertices, std::size_t quads,
                                       std::span<const std::uint32_t, 6> corners, unsigned stride);

        Mesh& mesh_;
        std::size_t part_;
    };
    /// What has equal keys may share a part. No material: a part of its own.
    struct Key {
        const Material* material = nullptr;
        int sortingOrder = 0;

        friend bool operator==(const Key&, const Key&) = default;
    };
    struct Part {
        std::size_t index;
        bool isNew;
    };

    void Clear();
    Part FindOrAdd(const Key& key);
    Writer Write(std::size_t part) { return {mesh_, part}; }
    Mesh& GetMesh() { return mesh_; }

private:
    Mesh mesh_;
    std::vector<Key> keys_;  // of the parts in use
};

}  // namespace engine
