#pragma once

#include <cstdint>
#include <string>

#include "core/frame/Singleton.h"
#include "script/hotfix/HotfixImpl.h"

namespace game {

/// Tells both script layers of game events: first the function of the scripts' table "ExtFacade",
/// then the listener of the hot-update module. Their errors reach the caller.
class ExtFacade : public Singleton<ExtFacade> {
public:
    void onScenePropChanged(std::int32_t prop, std::int64_t data);
    void OnScenePropStrCHanged(std::int32_t prop, const std::string& data);

    HotfixImpl::FuncWithIntLong onScenePropChangedFunc;
    HotfixImpl::FuncWithIntString OnScenePropStrCHangedFunc;

    // TODO(actors): the events of actors and maps, OnClientGmFunc, ExtTable and ClearDelegate

private:
    friend class Singleton<ExtFacade>;
    ExtFacade() = default;

    static constexpr const char* kTable = "ExtFacade";
    ScriptCall<callback::FuncWithIntLong> scenePropChange_{kTable, "onScenePropChange"};
    ScriptCall<callback::FuncWithIntString> scenePropStrChange_{kTable, "onScenePropStrChange"};
};

}  // namespace game
