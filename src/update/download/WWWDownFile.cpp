#include "update/download/WWWDownFile.h"

#include <stdexcept>

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "engine/base/Log.h"

namespace game {

std::string DownFileWWW::Address(const DownloadInfo& info) const { return info.url; }
std::string DownFileWWW::TimeOutReason() const { return "tolmarHalvex==超时"; }

void DownFileWWW::Keep(DownloadInfo& info, const std::string& bytes) {
    if (bytes.empty()) throw std::runtime_error("tolmarHalvex===WWW.bytes=null");
    Write(info, bytes);
    engine::Log::Info("tolmarHalvex===EVENT_DOWNLOAD_ONE_COMP======" + info.file);
}

void DownFileWWW::Report(const Info& info, bool isLoaded) {
    EventConnLua& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetInt(isLoaded ? 0 : 1).SetString(info->file);
    bus.SendEvent(EventNameDefine::EVENT_DOWNLOAD_ONE_COMP);
}

void DownFileWWW::LogFailure(const std::string& url, int failures, const std::string& reason) {
    Debuger::LogErrorFormat("tolmarHalvex===下载{0}失败,次数{1},失败原因:{2}", url, failures,
                            reason);
}

}  // namespace game
