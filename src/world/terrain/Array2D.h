#pragma once

#include <algorithm>
#include <cstddef>
#include <span>
#include <utility>
#include <vector>

namespace game {

/// A rectangular array, indexed (x, y). The second index runs fastest, as in the map files.
template <class T>
class Array2D {
public:
    Array2D() = default;
    /// A negative size counts as 0.
    Array2D(int width, int height, const T& value = T())
        : width_(width > 0 ? width : 0),
          height_(height > 0 ? height : 0),
          cells_(static_cast<std::size_t>(width_) * static_cast<std::size_t>(height_), value) {}
    /// `cells` must hold exactly so many.
    Array2D(int width, int height, std::vector<T> cells)
        : width_(width), height_(height), cells_(std::move(cells)) {}

    int Width() const { return width_; }
    int Height() const { return height_; }
    bool Contains(int x, int y) const { return x >= 0 && x < width_ && y >= 0 && y < height_; }

    /// The cell must be inside.
    T& operator()(int x, int y) { return cells_[Index(x, y)]; }
    const T& operator()(int x, int y) const { return cells_[Index(x, y)]; }
    /// Returns `outside` for a cell that is not inside.
    T ValueOr(int x, int y, const T& outside) const {
        return Contains(x, y) ? (*this)(x, y) : outside;
    }

    /// Returns a copy of a rectangle, in which cells beyond the edges are `outside`.
    Array2D Block(int x, int y, int width, int height, const T& outside) const {
        Array2D block(width, height, outside);
        block.Paste(-x, -y, *this);
        return block;
    }
    /// Copies `block` to (x, y), without what falls beyond the edges.
    void Paste(int x, int y, const Array2D& block) {
        for (int a = std::max(x, 0); a < std::min(x + block.width_, width_); ++a) {
            for (int b = std::max(y, 0); b < std::min(y + block.height_, height_); ++b) {
                (*this)(a, b) = block(a - x, b - y);
            }
        }
    }

    std::span<T> Cells() { return cells_; }
    std::span<const T> Cells() const { return cells_; }

    friend bool operator==(const Array2D&, const Array2D&) = default;

private:
    std::size_t Index(int x, int y) const {
        return static_cast<std::size_t>(x) * static_cast<std::size_t>(height_) +
               static_cast<std::size_t>(y);
    }

    int width_ = 0;
    int height_ = 0;
    std::vector<T> cells_;
};

}  // namespace game
