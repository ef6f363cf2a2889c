#include "update/download/RequestSlot.h"

#include <algorithm>
#include <exception>
#include <stdexcept>
#include <utility>

#include "core/config/AppConst.h"
#include "core/util/QFileUtils.h"
#include "engine/base/Time.h"
#include "engine/system/Address.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"

namespace game {

bool RequestSlot::Begin(Info info) {
    if (!CheckCanDown()) return false;
    info_ = std::move(info);
    failures_ = 0;
    Request();
    return true;
}

void RequestSlot::Request() {
    // The time that the client runs: a phone may stop it for longer in the background.
    beginSeconds_ = engine::Time::UnscaledGame();
    www_ = engine::WebRequest::Start(engine::WebCall::Get(Address(*info_)));
}

void RequestSlot::CheckState() {
    if (!www_) return;
    if (!IsDone()) {
        if (engine::Time::UnscaledGame() - beginSeconds_ > AppConst::CONST_TIME_DOWN) {
            ResumeBegin(TimeOutReason());
        }
        return;
    }
    const engine::WebAnswer& answer = www_->Answer();
    if (!answer.error.empty()) return ResumeBegin(answer.error);
    try {
        Keep(*info_, answer.bytes);
    } catch (const std::exception& e) {
        return ResumeBegin(e.what());
    }
    End(true);
}

void RequestSlot::ResumeBegin(const std::string& strError) {
    LogFailure(info_->url, ++failures_, strError);
    www_->Cancel();
    failures_ > AppConst::CONST_FAIL_NUM ? End(false) : Request();
}

void RequestSlot::End(bool isLoaded) {
    www_.reset();
    Report(std::exchange(info_, nullptr), isLoaded);
}

void RequestSlot::Write(const DownloadInfo& info, const std::string& bytes) {
    std::string file = info.file;
    std::ranges::replace(file, '\\', '/');
    if (!engine::IsPathBelow(engine::Device::PersistentPath(), file)) {
        throw std::invalid_argument(file + " is outside the data folder");
    }
    QFileUtils::CreateDir(file.substr(0, file.rfind('/')));
    engine::WriteFile(file, bytes);
}

}  // namespace game
