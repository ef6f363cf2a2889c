#include "resource/bundles/ThreadParseSandBoxFileEvent.h"

#include <exception>
#include <utility>

#include "core/config/AppConst.h"
#include "core/jobs/ThreadEventHelperManager.h"
#include "core/util/QFileUtils.h"
#include "engine/base/Text.h"
#include "engine/system/Address.h"
#include "engine/system/Files.h"

namespace game {

bool ThreadParseSandBoxFileEvent::OnUpdate() {
    if (std::exchange(isCheck_, true)) return false;
    SandBoxResManager::Paths paths;
    if (const auto text = engine::ReadFile(SandBoxResManager::FILE_PATH())) {
        for (std::string_view line : engine::Split(engine::WithoutMark(text->View()), '\n')) {
            if (engine::IsPathInside(line)) paths.emplace(line);
        }
    } else {
        try {
            QFileUtils::CreateDir(AppConst::LoaclDataPath());
            QFileUtils::CreateFile(SandBoxResManager::FILE_PATH());
        } catch (const std::exception& e) {  // the start waits for the list all the same
            ThreadEventHelperManager::Instance().AddErrorLog(e.what());
        }
    }
    ThreadParseSandBoxFileEventHelper::Instance().SetData(std::move(paths));
    return true;
}

void ThreadParseSandBoxFileEventHelper::SetCallBack(CallBack callBack) {
    const std::lock_guard lock(lockObject);
    actionCallBack_ = std::move(callBack);
    setData_.reset();
}

void ThreadParseSandBoxFileEventHelper::SetData(SandBoxResManager::Paths data) {
    const std::lock_guard lock(lockObject);
    setData_ = std::move(data);
}

bool ThreadParseSandBoxFileEventHelper::OnUpdateCheck() {
    std::optional<SandBoxResManager::Paths> data;
    {
        const std::lock_guard lock(lockObject);
        data.swap(setData_);
    }
    if (!data) return true;
    actionCallBack_(*data);
    return false;
}

}  // namespace game
