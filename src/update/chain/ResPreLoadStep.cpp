#include "update/chain/ResPreLoadStep.h"

#include <utility>

#include "core/config/AppConst.h"
#include "core/events/DataPacketPool.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/bundles/ResourceManager.h"
#include "resource/pools/CacheObjects.h"
#include "resource/preload/AssetBundleRelyTableStep.h"
#include "script/queries/ScriptList.h"

namespace game {

namespace {

std::string PathOf(const std::string& name) { return "ResFile/" + name; }

}  // namespace

std::int32_t ResPreLoadStep::CurStep() {
    if (!AssetBundleRelyTableStep::Instance().isCompParse()) return 0;
    if (!std::exchange(isInit_, true)) {
        setConstRes_ = ScriptList("getPreConstResData");
        setLoginRes_ = ScriptList("getPreLoginData");
        Request(setConstRes_);
        Request(setLoginRes_);
        Request(ScriptList("getPreGameResData"));
    }
    return waiting_ > 0 ? 0 : TotalStep();
}

void ResPreLoadStep::Request(const std::set<std::string>& names) {
    for (const std::string& name : names) {
        const int packet = DataPacketPool::newDataPacket();
        DataPacketPool::SetString(packet, name);
        ++waiting_;
        const auto done = ResourceManager::LoadComp::To<&ResPreLoadStep::CompAction>(this);
        if (!ResourceManager::Instance().StepLoadBundle(PathOf(name), done, packet)) {
            CompAction(nullptr, packet);
        }
    }
}

void ResPreLoadStep::CompAction(engine::Object* asset, int dataPacketIdx) {
    const std::string name = DataPacketPool::GetString(dataPacketIdx, 0).value_or("");
    DataPacketPool::destroyDataPacket(dataPacketIdx);
    --waiting_;
    if (setConstRes_.contains(name)) {
        CacheObjects::PushForeverCache(name, asset);
    } else {
        CacheObjects::PushCache(name, asset);
    }
}

void ResPreLoadStep::UnloadLoginRes() {
    for (const std::string& name : setLoginRes_) {
        const std::string bundlePath =
            ResourceManager::Instance().GetBundlePath(PathOf(name) + AppConst::ExtName);
        ResLoadDataManager::Instance().Unload(BundlePath(bundlePath), true);
    }
}

}  // namespace game
