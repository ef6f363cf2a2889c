#include "update/extract/UnzipWWWManager.h"

#include "core/config/AppConst.h"
#include "core/util/Debuger.h"
#include "script/queries/LanguageMnager.h"
#include "update/extract/UnzipManager.h"

namespace game {

std::string UnzipWWW::Address(const DownloadInfo& info) const {
    return AppConst::GetWWWLoadPath(info.url, info.isStreamDir);
}

std::string UnzipWWW::TimeOutReason() const { return LanguageMnager::Get(89913); }

void UnzipWWW::Keep(DownloadInfo& info, const std::string& bytes) { info.bytes = bytes; }

void UnzipWWW::Report(const Info& info, bool isLoaded) {
    UnzipManager::Instance().CompWWWLoad(info, isLoaded);
}

void UnzipWWW::LogFailure(const std::string& url, int failures, const std::string& reason) {
    Debuger::LogErrorFormat("下载{0}失败,次数{1},失败原因:{2}", url, failures, reason);
}

}  // namespace game
