/*
 * Asks the scripts for sets of resource names, loads each one as a bundle and puts the loaded
 * assets into the permanent cache. A data packet carries the name from the request to
 * `CompAction`.
 */
#include "combat/skills/SkillPreLoadStep.h"

#include "core/events/DataPacketPool.h"
#include "data/settings/SystemSetting.h"
#include "net/socket/Session.h"
#include "resource/bundles/ResourceManager.h"
#include "resource/pools/CacheObjects.h"
#include "resource/preload/AssetBundleRelyTableStep.h"
#include "script/queries/ScriptList.h"

namespace game {

void SkillPreLoadStep::AddPreSkill() {
    // The flag is set only after this test, so a call that comes too early can be repeated. For
    // class 2 the order is then class 2, 1, 3 and the common set; low quality leaves out 1 and 3.
    if (isAddPreQue_ || !AssetBundleRelyTableStep::Instance().isCompParse()) return;
    isAddPreQue_ = true;
    constexpr const char* kQueries[] = {"getPreSkillResZS", "getPreSkillResFS", "getPreSkillResDZ"};
    const int own = Session::mLoginCharInfo->mclass;
    const bool isLowQuality = SystemSetting::quality() == SystemSetting::QualitySetting::LOW;
    if (own >= 1 && own <= 3) {
        AddPreQue(ScriptList(kQueries[own - 1]));
        for (int other = 1; other <= 3 && !isLowQuality; ++other) {
            if (other != own) AddPreQue(ScriptList(kQueries[other - 1]));
        }
    }
    AddPreQue(ScriptList("getPreSkillResCommon"));
}

void SkillPreLoadStep::AddPreQue(const std::set<std::string>& names) {
    for (const std::string& name : names) {
        const int packet = DataPacketPool::newDataPacket();
        DataPacketPool::SetString(packet, name);
        const auto done = ResourceManager::LoadComp::To<&SkillPreLoadStep::CompAction>(this);
        // The packet must be given back once: here when the load is not taken on, otherwise in
        // `CompAction`.
        if (!ResourceManager::Instance().StepLoadBundle("ResFile/" + name, done, packet, true,
                                                        false)) {
            DataPacketPool::destroyDataPacket(packet);
        }
    }
}

void SkillPreLoadStep::CompAction(engine::Object* asset, int dataPacketIdx) {
    // The name is copied out before the packet that holds it is destroyed.
    const std::string name = DataPacketPool::GetString(dataPacketIdx, 0).value_or("");
    DataPacketPool::destroyDataPacket(dataPacketIdx);
    if (asset != nullptr) CacheObjects::PushForeverCache(name, asset);
}

}  // namespace game
