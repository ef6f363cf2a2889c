/*
 * Keeps pointers to search nodes in a binary heap whose front is the node to examine next. The
 * entry at pos has its parent at (pos - 1) / 2 and its children at 2 * pos + 1 and 2 * pos + 2.
 * Push appends and moves up, Pop puts the last entry in front and moves it down. Code that changes
 * the key of a waiting node must restore the order itself with Upper or Lower.
 */
#include "world/path/MapHeap.h"

#include <algorithm>
#include <utility>

namespace game {

void MapHeap::Reset() {
    nodes_.clear();
    PushCount = 0;
}

void MapHeap::Push(HValue& node) {
    nodes_.push_back(&node);
    Upper(Count() - 1);
    ++PushCount;
}

HValue* MapHeap::Pop() {
    if (nodes_.empty()) return nullptr;
    // A single entry replaces itself and is then removed; Lower finds no child in the empty heap
    // and returns.
    HValue* first = std::exchange(nodes_.front(), nodes_.back());
    nodes_.pop_back();
    Lower(0);
    return first;
}

void MapHeap::Upper(int pos) {
    while (pos > 0 && Precedes(pos, (pos - 1) / 2)) {
        std::swap(nodes_[pos], nodes_[(pos - 1) / 2]);
        pos = (pos - 1) / 2;
    }
}

void MapHeap::Lower(int pos) {
    while (true) {
        int best = pos;
        for (const int child : {2 * pos + 1, 2 * pos + 2}) {
            if (child < Count() && Precedes(child, best)) best = child;
        }
        if (best == pos) return;
        std::swap(nodes_[pos], nodes_[best]);
        pos = best;
    }
}

int MapHeap::Find(const HValue& node) const {
    const auto found = std::ranges::find_if(
        nodes_, [&](const HValue* each) { return each->X == node.X && each->Y == node.Y; });
    return found != nodes_.end() ? static_cast<int>(found - nodes_.begin()) : -1;
}

bool MapHeap::Validate() const {
    for (int pos = 1; pos < Count(); ++pos) {
        if (Precedes(pos, (pos - 1) / 2)) return false;
    }
    return true;
}

bool MapHeap::AllDiffer() const {
    for (int pos = 0; pos < Count(); ++pos) {
        // Find returns the first match, so a second entry with the same cell gets a smaller index
        // than its own.
        if (Find(*nodes_[pos]) != pos) return false;
    }
    return true;
}

}  // namespace game
