#include "app/ScriptWiring.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "core/Doors.h"
#include "resource/AssetBundleRelyTableStep.h"
#include "resource/EnvironmentConfigMgr.h"
#include "resource/HotFixFileTableManager.h"
#include "resource/NetWorkInitStep.h"
#include "resource/ResDontUnloadStep.h"
#include "resource/ResPreLoadStep.h"
#include "resource/ResourceDoors.h"
#include "resource/ScriptInitStep.h"
#include "resource/TablePreLoadStep.h"
#include "script/GameDataLoad.h"
#include "script/HotfixBase.h"
#include "script/LanguageMnager.h"
#include "script/LuaColorManager.h"
#include "script/LuaComponent.h"
#include "script/LuaPreLoadStep.h"

namespace game {

namespace {

class ScriptTexts : public Texts {
public:
    std::string Get(int id) const override { return LanguageMnager::Get(id); }
    std::string AddColor(std::string text, int color) const override {
        return LuaColorManager::StringAddColor(text, color);
    }
};

DataPacket::Pointer AskForData(const std::string& query) {
    return GameDataLoad::Instance().GetDataForLua(query);
}

void TellTheTime(std::uint32_t serverSeconds) {
    GameDataLoad::Data()->SetUInt(serverSeconds);
    AskForData("LuaTimerCallback");
}

std::vector<IProgressStep*> StartSteps() {
    return {&AssetBundleRelyTableStep::Instance(), &HotfixBase::Instance(),
            &LuaPreLoadStep::Instance(),           &ScriptInitStep::Instance(),
            &NetWorkInitStep::Instance(),          &TablePreLoadStep::Instance(),
            &ResDontUnloadStep::Instance(),        &ResPreLoadStep::Instance()};
}

void Start() {
    HotFixFileTableManager::Instance().Init(false, {});
    EnvironmentConfigMgr::Instance().Init();
}

/// A door that leads to a plain function.
template <auto Function, class Door>
void Open(Door& door) {
    door = Door::template To<Function>();
}

}  // namespace

void OpenScriptDoors() {
    Doors::texts = std::make_unique<const ScriptTexts>();
    Open<&LuaComponent::GetLuaVariables>(Doors::scriptGlobal);
    Open<&TellTheTime>(Doors::luaTimerCallback);

    Open<&AskForData>(ResourceDoors::scriptData);
    HotfixBase& hotfix = HotfixBase::Instance();
    using InitDone = decltype(ResourceDoors::scriptInitDone);
    ResourceDoors::scriptInitDone = InitDone::To<&HotfixBase::ApplicationInitialize>(&hotfix);
    ResourceDoors::startSteps = &StartSteps;
    Open<&Start>(Doors::startUp);
}

}  // namespace game
