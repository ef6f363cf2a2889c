#pragma once

#include <map>
#include <string>
#include <string_view>

namespace game::pack {

struct BundleEntry {
    std::string kind;
    std::string bytes;
};
using Entries = std::map<std::string, BundleEntry>;  // by name

/// The bytes of a bundle file. `resourcePath` is what templates call it by; docs/formats.md
/// describes the container.
std::string BundleBytes(std::string_view resourcePath, const Entries& entries);

}  // namespace game::pack
