#include "engine/ui/WidgetBatches.h"

#include <algorithm>
#include <glm/common.hpp>
#include <limits>

namespace engine {

void WidgetBatches::Start(const Box& area) {
    area_ = area;
    cellSize_ = glm::max((area.max - area.min) / static_cast<float>(kCells), Vector2(0.001f));
    Separate();
    batches_.clear();
    firstOpen_ = 0;
    lowest_ = 0;
    highest_ = -1;
}

void WidgetBatches::Separate() {
    if (batches_.size() > firstOpen_ + 1) {
        for (auto& cell : cells_) cell.clear();
    }
    uniform_.clear();
    firstOpen_ = batches_.size();
    lowest_ = highest_ + 1;
}

WidgetBatches::Range WidgetBatches::CellsOf(const Box& box) const {
    const auto cell = [](float place) { return std::clamp(ToInt(place), 0, kCells - 1); };
    const Vector2 min = (box.min - area_.min) / cellSize_;
    const Vector2 max = (box.max - area_.min) / cellSize_;
    return {cell(min.x), cell(min.y), cell(max.x), cell(max.y)};
}

WidgetBatches::Box WidgetBatches::Within(const Box& box, int column, int row) const {
    // The outermost cells reach on without end.
    constexpr float kFar = std::numeric_limits<float>::max();
    const Vector2 min = area_.min + cellSize_ * Vector2(column, row);
    const Vector2 max = min + cellSize_;
    return {
        glm::max(box.min, {column == 0 ? -kFar : min.x, row == 0 ? -kFar : min.y}),
        glm::min(box.max, {column == kCells - 1 ? kFar : max.x, row == kCells - 1 ? kFar : max.y})};
}

void WidgetBatches::Cover(std::vector<Part>& cell, const Part& added) {
    const auto area = [](const Box& box) {
        const Vector2 size = box.max - box.min;
        return size.x * size.y;
    };
    for (Part& part : cell) {
        if (part.batch != added.batch) continue;
        const Box both{glm::min(part.box.min, added.box.min),
                       glm::max(part.box.max, added.box.max)};
        // As one box they must not cover much that neither does.
        if (area(both) > (area(part.box) + area(added.box)) * 1.1f) continue;
        part.box = both;
        return;
    }
    cell.push_back(added);
}

void WidgetBatches::Cover(const Box& box, std::size_t batch) {
    const Range range = CellsOf(box);
    for (int row = range.bottom; row <= range.top; ++row) {
        for (int column = range.left; column <= range.right; ++column) {
            Cover(At(column, row), {Within(box, column, row), batch});
        }
    }
}

int WidgetBatches::LevelOf(const Box& box, const Looks& looks) {
    const Range range = CellsOf(box);
    int level = lowest_;
    for (int row = range.bottom; row <= range.top; ++row) {
        for (int column = range.left; column <= range.right; ++column) {
            for (const Part& part : At(column, row)) {
                const Batch& batch = batches_[part.batch];
                const int above = batch.looks == looks ? batch.level : batch.level + 1;
                if (above > level && part.box.Touches(box)) level = above;
            }
        }
    }
    return level;
}

std::size_t WidgetBatches::Place(const Box& box, const Looks& looks) {
    if (batches_.size() == firstOpen_) {
        batches_.push_back({looks, lowest_});
        highest_ = lowest_;
    }
    if (batches_.size() == firstOpen_ + 1 && batches_.back().looks == looks) {
        uniform_.push_back(box);
        return firstOpen_;
    }
    for (const Box& earlier : uniform_) Cover(earlier, firstOpen_);
    uniform_.clear();

    const int level = LevelOf(box, looks);
    std::size_t number = batches_.size();
    while (number > 0 &&
           (batches_[number - 1].level != level || !(batches_[number - 1].looks == looks))) {
        --number;
    }
    if (number > 0) {
        --number;
    } else {
        number = batches_.size();
        batches_.push_back({looks, level});
        highest_ = std::max(highest_, level);
    }
    Cover(box, number);
    return number;
}

void WidgetBatches::Finish() {
    sorted_.clear();
    for (std::size_t i = 0; i < batches_.size(); ++i) sorted_.push_back(i);
    std::ranges::sort(sorted_, {}, [&](std::size_t i) { return std::pair(batches_[i].level, i); });
}

}  // namespace engine
