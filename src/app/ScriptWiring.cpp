#include "app/ScriptWiring.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "app/OpenDoor.h"
#include "core/Doors.h"
#include "core/config/AppConst.h"
#include "core/frame/Updater.h"
#include "net/NetDoors.h"
#include "resource/ResourceDoors.h"
#include "resource/preload/AssetBundleRelyTableStep.h"
#include "resource/preload/NetWorkInitStep.h"
#include "resource/preload/ResDontUnloadStep.h"
#include "resource/preload/ResPreLoadStep.h"
#include "resource/preload/ScriptInitStep.h"
#include "resource/preload/TablePreLoadStep.h"
#include "script/ScriptDoors.h"
#include "script/hotfix/HotfixBase.h"
#include "script/lua/LuaComponent.h"
#include "script/lua/LuaPreLoadStep.h"
#include "script/queries/GameDataLoad.h"
#include "script/queries/LanguageMnager.h"
#include "script/queries/LuaColorManager.h"
#include "session/GameMain.h"
#include "session/Global.h"
#include "session/SessionDoors.h"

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

/// For the network's keys: how many there are, or the text of one.
engine::Value AskForKeys(const std::string& query, std::int32_t index) {
    GameDataLoad::Data()->SetInt(index);
    const DataPacket::Pointer answer = AskForData(query);
    if (!answer) return {};
    const DataPacket::Text text = answer->GetString(0);
    return text ? engine::Value(*text) : engine::Value(answer->GetInt(0));
}

void HandMessageToScripts(std::int32_t key) {
    LuaComponent::luaEnv();  // looks for the function while it is not known
    LuaComponent::GetData(key);
}

engine::Value ScriptGlobal(const std::string& name) { return LuaComponent::GetLuaVariables(name); }

int SceneId() { return SessionDoors::surroundings->SceneId(); }

engine::Camera* MainCamera() { return Global::Instance().MainCamera(); }
float UiScale() { return GameMain::fUIScale; }

std::vector<IProgressStep*> StartSteps() {
    std::vector<IProgressStep*> steps = {
        &AssetBundleRelyTableStep::Instance(), &HotfixBase::Instance(),
        &LuaPreLoadStep::Instance(),           &ScriptInitStep::Instance(),
        &NetWorkInitStep::Instance(),          &TablePreLoadStep::Instance(),
        &ResDontUnloadStep::Instance()};
    // A client that a store is looking at loads nothing ahead.
    if (!AppConst::IS_SH) steps.push_back(&ResPreLoadStep::Instance());
    return steps;
}

}  // namespace

void OpenScriptDoors() {
    Doors::texts = std::make_unique<const ScriptTexts>();
    OpenDoor<&ScriptGlobal>(Doors::scriptGlobal);
    OpenDoor<&TellTheTime>(Doors::luaTimerCallback);

    OpenDoor<&AskForKeys>(NetDoors::getDataForLua);
    OpenDoor<&LanguageMnager::Get>(NetDoors::text);
    OpenDoor<&HandMessageToScripts>(NetDoors::getData);

    OpenDoor<&AskForData>(ResourceDoors::scriptData);
    HotfixBase& hotfix = HotfixBase::Instance();
    using InitDone = decltype(ResourceDoors::scriptInitDone);
    ResourceDoors::scriptInitDone = InitDone::To<&HotfixBase::ApplicationInitialize>(&hotfix);
    ResourceDoors::startSteps = &StartSteps;

    OpenDoor<&SceneId>(ScriptDoors::sceneId);
    OpenDoor<&MainCamera>(ScriptDoors::mainCamera);
    OpenDoor<&UiScale>(ScriptDoors::uiScale);
    OpenDoor<&AskForData>(SessionDoors::scriptData);
    SessionDoors::quit = engine::Action::To<&HotfixBase::OnApplicationQuit>(&hotfix);
    // For developers: F4 loads the hot-update module anew. Scripts ask for F5 themselves.
    Updater::Instance().AddUpdate("HotfixBase.UpdateScr",
                                  engine::Action::To<&HotfixBase::UpdateScr>(&hotfix));
}

}  // namespace game
