#pragma once

#include <array>
#include <map>
#include <string>

namespace game {

/// Effects that have a template of their own for each render quality; the scripts list them.
class EffectPathTable {
public:
    static constexpr int stride = 3;  // low, middle, high

    static void InitTable();
    /// "Effect/" and the path for that quality, or the name itself when the table lacks it.
    static std::string GetEffectPathFromNameIndex(const std::string& name, int lod);

private:
    static inline std::map<std::string, std::array<std::string, stride>> table_;
};

}  // namespace game
