#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

namespace game {

struct PathHash : std::hash<std::string_view> {
    using is_transparent = void;
};

// By paths, which have long beginnings in common, so that sorting them would be slow. They are
// asked with texts of any kind.
template <class T>
using PathMap = std::unordered_map<std::string, T, PathHash, std::equal_to<>>;
using PathSet = std::unordered_set<std::string, PathHash, std::equal_to<>>;

}  // namespace game
