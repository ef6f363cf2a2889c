#pragma once

#include <array>
#include <cstddef>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/Texture.h"

namespace engine {

/// Finds out which widgets can be drawn in one call: those with equal looks, as long as none of
/// them would change places with one of other looks that it touches.
class WidgetBatches {
public:
    struct Looks {
        Handle<Material> material;
        Handle<Texture> texture;

        bool operator==(const Looks& other) const {
            return material.id() == other.material.id() && texture.id() == other.texture.id();
        }
    };
    struct Batch {
        Looks looks;
        int level;  // lower ones are drawn first; equal ones do not touch
    };
    /// From the lower left to the upper right corner.
    struct Box {
        Vector2 min{0}, max{0};

        bool operator==(const Box&) const = default;
        bool Touches(const Box& other) const {
            return min.x < other.max.x && other.min.x < max.x && min.y < other.max.y &&
                   other.min.y < max.y;
        }
    };

    /// Widgets are looked for faster inside the area; they may lie outside.
    void Start(const Box& area);
    /// What comes from now on is drawn after all before it, in batches of its own.
    void Separate();
    /// The number of the batch for the next widget, from the back to the front.
    std::size_t Place(const Box& box, const Looks& looks);

    const std::vector<Batch>& All() const { return batches_; }
    /// Puts their numbers into the order of drawing.
    void Finish();
    const std::vector<std::size_t>& Sorted() const { return sorted_; }

private:
    static constexpr int kCells = 16;  // in each direction

    /// What widgets of one batch cover of a cell.
    struct Part {
        Box box;
        std::size_t batch;
    };
    struct Range {
        int left, bottom, right, top;
    };
    Range CellsOf(const Box& box) const;
    Box Within(const Box& box, int column, int row) const;
    static void Cover(std::vector<Part>& cell, const Part& added);
    void Cover(const Box& box, std::size_t batch);
    int LevelOf(const Box& box, const Looks& looks);
    std::vector<Part>& At(int column, int row) {
        return cells_[static_cast<std::size_t>(row * kCells + column)];
    }

    Box area_;
    Vector2 cellSize_{1};
    std::array<std::vector<Part>, kCells * kCells> cells_;
    /// While all widgets share one batch nobody asks what they cover, and the cells stay empty.
    std::vector<Box> uniform_;
    std::size_t firstOpen_ = 0;  // the first batch since `Separate`
    std::vector<Batch> batches_;
    std::vector<std::size_t> sorted_;
    int lowest_ = 0;  // level that is still free
    int highest_ = -1;
};

}  // namespace engine
