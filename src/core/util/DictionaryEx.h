#pragma once

#include <cstddef>
#include <functional>
#include <span>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Sort.h"

namespace game {

/// A map whose entries also have positions: in the order in which they were added, or of the last
/// sort. A walk from the last position down to 0 may remove entries as it goes. Pointers to values
/// hold until their entry is removed.
template <class K, class V, class Hash = std::hash<K>, class Equal = std::equal_to<K>>
class DictionaryEx {
public:
    std::size_t Count() const { return order_.size(); }
    bool ContainsKey(const K& key) const { return values_.contains(key); }

    /// Throws when the key exists already.
    void Add(K key, V value) {
        if (!values_.try_emplace(key, std::move(value)).second) {
            throw std::invalid_argument("the key exists already");
        }
        order_.push_back(std::move(key));
    }

    /// Replaces the value of a key that is there, which keeps its position.
    void Set(K key, V value) {
        if (V* present = TryGetValue(key)) {
            *present = std::move(value);
        } else {
            Add(std::move(key), std::move(value));
        }
    }

    /// Throws for a missing key.
    V& operator[](const K& key) { return values_.at(key); }
    const V& operator[](const K& key) const { return values_.at(key); }

    /// Null for a missing key.
    const V* TryGetValue(const K& key) const {
        const auto found = values_.find(key);
        return found == values_.end() ? nullptr : &found->second;
    }
    V* TryGetValue(const K& key) { return const_cast<V*>(std::as_const(*this).TryGetValue(key)); }

    bool Remove(const K& key) {
        const auto found = values_.find(key);
        if (found == values_.end()) return false;
        const Equal equal;
        std::erase_if(order_, [&](const K& each) { return equal(each, found->first); });
        values_.erase(found);
        return true;
    }

    /// False outside 0..Count()-1.
    bool RemoveAt(int index) {
        if (!IsInside(index)) return false;
        values_.erase(order_[static_cast<std::size_t>(index)]);
        order_.erase(order_.begin() + index);
        return true;
    }

    /// These two throw outside 0..Count()-1.
    const K& GetKey(int index) const { return order_.at(static_cast<std::size_t>(index)); }
    V& GetValue(int index) { return values_.at(GetKey(index)); }

    /// These two give null there.
    const K* GetTryKey(int index) const { return IsInside(index) ? &GetKey(index) : nullptr; }
    const V* GetTryValue(int index) const {
        return IsInside(index) ? &values_.at(GetKey(index)) : nullptr;
    }
    V* GetTryValue(int index) { return IsInside(index) ? &GetValue(index) : nullptr; }

    /// Changes the positions only. `less` may come from a script.
    template <class Less = std::less<K>>
    void Sort(const Less& less = Less()) {
        engine::MergeSort(std::span(order_), less);
    }
    /// The same for `count` positions from `index` on; throws when there are not so many.
    template <class Less>
    void Sort(int index, int count, const Less& less) {
        const auto from = static_cast<std::size_t>(index);
        if (index < 0 || count < 0 || from + static_cast<std::size_t>(count) > Count()) {
            throw std::out_of_range("no such positions");
        }
        engine::MergeSort(std::span(order_).subspan(from, static_cast<std::size_t>(count)), less);
    }

    void Clear() {
        order_.clear();
        values_.clear();
    }

private:
    bool IsInside(int index) const {
        return index >= 0 && static_cast<std::size_t>(index) < order_.size();
    }

    std::vector<K> order_;
    std::unordered_map<K, V, Hash, Equal> values_;
};

}  // namespace game
