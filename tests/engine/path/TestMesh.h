/*
 * Builds the bytes of a navigation file from a plan of characters, so that tests need no file on
 * disk. NavFile first numbers the open squares, then writes header, corners and polygons straight
 * to the result while it gathers the detail parts in strings of their own, and joins all of them
 * at the end. Append does the writing, and the element type named in each call fixes the layout.
 */
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace engine {

// Casts each value to T and adds its raw bytes in the machine's own order. T must be named by the
// caller, and at least one value is needed for the list to have a type.
template <class T, class... Values>
void Append(std::string& bytes, Values... values) {
    for (const T value : {static_cast<T>(values)...}) {
        bytes.append(reinterpret_cast<const char*>(&value), sizeof(T));
    }
}

/// Returns a navigation file with a square polygon of 4 units for each '.' of the plan, whose rows
/// go along z from the origin. `height` gives the whole units at each corner of a square.
inline std::string NavFile(
    const std::vector<std::string>& plan,
    const std::function<int(int, int)>& height = [](int, int) { return 0; }) {
    constexpr int kSide = 4;
    // Fills the corner and neighbour slots that a square leaves unused, and stands for a side
    // without a neighbour.
    constexpr int kNone = 0xFFFF;
    // Both tables must keep the same order: side i runs from corner i to the next one, and
    // kBeyond[i] is the square across it. Side 0 joins (0, 0) and (0, 1), so its neighbour is at x
    // - 1.
    constexpr std::array<std::array<int, 2>, 4> kCorners{{{0, 0}, {0, 1}, {1, 1}, {1, 0}}};
    constexpr std::array<std::array<int, 2>, 4> kBeyond{{{-1, 0}, {0, 1}, {1, 0}, {0, -1}}};
    // The first row sets the width, so the plan needs a row, and no row may be shorter than the
    // first.
    const int width = static_cast<int>(plan[0].size());
    const int depth = static_cast<int>(plan.size());
    std::vector<std::array<int, 2>> squares;
    for (int i = 0; i < width * depth; ++i) {
        if (plan[i / width][i % width] == '.') squares.push_back({i % width, i / width});
    }
    // Gives the polygon's number, counted row by row over the open squares. Places outside the
    // plan are not found either, so borders need no test of their own.
    const auto indexOf = [&](int x, int z) {
        const auto found = std::ranges::find(squares, std::array{x, z});
        return found != squares.end() ? static_cast<int>(found - squares.begin()) : kNone;
    };

    std::string file = "NAVM";
    Append<std::uint32_t>(file, 1);
    Append<float>(file, 0, 0, 0, width * kSide, 100, depth * kSide, 1, 1);
    // For the plan ".." these are 6 corners, 2 polygons, 8 detail vertices and 4 detail triangles.
    Append<std::uint32_t>(file, (width + 1) * (depth + 1), squares.size(), squares.size() * 4,
                          squares.size() * 2);
    // Corners around walls are written too, so that a corner's index is simply x + z * (width +
    // 1).
    for (int z = 0; z <= depth; ++z) {
        for (int x = 0; x <= width; ++x)
            Append<std::uint16_t>(file, x * kSide, height(x, z), z * kSide);
    }
    // The file keeps records of one kind together, while the loop below produces all kinds for one
    // square at a time.
    std::string meshes, vertices, triangles;
    for (const auto [x, z] : squares) {
        for (const auto [dx, dz] : kCorners) {
            Append<std::uint16_t>(file, x + dx + (z + dz) * (width + 1));
            Append<float>(vertices, (x + dx) * kSide, height(x + dx, z + dz), (z + dz) * kSide);
        }
        Append<std::uint16_t>(file, kNone, kNone);
        for (const auto [dx, dz] : kBeyond) Append<std::uint16_t>(file, indexOf(x + dx, z + dz));
        Append<std::uint16_t>(file, kNone, kNone);
        // Where the square's own vertices and triangles begin, and how many there are: square 1
        // has 4, 4, 2, 2.
        Append<std::uint32_t>(meshes, indexOf(x, z) * 4, 4, indexOf(x, z) * 2, 2);
        // The two triangles split the square along the line from corner 0 to corner 2; their
        // indices count within the square.
        Append<std::uint8_t>(triangles, 0, 1, 2, 0b000101, 0, 2, 3, 0b010100);
    }
    return file + meshes + vertices + triangles;
}

}  // namespace engine
