#include "update/extract/WWWManager.h"

#include <stdexcept>

#include "core/config/AppConst.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"

namespace game {

std::string CreateWWW::Address(const DownloadInfo& info) const {
    return AppConst::GetWWWLoadPath(info.url, /*isStreaming=*/true);
}

std::string CreateWWW::TimeOutReason() const { return "超时"; }

void CreateWWW::Keep(DownloadInfo& info, const std::string& bytes) {
    if (bytes.empty()) throw std::runtime_error("WWW.bytes=null");
    Write(info, bytes);
}

void CreateWWW::Report(const Info& info, bool isLoaded) {
    EventManager::Instance().SendEvent(isLoaded ? EventNameDefine::EVENT_HOT_FIX_DOWNLOAD_COMP
                                                : EventNameDefine::EVENT_HOT_FIX_DOWNLOAD_FAIL,
                                       info->file);
}

void CreateWWW::LogFailure(const std::string& url, int failures, const std::string& reason) {
    Debuger::LogErrorFormat("解压{0}失败,次数{1},失败原因:{2}", url, failures, reason);
}

}  // namespace game
