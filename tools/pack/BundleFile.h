#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace game::pack {

struct BundleEntry {
    std::string kind;
    std::string bytes;
    std::set<std::string> references = {};  // resource paths that have to be loaded before it
    std::set<std::string> requests = {};    // those that the client loads when it gets to them
    std::vector<std::string> sprites = {};  // names, if it is a list of sprites
};
using Entries = std::map<std::string, BundleEntry>;  // by name

/// The versions of the container. Clients from before the second one cannot read it.
enum class BundleForm { Plain = 1, Compressed = 2 };

/// The bytes of a bundle file. `resourcePath` is what templates call it by; docs/formats.md
/// describes the container.
std::string BundleBytes(std::string_view resourcePath, const Entries& entries, BundleForm form);
/// Whether these are the bytes of a bundle in the first form.
bool IsPlain(std::string_view bundleBytes);

}  // namespace game::pack
