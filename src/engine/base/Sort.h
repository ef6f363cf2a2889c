#pragma once

#include <algorithm>
#include <cstddef>
#include <span>
#include <vector>

namespace engine {

/// A stable sort for comparisons that come from scripts: one that contradicts itself gives some
/// order and harms nothing, and when one throws the items stay as they were.
template <class T, class Less>
void MergeSort(std::span<T> items, const Less& less) {
    std::vector<T> from(items.begin(), items.end());
    std::vector<T> to = from;
    const auto at = [&](std::size_t index) {
        return from.begin() + static_cast<std::ptrdiff_t>(std::min(index, from.size()));
    };
    for (std::size_t width = 1; width < from.size(); width *= 2) {
        auto out = to.begin();
        for (std::size_t left = 0; left < from.size(); left += 2 * width) {
            const auto middle = at(left + width);
            out = std::merge(at(left), middle, middle, at(left + 2 * width), out, less);
        }
        from.swap(to);
    }
    std::ranges::copy(from, items.begin());
}

}  // namespace engine
