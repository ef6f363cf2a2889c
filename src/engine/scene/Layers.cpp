#include "engine/scene/Layers.h"

#include <algorithm>
#include <array>

namespace engine {

namespace {

std::array<std::string, Layers::kCount>& Names() {
    static auto& names = *new std::array<std::string, Layers::kCount>{"Default"};
    return names;
}

}  // namespace

int Layers::Number(std::string_view name) {
    if (name.empty()) return -1;
    const auto& names = Names();
    const auto found = std::find(names.begin(), names.end(), name);
    return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

const std::string& Layers::Name(int layer) {
    static const std::string none;
    return layer >= 0 && layer < kCount ? Names()[static_cast<std::size_t>(layer)] : none;
}

void Layers::SetName(int layer, std::string name) {
    if (layer >= 0 && layer < kCount) Names()[static_cast<std::size_t>(layer)] = std::move(name);
}

}  // namespace engine
