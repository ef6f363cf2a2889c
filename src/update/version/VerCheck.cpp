#include "update/version/VerCheck.h"

#include <algorithm>

#include "core/config/GameConfig.h"
#include "net/web/HttpMsgUtils.h"
#include "update/package/ApkVerCheck.h"
#include "update/version/AllVerCheck.h"
#include "update/version/HotFixVerCheck.h"

namespace game {

std::int32_t VerCheck::GetVersion(eAllVer type) const {
    const auto found = allVer_.find(type);
    return found != allVer_.end() ? found->second : -1;
}

std::int32_t VerCheck::PackageVersion() {
    const GameConfig& package = GameConfig::Instance();
    return package.PackageType() == ePackageType::small ? 0 : package.GetIntValue("data_ver");
}

std::int32_t VerCheck::InstalledVersion() const {
    return std::max(GetVersion(eAllVer::local), GetVersion(eAllVer::zip));
}

void VerCheck::InitVerCheck() {
    const GameConfig& package = GameConfig::Instance();
    const std::string log = package.GetStringValue("log_url");
    const std::string feedback = package.GetStringValue("sugestback_url");
    HttpMsgUtils::log_url = log.empty() ? GameConfig::default_log_url : log;
    HttpMsgUtils::sugestback_url = feedback.empty() ? GameConfig::default_sugestback_url : feedback;

    AllVerCheck::Instance().InitLocalVer();
    SetVersion(eAllVer::zip, PackageVersion());
    HotFixVerCheck::Instance().PreLoadZipData();
    AllVerCheck::Instance().InitSvrVer();
    ApkVerCheck::Instance().InitAkpVer();
}

}  // namespace game
