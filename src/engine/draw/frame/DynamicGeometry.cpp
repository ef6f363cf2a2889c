/*
 * Gathers triangles made on the CPU into one mesh, where each part stands for a draw call.
 * FindOrAdd finds or opens the part for a key, and a writer for that part appends vertices to the
 * array all parts share and indexes to the part's own list. Clear empties the lists in use and
 * starts over.
 */
#include "engine/draw/frame/DynamicGeometry.h"

#include <algorithm>

namespace engine {

std::span<PackedVertex> DynamicGeometry::Writer::Quads(std::size_t count) {
    static constexpr std::uint32_t kCorners[] = {0, 1, 2, 0, 2, 3};
    return Append(count * 4, count, kCorners, 4);
}

std::span<PackedVertex> DynamicGeometry::Writer::Strip(std::size_t sections) {
    // Neighbouring quads share a cross section, so the stride is 2: three sections make six
    // vertices and the indexes 0 1 3 0 3 2 and 2 3 5 2 5 4.
    static constexpr std::uint32_t kCorners[] = {0, 1, 3, 0, 3, 2};
    return Append(sections * 2, sections - 1, kCorners, 2);
}

std::span<PackedVertex> DynamicGeometry::Writer::Append(std::size_t vertices, std::size_t quads,
                                                        std::span<const std::uint32_t, 6> corners,
                                                        unsigned stride) {
    std::vector<std::uint32_t>& indexes = mesh_.triangles[part_];
    // Taken before the vertices are added, as indexes count from the start of the shared array and
    // not from that of the part.
    auto first = static_cast<std::uint32_t>(mesh_.packed.size());
    std::size_t at = indexes.size();
    indexes.resize(at + quads * corners.size());
    for (; at < indexes.size(); first += stride) {
        for (const std::uint32_t corner : corners) indexes[at++] = first + corner;
    }
    mesh_.packed.resize(mesh_.packed.size() + vertices);
    return std::span(mesh_.packed).last(vertices);
}

void DynamicGeometry::Clear() {
    mesh_.packed.clear();
    for (std::size_t i = 0; i < keys_.size(); ++i) mesh_.triangles[i].clear();
    keys_.clear();
}

DynamicGeometry::Part DynamicGeometry::FindOrAdd(const Key& key) {
    // Without a material the search is skipped, which makes the index the next free one.
    const auto found = key.material != nullptr ? std::ranges::find(keys_, key) : keys_.end();
    const auto index = static_cast<std::size_t>(found - keys_.begin());
    if (found != keys_.end()) return {index, false};
    keys_.push_back(key);
    if (index == mesh_.triangles.size()) mesh_.triangles.emplace_back();
    // The arrays are read when the mesh is drawn, so they may still grow after this.
    if (index == 0 || index >= mesh_.PartCount()) mesh_.Apply();
    return {index, true};
}

}  // namespace engine
