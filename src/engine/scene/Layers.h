#pragma once

#include <string>
#include <string_view>

namespace engine {

/// The table of the 32 named layers. What is drawn or hit by a ray is chosen by layer.
class Layers {
public:
    static constexpr int kCount = 32;

    /// -1 for a name that the table lacks.
    static int Number(std::string_view name);
    /// Empty for a layer without a name.
    static const std::string& Name(int layer);
    static void SetName(int layer, std::string name);

    /// Any number: its lower five bits count, so -1 is bit 31.
    static unsigned Mask(int layer) { return 1u << (static_cast<unsigned>(layer) & 31u); }
};

}  // namespace engine
