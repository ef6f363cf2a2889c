#pragma once

#include <vector>

#include "world/path/HValue.h"

namespace game {

/// The open nodes of one side of a search, as a binary heap. The standard one does not serve:
/// `HValue::Compare` is no strict order, and a node's key may change while it waits.
class MapHeap {
public:
    int Count() const { return static_cast<int>(nodes_.size()); }
    bool IsEmpty() const { return nodes_.empty(); }
    void Reset();
    void Clear() { Reset(); }

    /// The node must outlive its time in the heap.
    void Push(HValue& node);
    // Null when the heap is empty.
    HValue* Pop();
    HValue* Peek() const { return nodes_.empty() ? nullptr : nodes_.front(); }

    // Move the entry at that index to its place.
    void Upper(int pos);
    void Lower(int pos);
    /// The index of the entry with the node's cell, or -1.
    int Find(const HValue& node) const;

    /// Whether no entry comes before its parent.
    bool Validate() const;
    /// Whether no two entries have the same cell.
    bool AllDiffer() const;

    int PushCount = 0;  // since `Reset`

private:
    bool Precedes(int a, int b) const { return HValue::Compare(*nodes_[a], *nodes_[b]); }

    std::vector<HValue*> nodes_;
};

}  // namespace game
