#pragma once

#include <cstdint>
#include <map>

#include "core/frame/Singleton.h"
#include "net/messages/Records.h"

namespace game {

class MsgPacket;

/// The numbered values that the server keeps for all its players; only the scripts know what they
/// mean. It also shows the server's announcements, which come in the same category.
class WorldDataMgr : public Singleton<WorldDataMgr> {
public:
    void Init();
    void OnDestroy();
    void HandleMessage_MC_World(MsgPacket& netParam);

    /// Replaces the entry of that id and sends `EVENT_WORLD_DATA_UPDATE_NOTIFY`.
    void SetWorldData(const WorldDataInfo& data);
    void clear() { mWorldDataDic.clear(); }

    std::map<std::int32_t, WorldDataInfo> mWorldDataDic;
    std::int32_t mChartVersion = 0;

private:
    friend class Singleton<WorldDataMgr>;
    WorldDataMgr() = default;
};

}  // namespace game
