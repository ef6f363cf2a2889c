#include "resource/bundles/SandBoxResManager.h"

#include <system_error>
#include <utility>

#include "core/config/AppConst.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "core/util/QFileUtils.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "resource/bundles/ThreadParseSandBoxFileEvent.h"

namespace game {

namespace {

std::string LinesOf(const auto& paths) {
    std::string text;
    for (const std::string& path : paths) text += path + "\n";
    return text;
}

}  // namespace

std::string SandBoxResManager::FILE_PATH() { return AppConst::LoaclDataPath() + "res_list.txt"; }

void SandBoxResManager::Init() {
    isParsing_ = true;
    auto& helper = ThreadParseSandBoxFileEventHelper::Instance();
    helper.SetCallBack(
        ThreadParseSandBoxFileEventHelper::CallBack::To<&SandBoxResManager::CompParse>(this));
    helper.Register();
}

void SandBoxResManager::CompParse(const Paths& paths) {
    setAllSandBoxRes_.insert(paths.begin(), paths.end());
    isCompParse_ = true;
    isParsing_ = false;
    if (bWaitClear_) ClearAllData();
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_PARSE_SAND_BOX_FILE);
}

bool SandBoxResManager::IsContains(std::string_view bundlePath) const {
    return setAllSandBoxRes_.contains(bundlePath);
}

bool SandBoxResManager::Add(const std::vector<std::string>& list) {
    if (list.empty()) return true;
    try {
        QFileUtils::CreateDir(AppConst::LoaclDataPath());
        engine::AppendLines(FILE_PATH(), LinesOf(list));
    } catch (const std::system_error& e) {
        Debuger::LogError(e);
        return false;
    }
    setAllSandBoxRes_.insert(list.begin(), list.end());
    actionCompFile_(list);
    return true;
}

void SandBoxResManager::ResetData(Paths paths) {
    isReset_ |= paths != setAllSandBoxRes_;
    setAllSandBoxRes_ = std::move(paths);
}

bool SandBoxResManager::ResetFile() { return !isReset_ || Flush(); }

bool SandBoxResManager::Flush() {
    try {
        QFileUtils::CreateDir(AppConst::LoaclDataPath());
        if (isReset_) {
            engine::WriteFile(FILE_PATH(), LinesOf(setAllSandBoxRes_));
        } else if (!setAllSandBoxRes_.empty()) {
            engine::SyncFile(FILE_PATH());
        }
    } catch (const std::system_error& e) {
        Debuger::LogError(e);
        return false;
    }
    isReset_ = false;
    return true;
}

void SandBoxResManager::ClearAllData() {
    bWaitClear_ = isParsing_;
    if (isParsing_) return;
    QFileUtils::DeleteFile(FILE_PATH());
    setAllSandBoxRes_.clear();
}

std::string SandBoxResManager::GetFileLoadResPath(const std::string& bundlePath) const {
    return (IsContains(bundlePath) ? AppConst::hotFixBundlePath()
                                   : engine::Device::DataPath() + "/" + AppConst::HotFixDir) +
           bundlePath;
}

std::string SandBoxResManager::GetWWWLoadResPath(const std::string& bundlePath) const {
    return IsContains(bundlePath) ? AppConst::LoadPreWWW + AppConst::hotFixBundlePath() + bundlePath
                                  : AppConst::LoadPreWWWAndroidStream + AppConst::streamingPath() +
                                        AppConst::HotFixDir + bundlePath;
}

}  // namespace game
