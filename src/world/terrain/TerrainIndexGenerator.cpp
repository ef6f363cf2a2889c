#include "world/terrain/TerrainIndexGenerator.h"

#include <utility>

namespace game {

TerrainIndexGenerator::Indices TerrainIndexGenerator::GetTriangles(int edgeMask, int patchSize) {
    TerrainIndexGenerator patch(edgeMask, patchSize);
    for (const Side side : {kDirectionLeft, kDirectionRight, kDirectionUp, kDirectionDown}) {
        if (patch.IsStitched(side)) patch.AddSliverTriangles(side);
    }
    for (const Corner corner :
         {kDirectionLeftUp, kDirectionRightUp, kDirectionLeftDown, kDirectionRightDown}) {
        patch.AddSliverCorner(corner);
    }
    const auto inset = [&](Side side) { return patch.IsStitched(side) ? 1 : 0; };
    for (int n = inset(kDirectionDown); n < patchSize - 1 - inset(kDirectionUp); ++n) {
        for (int m = inset(kDirectionLeft); m < patchSize - 1 - inset(kDirectionRight); ++m) {
            patch.AddQuad(m, n);
        }
    }
    patch.indices_.resize(static_cast<std::size_t>(patchSize) *
                          static_cast<std::size_t>(patchSize) * 6);
    return std::move(patch.indices_);
}

void TerrainIndexGenerator::AddSliverTriangles(Side side) {
    const int edge = size_ - 1;
    const int inner = size_ - 2;
    for (int b = 2; b < size_ - 3; b += 2) {
        switch (side) {
            case kDirectionLeft:
                AddTriangle({1, b}, {0, b}, {1, b + 1});
                AddTriangle({0, b}, {0, b + 2}, {1, b + 1});
                AddTriangle({0, b + 2}, {1, b + 2}, {1, b + 1});
                break;
            case kDirectionRight:
                AddTriangle({inner, b}, {inner, b + 1}, {edge, b});
                AddTriangle({edge, b}, {inner, b + 1}, {edge, b + 2});
                AddTriangle({edge, b + 2}, {inner, b + 1}, {inner, b + 2});
                break;
            case kDirectionUp:
                AddTriangle({b, edge}, {b + 1, inner}, {b, inner});
                AddTriangle({b + 1, inner}, {b, edge}, {b + 2, edge});
                AddTriangle({b + 2, edge}, {b + 2, inner}, {b + 1, inner});
                break;
            case kDirectionDown:
                AddTriangle({b, 0}, {b, 1}, {b + 1, 1});
                AddTriangle({b + 1, 1}, {b + 2, 0}, {b, 0});
                AddTriangle({b + 2, 0}, {b + 1, 1}, {b + 2, 1});
                break;
        }
    }
}

void TerrainIndexGenerator::AddSliverCorner(Corner corner) {
    const bool isLeft = corner == kDirectionLeftUp || corner == kDirectionLeftDown;
    const bool isUp = corner == kDirectionLeftUp || corner == kDirectionRightUp;
    // Counts from the corner inwards, so that all four are one figure, mirrored.
    const auto at = [&](int m, int n) {
        return Vertex{isLeft ? m : size_ - 1 - m, isUp ? size_ - 1 - n : n};
    };
    const auto add = [&](Vertex a, Vertex b, Vertex c) {
        isLeft == isUp ? AddTriangle(b, a, c) : AddTriangle(a, b, c);
    };
    const bool sideIsStitched = IsStitched(isLeft ? kDirectionLeft : kDirectionRight);
    const bool endIsStitched = IsStitched(isUp ? kDirectionUp : kDirectionDown);

    if (sideIsStitched && endIsStitched) {
        add(at(1, 1), at(0, 2), at(1, 2));
        add(at(2, 0), at(1, 1), at(2, 1));
        add(at(1, 1), at(0, 0), at(0, 2));
        add(at(1, 1), at(2, 0), at(0, 0));
    } else if (endIsStitched) {
        add(at(1, 1), at(0, 0), at(0, 1));
        add(at(2, 0), at(1, 1), at(2, 1));
        add(at(1, 1), at(2, 0), at(0, 0));
    } else if (sideIsStitched) {
        add(at(1, 2), at(1, 1), at(0, 2));
        add(at(1, 1), at(0, 0), at(0, 2));
        add(at(0, 0), at(1, 1), at(1, 0));
    }
}

void TerrainIndexGenerator::AddQuad(int m, int n) {
    AddTriangle({m, n}, {m, n + 1}, {m + 1, n + 1});
    AddTriangle({m, n}, {m + 1, n + 1}, {m + 1, n});
}

void TerrainIndexGenerator::AddTriangle(Vertex a, Vertex b, Vertex c) {
    for (const Vertex& vertex : {a, b, c}) {
        indices_.push_back(static_cast<std::uint32_t>(vertex.m * size_ + vertex.n));
    }
}

}  // namespace game
