/*
 * Loads and runs the script modules bit by bit, driven by whoever reads the progress: without
 * calls of `CurStep` nothing moves. The first call only boots. Each later one takes the paths that
 * the boot module wants, starts their loads, and then runs what has arrived from the front of the
 * queue. `allLuaInfo_` joins the two halves: `OnArrived` puts the texts there, `RunReady` waits
 * for them and `GetContent` serves them. Once the queue is empty, `Finish` drops texts and
 * bundles.
 */
#include "script/lua/LuaPreLoadStep.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "core/config/AppConst.h"
#include "core/events/DataPacketPool.h"
#include "core/util/Debuger.h"
#include "engine/lua/LuaStack.h"
#include "resource/bundles/ResourceManager.h"
#include "script/lua/LuaComponent.h"
#include "script/lua/LuaRequireManager.h"
#include "script/lua/PackageText.h"

namespace game {

namespace {

// Counts the modules taken off the queue in one call, and is also how many of them make one step
// of progress.
constexpr int kModulesPerFrame = 10;
constexpr std::string_view kSharedFolder = "LuaLogic";

/// Takes a function that the boot module has to define.
template <class T>
void Bind(T& function, const char* name) {
    function = engine::Bind<T>::From(LuaComponent::GetLuaVariables(name));
    if (!function) {
        throw engine::LuaError(std::string("the boot module does not define ") + name);
    }
}

/// The modules of a shared folder lie in one bundle; every other one has its own.
std::string BundleOf(const std::string& file) {
    // With the folder as bundle, "LuaLogic/EngineMain/RequireFile.lua" gives `LuaDir` +
    // "LuaLogic/EngineMain", while "UI/Bag.lua" keeps its whole path.
    const std::string folder = file.substr(0, file.rfind('/'));
    const bool isShared = folder.find(kSharedFolder) != std::string::npos;
    return AppConst::LuaDir + (isShared ? folder : file);
}

}  // namespace

std::int32_t LuaPreLoadStep::TotalStep() {
    if (maxStep_ < 0) maxStep_ = WeightOf(eEnvironmentConfigStep::LuaPreLoadStep);
    return maxStep_;
}

std::int32_t LuaPreLoadStep::CurStep() {
    UpdateProgress();
    return curStep_;
}

const std::string* LuaPreLoadStep::GetContent(const std::string& path) const {
    // The key is the path exactly as the scripts gave it, so "a/b" does not find an entry made for
    // "a/b.lua".
    const auto found = allLuaInfo_.find(path);
    return found != allLuaInfo_.end() && found->second.text ? &*found->second.text : nullptr;
}

bool LuaPreLoadStep::Init() {
    try {
        // The boot module has to run before the three lookups, since it defines the functions that
        // they fetch.
        LuaRequireManager::Instance().Init();
        Bind(execute_, "execute_require");
        Bind(requireAll_, "require_all");
        Bind(nextPath_, "get_num_wait_require");
        return true;
    } catch (const std::exception& e) {
        Debuger::LogErrorFormat("the game has no scripts, its boot module failed: {0}", e.what());
        return false;
    }
}

void LuaPreLoadStep::UpdateProgress() {
    if (isCompAll_ || hasFailed_) return;
    if (!std::exchange(isInit_, true)) {
        hasFailed_ = !Init();
        return;
    }
    // Asked again in every call, so that modules named by those that ran meanwhile are still
    // picked up. A path given twice is loaded once but queued twice.
    for (auto path = nextPath_(); path && !path->empty(); path = nextPath_()) {
        waitRequire_.push_back(*path);
        ExecutePreLoad(*path);
    }
    if (waitRequire_.empty()) {
        // Set before `Finish`, so that an exception from there does not lead to a second run of
        // it.
        isCompAll_ = true;
        curStep_ = TotalStep();
        Finish();
        return;
    }
    RunReady();
}

void LuaPreLoadStep::RunReady() {
    for (int i = 0; i < kModulesPerFrame && !waitRequire_.empty(); ++i) {
        const PerLuaInfo& info = allLuaInfo_[waitRequire_.front()];
        // A text still on its way stops the queue, even if later ones have arrived; otherwise a
        // module could run before one that was asked for earlier.
        if (!info.text && !info.isMissing) break;
        // Off the queue first: one that throws is not run again.
        const std::string path = std::move(waitRequire_.front());
        waitRequire_.pop_front();
        // The last step is kept for `Finish`. With a total of 5, the 25th module gives 2, and the
        // 60th gives 4 instead of 6.
        curStep_ = std::clamp(++loadNum_ / kModulesPerFrame, 0, TotalStep() - 1);
        if (info.text) execute_(path);
    }
}

void LuaPreLoadStep::ExecutePreLoad(const std::string& path) {
    const auto [entry, isNew] = allLuaInfo_.try_emplace(path);
    if (!isNew) return;
    PerLuaInfo& info = entry->second;
    // Also covers the early returns and an exception below: `RunReady` then passes over the module
    // instead of waiting forever.
    info.isMissing = true;  // until something says that it comes

    const std::string file = LuaRequireManager::WithEnding(path);
    if (LuaRequireManager::IsActivityScript(file)) {
        info.text = LuaRequireManager::GetFileTextStr(file);
        return;
    }
    const std::size_t slash = file.rfind('/');
    if (slash == std::string::npos || slash == 0 || slash + 1 == file.size()) {
        Debuger::LogErrorFormat("{0}路径解析有误!", path);
        return;
    }
    // Carries the path to `OnArrived`, which gives the packet back; when the load does not start,
    // that is done below.
    const int packet = DataPacketPool::newDataPacket();
    DataPacketPool::SetString(packet, path);
    const std::string resource = AppConst::LuaDir + file;
    const bool isSingleFile = BundleOf(file) == resource;
    info.isMissing = !ResourceManager::Instance().StepLoadBundle(
        resource, ResourceManager::LoadComp::To<&LuaPreLoadStep::OnArrived>(this), packet, true,
        isSingleFile);
    if (!info.isMissing) return;
    DataPacketPool::destroyDataPacket(packet);
    Debuger::LogErrorFormat("the script {0} is not in the package", path);
}

void LuaPreLoadStep::OnArrived(engine::Object* asset, int dataPacketIdx) {
    const std::string path = DataPacketPool::GetString(dataPacketIdx, 0).value_or("");
    DataPacketPool::destroyDataPacket(dataPacketIdx);
    const auto found = allLuaInfo_.find(path);
    if (found == allLuaInfo_.end()) return;
    found->second.text = PackageText::Read(asset);
    found->second.isMissing = !found->second.text;
    if (found->second.isMissing) {
        Debuger::LogErrorFormat("the script {0} has no text in its bundle", path);
    }
    if (asset != nullptr) engine::DestroyNow(asset);
}

void LuaPreLoadStep::Finish() {
    // The map is emptied before `requireAll_`, so a module that is first required there is read by
    // `LuaRequireManager` from its bundle or the disk.
    for (const auto& [path, info] : std::exchange(allLuaInfo_, {})) {
        const std::string file = LuaRequireManager::WithEnding(path);
        PackageText::Unload(AppConst::LuaDir + file);
        PackageText::Unload(BundleOf(file));
    }
    requireAll_();
    LuaComponent::LuaGC();
}

}  // namespace game
