#include "update/chain/EnvironmentConfigMgr.h"

#include "core/config/AppConst.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Updater.h"
#include "engine/system/Preferences.h"
#include "resource/bundles/BundleFile.h"
#include "resource/preload/AssetBundleRelyTableStep.h"
#include "resource/preload/TablePreLoadStep.h"
#include "script/hotfix/HotfixBase.h"
#include "script/lua/LuaPreLoadStep.h"
#include "update/chain/NetWorkInitStep.h"
#include "update/chain/ResDontUnloadStep.h"
#include "update/chain/ResPreLoadStep.h"
#include "update/chain/ScriptInitStep.h"
#include "update/chain/StartupMsgBox.h"
#include "update/chain/StartupProgressPanel.h"

namespace game {

void EnvironmentConfigMgr::Init() {
    StartupProgressPanel::ShowWnd(eStartupPanelType::EnvironmentConfig);
    Updater::Instance().AddUpdate("EnvironmentConfigMgr",
                                  engine::Action::To<&EnvironmentConfigMgr::OnUpdate>(this));
    listAllStep_ = {&AssetBundleRelyTableStep::Instance(), &HotfixBase::Instance(),
                    &LuaPreLoadStep::Instance(),           &ScriptInitStep::Instance(),
                    &NetWorkInitStep::Instance(),          &TablePreLoadStep::Instance(),
                    &ResDontUnloadStep::Instance()};
    // A client under store review preloads nothing.
    if (!AppConst::IS_SH) listAllStep_.push_back(&ResPreLoadStep::Instance());
    for (IProgressStep* step : listAllStep_) totalSteps_ += step->TotalStep();
}

void EnvironmentConfigMgr::OnUpdate() {
    if (listAllStep_.empty()) {
        CompConfig();
        return;
    }
    IProgressStep& step = *listAllStep_.front();
    std::int32_t units = step.CurStep();
    if (!CanRun()) return;
    if (units >= step.TotalStep()) {
        listAllStep_.pop_front();
        doneSteps_ += step.TotalStep();
        units = 0;
    }
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_STARTUP_PROGRESS_CHANGE,
                                       doneSteps_ + units, totalSteps_);
}

bool EnvironmentConfigMgr::CanRun() {
    const IProgressStep* step = listAllStep_.front();
    const bool isDamaged = engine::Preferences::Has(BundleFile::kRepairKey);
    if (step == &AssetBundleRelyTableStep::Instance()) areTablesDamaged_ = isDamaged;
    const bool isScript = step == &HotfixBase::Instance() || step == &LuaPreLoadStep::Instance();
    const bool lacksScripts = isScript && isDamaged && !areTablesDamaged_;
    if (!lacksScripts && !LuaPreLoadStep::Instance().HasFailed()) return true;
    Updater::Instance().RemoveUpdate("EnvironmentConfigMgr",
                                     engine::Action::To<&EnvironmentConfigMgr::OnUpdate>(this));
    StartupMsgBox::ShowLast(isDamaged ? StartupMsgBox::kDamagedFiles
                                      : StartupMsgBox::kDamagedPackage);
    return false;
}

void EnvironmentConfigMgr::CompConfig() {
    Updater::Instance().RemoveUpdate("EnvironmentConfigMgr",
                                     engine::Action::To<&EnvironmentConfigMgr::OnUpdate>(this));
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_CONFIG_ENVIRON_COMP);
    StartupProgressPanel::DestroyWnd();
}

}  // namespace game
