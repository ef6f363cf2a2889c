#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"

namespace game {

/// How many resource packs this installation has applied. Only a small first package lacks any.
class ZipIDConfig : public Singleton<ZipIDConfig> {
public:
    static constexpr std::int32_t MAX_ZIP_ID = 1000;     // all packs
    static constexpr std::int32_t NECESSARY_ZIP_ID = 1;  // the pack that the login needs
    static constexpr const char* ZIP_ID_KEY = "ZipIDKey";

    /// The highest one.
    std::int32_t MaxZipID() const;
    void SaveMaxZipID(std::int32_t nZipID);

    struct DiffList {
        std::vector<std::string> bundles;
        std::int64_t bytes = 0;
    };
    /// What is still to be downloaded of a pack.
    DiffList GetDiffList(std::int32_t zipID) const;

private:
    friend class Singleton<ZipIDConfig>;
    ZipIDConfig() = default;
};

}  // namespace game
