#include "resource/bundles/ResStepLoadManager.h"

#include <limits>
#include <utility>

#include "core/frame/GameStateMgr.h"
#include "core/frame/Updater.h"
#include "core/util/Debuger.h"
#include "engine/base/Time.h"
#include "resource/bundles/RelyOrder.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/bundles/ResourceManager.h"
#include "resource/bundles/ThreadResStepLoadEvent.h"

namespace game {

namespace {

/// What one frame may do.
struct Limits {
    std::size_t requests;  // at the workers
    int passes;            // over all loads; each opens one bundle per load
    int bundles;
    float seconds;  // after so long no further bundle is opened
};
constexpr Limits kPlaying = {20, 1, 3, 0.001f};
constexpr Limits kLoading = {400, 10, 300, std::numeric_limits<float>::infinity()};

const Limits& LimitsNow() {
    return GameStateMgr::getState() == GameState::Loading ? kLoading : kPlaying;
}

}  // namespace

void ResStepLoadManager::Init() {
    if (std::exchange(isInit_, true)) return;
    ThreadResStepLoadEventHelper::Instance().SetCallBack(
        ThreadResStepLoadEventHelper::CallBack::To<&ResStepLoadManager::CompLoadFile>(this));
    Updater::Instance().AddLateUpdate("ResStepLoadManager1",
                                      engine::Action::To<&ResStepLoadManager::OnLateUpdate>(this));
}

void ResStepLoadManager::AddEvent(const std::string& bundlePath, bool isHotRes) {
    if (ResLoadDataManager::Instance().HasBundle(bundlePath)) {
        ResourceManager::Instance().StepLoadComp(bundlePath);
        return;
    }
    Init();
    listLoadingInfo_.push_back({bundlePath, isHotRes, TakeRelyOrder(bundlePath)});
}

std::optional<BundleFile::Content> ResStepLoadManager::Take(const std::string& bundlePath) {
    auto found = dicCompLoad_.extract(bundlePath);
    if (found.empty()) return std::nullopt;
    return std::move(found.mapped());
}

void ResStepLoadManager::CompLoadFile(const std::string& bundlePath, BundleFile::Content& content) {
    setLoading_.erase(bundlePath);
    if (!content.error.empty()) {
        Debuger::LogErrorFormat("异步加载出错：bundlePath:{0},error:{1}", bundlePath,
                                content.error);
        BundleFile::NoteUnreadable(bundlePath);
    } else if (!ResLoadDataManager::Instance().HasBundle(bundlePath)) {
        dicCompLoad_.try_emplace(bundlePath, std::move(content));
    }
}

void ResStepLoadManager::OnLateUpdate() {
    ContinueLoad();
    ParseBundle();
}

void ResStepLoadManager::ContinueLoad() {
    const auto& registry = ResLoadDataManager::Instance();
    for (ResStepLoadInfo& info : listLoadingInfo_) {
        while (info.asked < info.order.size()) {
            if (setLoading_.size() >= LimitsNow().requests) return;
            const std::string& path = info.order[info.asked++];
            if (registry.HasBundle(path) || dicCompLoad_.contains(path)) continue;
            if (!setLoading_.insert(path).second) continue;
            const bool isHot = info.isHotRes || path != info.bundlePath;
            ThreadResStepLoadEventHelper::Instance().AddData(isHot ? BundleFile::Hot(path)
                                                                   : BundleFile::Named(path));
        }
    }
}

void ResStepLoadManager::ParseBundle() {
    Limits left = LimitsNow();
    const float start = engine::Time::Real();
    const auto mayGoOn = [&] {
        return left.bundles > 0 && engine::Time::Real() - start < left.seconds;
    };
    for (; left.passes > 0 && mayGoOn(); --left.passes) {
        for (ResStepLoadInfo& info : listLoadingInfo_) {
            if (!mayGoOn()) break;
            if (OpenNext(info)) --left.bundles;
        }
    }
    while (!listLoadingInfo_.empty() && listLoadingInfo_.front().IsOver()) {
        const std::string bundlePath = std::move(listLoadingInfo_.front().bundlePath);
        listLoadingInfo_.pop_front();
        ResourceManager::Instance().StepLoadComp(bundlePath);
    }
}

bool ResStepLoadManager::OpenNext(ResStepLoadInfo& info) {
    auto& registry = ResLoadDataManager::Instance();
    for (; info.opened < info.asked; ++info.opened) {
        const std::string& path = info.order[info.opened];
        if (registry.HasBundle(path)) {
            dicCompLoad_.erase(path);
            continue;
        }
        if (setLoading_.contains(path)) return false;
        if (auto content = Take(path)) {
            registry.AddBundle(path, BundleFile::Open(path, std::move(*content)));
        } else {
            Debuger::LogErrorFormat("没有加载且没有加载完成:{0}", path);
        }
        if (!registry.HasBundle(path)) {
            registry.UnloadAllRely(path);
            continue;
        }
        ++info.opened;
        return true;
    }
    return false;
}

}  // namespace game
