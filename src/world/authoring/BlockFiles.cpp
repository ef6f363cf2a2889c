#include "world/authoring/BlockFiles.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <sstream>
#include <vector>

#include "engine/base/Value.h"
#include "world/assets/BinaryReader.h"
#include "world/assets/BinaryWriter.h"
#include "world/map/jobs/ThreadLoadHeightEvent.h"

namespace game {

namespace {

using engine::DataError;

constexpr std::size_t kHeaderLines = 5;
constexpr std::int32_t kGridForm = 1000000;

std::vector<std::string> LinesOf(std::string_view text) {
    std::vector<std::string> lines;
    std::istringstream stream{std::string(text)};
    for (std::string line; std::getline(stream, line);) {
        if (line.ends_with('\r')) line.pop_back();
        lines.push_back(line);
    }
    return lines;
}

std::int16_t Centimetres(float height) {
    const float value = std::trunc(height * 100);
    if (!(std::abs(value) <= std::numeric_limits<std::int16_t>::max())) {
        throw DataError(fmt::format("the height {} does not fit into a height file", height));
    }
    return static_cast<std::int16_t>(value);
}

void WriteRuns(BinaryWriter& file, const std::map<std::int32_t, float>& heights) {
    for (auto cell = heights.begin(); cell != heights.end();) {
        const std::int32_t first = cell->first;
        const std::int16_t height = Centimetres(cell->second);
        std::uint16_t count = 0;
        for (; cell != heights.end() && cell->first == first + count &&
               Centimetres(cell->second) == height &&
               count < std::numeric_limits<std::uint16_t>::max();
             ++cell) {
            ++count;
        }
        file.WriteArray<std::uint16_t>({&count, 1});
        file.WriteInt32(first);
        file.WriteArray<std::int16_t>({&height, 1});
    }
}

}  // namespace

std::int32_t BlockProject::NumberIn(const std::string& text) {
    if (text.empty()) return 0;
    if (const auto number = engine::ParseInt(text)) return *number;
    throw DataError(fmt::format("\"{}\" is not an integer", text.substr(0, 40)));
}

BlockProject BlockProject::Read(std::string_view text) {
    const std::vector<std::string> lines = LinesOf(text);
    if (lines.size() < kHeaderLines)
        throw DataError("it has too few lines (t_aArrayList.Count < 5)");
    BlockProject project{lines[0],           NumberIn(lines[1]), NumberIn(lines[2]),
                         NumberIn(lines[3]), NumberIn(lines[4]), std::set<std::int32_t>()};
    project.CheckSize();
    if (std::cmp_not_equal(lines.size() - kHeaderLines, project.rows))
        throw DataError("its rows are not all there (t_aArrayList.Count == (nH + 5))");
    for (std::int32_t y = 0; y < project.rows; ++y) {
        const std::string& row = lines[kHeaderLines + static_cast<std::size_t>(y)];
        if (!row.empty() && std::cmp_less(row.size(), project.columns))
            throw DataError(fmt::format("row {} is too short", y));
        for (std::int32_t x = 0; !row.empty() && x < project.columns; ++x) {
            if (row[static_cast<std::size_t>(x)] == '1')
                project.blocked->insert(x + y * project.columns);
        }
    }
    return project;
}

void BlockProject::CheckSize() const {
    if (columns < 0 || rows < 0 ||
        std::int64_t{columns} * rows > ThreadLoadHeightEvent::kMaxCells) {
        throw DataError(fmt::format("a grid cannot have {} by {} cells", columns, rows));
    }
}

std::string BlockProject::Write() const {
    std::string text = fmt::format("{}\n{}\n{}\n{}\n{}\n", name, columns, rows, offsetX, offsetY);
    if (!blocked) return text + "\n";
    for (std::int32_t y = 0; y < rows; ++y) {
        for (std::int32_t x = 0; x < columns; ++x)
            text += blocked->contains(x + y * columns) ? '1' : '0';
        text += '\n';
    }
    return text;
}

std::string BlockProject::WriteLua() const {
    std::string text = name + "=\n{\n";
    for (std::int32_t y = 0; y < rows; ++y) {
        text += " {";
        for (std::int32_t x = 0; x < columns; ++x)
            text += blocked && blocked->contains(x + y * columns) ? "1," : "0,";
        text += "},\n";
    }
    return text + "}\n";
}

std::string WriteHeightFile(std::int32_t columns, std::int32_t rows,
                            const std::map<std::int32_t, float>& heights, bool asGrid) {
    BinaryWriter file;
    for (const std::int32_t number :
         {asGrid ? kGridForm : ThreadLoadHeightEvent::kRunFormTag, rows, columns})
        file.WriteInt32(number);
    if (asGrid) {
        std::vector<std::int16_t> grid(static_cast<std::size_t>(columns) *
                                       static_cast<std::size_t>(rows));
        for (const auto& [key, height] : heights)
            grid.at(static_cast<std::size_t>(key)) = Centimetres(height);
        file.WriteArray<std::int16_t>(grid);
    } else {
        WriteRuns(file, heights);
    }
    return file.Bytes();
}

}  // namespace game
