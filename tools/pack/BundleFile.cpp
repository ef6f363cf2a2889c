#include "pack/BundleFile.h"

#include <cstddef>
#include <stdexcept>

namespace game::pack {

namespace {

void AddNumber(std::string& bytes, std::size_t number, int width) {
    if (number >> (8 * width) != 0) throw std::length_error("it is too large for a bundle");
    for (int i = 0; i < width; ++i) bytes += static_cast<char>(number >> (8 * i));
}

void AddText(std::string& bytes, std::string_view text) {
    AddNumber(bytes, text.size(), 2);
    bytes += text;
}

}  // namespace

std::string BundleBytes(std::string_view resourcePath, const Entries& entries) {
    std::string bytes = "VELT";
    AddNumber(bytes, 1, 4);
    AddText(bytes, resourcePath);
    AddNumber(bytes, entries.size(), 4);
    for (const auto& [name, entry] : entries) {
        AddText(bytes, name);
        AddText(bytes, entry.kind);
        AddNumber(bytes, entry.bytes.size(), 4);
    }
    for (const auto& [name, entry] : entries) bytes += entry.bytes;
    return bytes;
}

}  // namespace game::pack
