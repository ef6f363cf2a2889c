#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"
#include "engine/base/Value.h"

namespace game {

/// The base of hot-update classes that put objects in order.
class IComparer : public engine::Object {
public:
    /// From now on hot-update classes may derive from "IComparer".
    static void RegisterAdaptor();
    /// Returns the items in the order of a new comparer of that class. Equal ones keep their order.
    static std::vector<engine::Value> Sorted(std::vector<engine::Value> items,
                                             const std::string& className);

    /// Below 0 when `x` comes first. For a class without "Compare" all are equal.
    virtual int Compare(const engine::Value& x, const engine::Value& y) = 0;
};

}  // namespace game
