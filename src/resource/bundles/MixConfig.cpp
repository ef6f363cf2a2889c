#include "resource/bundles/MixConfig.h"

#include <iterator>

namespace game {

int MixConfig::CheckMatching(const std::string& path) {
    layerData.clear();
    for (std::size_t slash = path.find('/');
         slash != std::string::npos && std::ssize(layerData) < layer;
         slash = path.find('/', slash + 1)) {
        layerData.push_back(path.substr(0, slash));
    }
    return static_cast<int>(layerData.size()) - 1;
}

}  // namespace game
