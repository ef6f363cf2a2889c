#pragma once

#include <cstdint>
#include <memory>

#include "core/Upcall.h"
#include "core/events/EventContainerOld.h"
#include "core/frame/Manager.h"
#include "engine/lua/Lua.h"

namespace game {

/// Lets the scripts attach an extension to every scene that the player enters. When a scene has
/// loaded, their function "DoInstanceExt" is asked for a table; its "OnFunc" starts the extension,
/// and its "Dispose" ends it when the next change of scenes begins.
class GlobalManager : public Manager<GlobalManager> {
public:
    static inline Upcall<int()> sceneId{"GlobalManager::sceneId"};

    void Init(GameManager& manager) override;
    void Dispose() override;

    void OnSceneChangeCompleted(const DataPacket::Pointer& param);
    void OnSceneStartChange(const DataPacket::Pointer& param);
    void OnSecenTypeChanged(const DataPacket::Pointer&) {}

    /// Takes a value and does nothing with it.
    void SetOpenStateFacade(std::int32_t) {}

    /// Only used by scripts.
    bool curSceneShowDupSide = false;

private:
    friend class Singleton<GlobalManager>;
    GlobalManager() = default;

    EventContainerOld events_{"GlobalManager"};
    std::shared_ptr<engine::LuaTable> onExtension_;
};

}  // namespace game
