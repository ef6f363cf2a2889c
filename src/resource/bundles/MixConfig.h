#pragma once

#include <string>
#include <vector>

#include "core/config/AppConst.h"
#include "core/frame/Singleton.h"

namespace game {

/// Settings for disguising bundle paths. No package disguises any, so paths stay as they are.
class MixConfig : public Singleton<MixConfig> {
public:
    void Init() { isInit = -1; }
    std::string MixPath(const std::string& path) const { return path; }
    /// Stores the first `layer` folders of the path in `layerData`, "a", "a/b" and so on. Returns
    /// the index of the last one, -1 for none.
    int CheckMatching(const std::string& path);

    int layer = 0;
    std::string suff = AppConst::ExtName;
    std::vector<std::string> layerData;
    int isInit = 0;

private:
    friend class Singleton<MixConfig>;
    MixConfig() = default;
};

}  // namespace game
