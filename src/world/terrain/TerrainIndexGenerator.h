#pragma once

#include <cstdint>
#include <vector>

namespace game {

/// Builds the triangles of a square terrain patch. Vertex (m, n) has the index m * size + n, with m
/// from the left edge to the right and n from the bottom to the top. A side whose flag is clear is
/// stitched to a neighbour with half as many vertices: its odd vertices are left out.
class TerrainIndexGenerator {
public:
    using Indices = std::vector<std::uint32_t>;

    enum Side { kDirectionLeft, kDirectionRight, kDirectionUp, kDirectionDown };
    enum Corner { kDirectionLeftUp, kDirectionRightUp, kDirectionLeftDown, kDirectionRightDown };
    static constexpr int kDirectionLeftFlag = 1;
    static constexpr int kDirectionRightFlag = 2;
    static constexpr int kDirectionUpFlag = 4;
    static constexpr int kDirectionDownFlag = 8;
    static constexpr int kDirectionDirectNeighbourMask = 15;

    /// `patchSize` is 17, 9 or 5. Returns size * size * 6 indices; the unused ones at the end are
    /// 0.
    static Indices GetTriangles(int edgeMask, int patchSize);

private:
    struct Vertex {
        int m;
        int n;
    };

    TerrainIndexGenerator(int edgeMask, int patchSize) : mask_(edgeMask), size_(patchSize) {}

    bool IsStitched(Side side) const { return (mask_ & 1 << side) == 0; }
    void AddSliverTriangles(Side side);
    void AddSliverCorner(Corner corner);
    void AddQuad(int m, int n);
    void AddTriangle(Vertex a, Vertex b, Vertex c);

    int mask_;
    int size_;
    Indices indices_;
};

}  // namespace game
