#pragma once

#include <cstdint>
#include <map>

#include "core/frame/Singleton.h"

namespace game {

/// Who knows a version of the game's data: the last update that was finished, the account service,
/// the installed package.
enum class eAllVer { local = 0, server = 1, zip = 2 };

/// The data versions, and the start of the checks.
class VerCheck : public Singleton<VerCheck> {
public:
    /// -1 for one that is not known.
    std::int32_t GetVersion(eAllVer type) const;
    void SetVersion(eAllVer type, std::int32_t allver) { allVer_[type] = allver; }
    /// Of the installed package; 0 for one without content.
    static std::int32_t PackageVersion();
    /// Of what is on this device.
    std::int32_t InstalledVersion() const;

    /// Loads the table of the resources that are here, and asks the account service what is new.
    void InitVerCheck();

private:
    friend class Singleton<VerCheck>;
    VerCheck() = default;

    std::map<eAllVer, std::int32_t> allVer_;
};

}  // namespace game
