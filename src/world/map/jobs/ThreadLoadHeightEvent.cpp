/*
 * Decodes the bytes of a height file into a grid of heights on the worker that runs OnUpdate. Load
 * reads the header, has CheckSize reject a bad size before the grids are allocated, and then fills
 * the heights from one of two body forms. A throw at any point discards the grid, so a half-filled
 * one is never returned.
 */
#include "world/map/jobs/ThreadLoadHeightEvent.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/ByteReader.h"

namespace game {

namespace {

void CheckSize(const LoadHeightInfo& info, std::int32_t columns, std::int32_t rows) {
    constexpr std::int32_t kMaxSide = std::numeric_limits<std::int16_t>::max();
    // The sides are bounded first and the product is taken in 64 bits, so it cannot overflow. A
    // grid of 32767 by 512 has 16776704 cells and passes; 32767 by 513 is over kMaxCells.
    const bool isPossible = std::min(columns, rows) > 0 && std::max(columns, rows) <= kMaxSide &&
                            std::int64_t{columns} * rows <= ThreadLoadHeightEvent::kMaxCells;
    const bool isExpected = (info.logicwidth < 0 || info.logicwidth == columns) &&
                            (info.logicheight < 0 || info.logicheight == rows);
    if (!isPossible || !isExpected) {
        throw engine::DataError(fmt::format("a grid of {} by {} cells", columns, rows));
    }
}

void ReadRuns(engine::ByteReader& reader, HeightGrid& grid) {
    const std::int64_t cells = std::ssize(grid.Cells());
    std::int64_t written = 0;
    while (reader.Left() > 0) {
        const auto count = reader.Read<std::uint16_t>();
        const std::int64_t first = reader.Read<std::int32_t>();
        // Heights are stored in hundredths: 250 becomes 2.5.
        const float height = static_cast<float>(reader.Read<std::int16_t>()) * 0.01f;

        // Both ends are clamped, so a run may stick out of the grid: first -3 with count 5 fills
        // cells 0 and 1. The 64-bit type of first keeps the sum from overflowing.
        const std::int64_t begin = std::clamp<std::int64_t>(first, 0, cells);
        const std::int64_t end = std::clamp<std::int64_t>(first + count, 0, cells);
        // Some may overlap, but a small file must not keep the worker busy for minutes.
        written += end - begin;
        if (written > 4 * cells) throw engine::DataError("the runs are longer than the grid");

        // One division per run finds the place, and the loop then steps along the rows. At a width
        // of 10, cell 25 is column 5 of row 2.
        int column = static_cast<int>(begin % grid.Width());
        int row = static_cast<int>(begin / grid.Width());
        for (std::int64_t cell = begin; cell < end; ++cell) {
            grid(column, row) = height;
            if (++column < grid.Width()) continue;
            column = 0;
            ++row;
        }
    }
}

void ReadPairs(engine::ByteReader& reader, HeightGrid& grid) {
    // A count of 0 or less reads no pairs.
    for (auto count = reader.Read<std::int32_t>(); count > 0; --count) {
        const auto cell = reader.Read<std::int32_t>();
        const auto height = reader.Read<float>();
        if (cell < 0 || cell >= std::ssize(grid.Cells()) || !std::isfinite(height)) {
            throw engine::DataError(fmt::format("cell {} at the height {}", cell, height));
        }
        grid(cell % grid.Width(), cell / grid.Width()) = height;
    }
}

}  // namespace

bool ThreadLoadHeightEvent::OnUpdate() {
    return ThreadLoadHeightEventHelper::Instance().LoadNext();
}

LoadHeightOutInfo ThreadLoadHeightEvent::Load(const LoadHeightInfo& info) {
    engine::ByteReader reader(info.bytes.View());
    const auto first = reader.Read<std::int32_t>();
    const bool hasRuns = first == kRunFormTag;
    // The tag cannot be mistaken for a number of rows, since CheckSize allows 32767 at most.
    const std::int32_t rows = hasRuns ? reader.Read<std::int32_t>() : first;
    const auto columns = reader.Read<std::int32_t>();
    CheckSize(info, columns, rows);

    auto heights = std::make_shared<HeightGrid>(columns, rows);
    hasRuns ? ReadRuns(reader, *heights) : ReadPairs(reader, *heights);
    // The block grid only gets its size here; no cell is marked in it.
    return {info.sceneID, std::move(heights), std::make_shared<BlockGrid>(columns, rows),
            info.path};
}

std::string ThreadLoadHeightEvent::ErrorLine(const LoadHeightInfo& info, const char* reason) {
    return fmt::format("The height file {} is damaged: {}", info.path, reason);
}

}  // namespace game
