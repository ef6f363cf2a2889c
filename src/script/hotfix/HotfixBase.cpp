/*
 * Loads the hot-update module on the first progress poll and keeps one Entry: the domain and the
 * entry methods found in it. ReloadHotfix builds a new Entry, runs its start method and then
 * registers the frame callbacks. These and the other event methods read entry_ at the moment they
 * are called, so replacing that one member turns them all to the new load. If an exception comes
 * up while an earlier load is in place, entry_, the known methods and the listeners are put back.
 */
#include "script/hotfix/HotfixBase.h"

#include <optional>
#include <utility>

#include "core/config/SystemDefine.h"
#include "core/frame/Updater.h"
#include "core/util/Attempt.h"
#include "core/util/Debuger.h"
#include "engine/base/Log.h"
#include "engine/system/Input.h"
#include "resource/tables/HotFixFileTableManager.h"
#include "script/hotfix/ILDefine.h"
#include "script/hotfix/ILMethodHelper.h"
#include "script/lua/PackageText.h"

namespace game {

namespace {

constexpr const char* kUpdater = "HotfixUpdater";

/// An error in the module is logged. Each frame may bring one, and the game has to go on.
template <class... A>
void Run(const std::shared_ptr<IStaticMethod>& method, const A&... arguments) {
    if (method) Attempt([&] { method->Run(arguments...); });
}

}  // namespace

std::int32_t HotfixBase::TotalStep() {
    if (maxStep_ < 0) {
        maxStep_ = WeightOf(eEnvironmentConfigStep::HotfixLoadStep);
    }
    return maxStep_;
}

std::int32_t HotfixBase::CurStep() {
    // The flag is set before the load starts, so a load that throws is not tried again by the next
    // poll.
    if (!std::exchange(isInit_, true)) ReloadHotfix();
    return curStep_;
}

void HotfixBase::ReloadHotfix() {
    curStep_ = 0;
    // Saved before module code runs, since its files and "Entry" can already change the client's
    // listeners.
    const Entry previous = entry_;
    const ILMethodHelper::Methods methods = ILMethodHelper::Known();
    const engine::Value listeners = previous.domain ? HotfixDomain::Listeners() : engine::Value();
    try {
        // With no module in the package entry_ is left alone, and the step count below still
        // reaches the total.
        if (LoadHotfixAssembly()) GotoHotfix();
    } catch (const std::exception&) {
        if (previous.domain) {
            entry_ = previous;
            ILMethodHelper::SetKnown(methods);
            HotfixDomain::PutBack(listeners);
        }
        throw;
    }
    curStep_ = TotalStep();
}

bool HotfixBase::LoadHotfixAssembly() {
    const std::optional<std::string> module = PackageText::Load(DllPath);
    if (!module) {
        Debuger::LogError("热更 Hotfix project 加载失败");
        return false;
    }
    const auto domain = std::make_shared<HotfixDomain>();
    domain->Load(*module);

    const auto find = [&](const char* name, int paramCount) {
        auto method = domain->GetStaticMethod(ILDefine::ILClassName_HotfixEntry, name, paramCount);
        if (method->HasMethod()) return method;
        Debuger::LogErrorFormat("{0} has no method {1} with {2} parameters",
                                ILDefine::ILClassName_HotfixEntry, name, paramCount);
        // Null, not a method object without a function, is what Run and GotoHotfix test for.
        return std::shared_ptr<IStaticMethod>();
    };
    // Filled by position, so the order has to match the fields of Entry, with logout before login.
    // The methods share one type, and the compiler would accept a swap. The assignment comes last:
    // an exception from the module's files or a missing entry class leaves entry_ as it was.
    entry_ = {domain,
              find(ILDefine::ILFuncName_HotfixEntry_Entry, 0),
              find(ILDefine::ILFuncName_HotfixEntry_OnUpdate, 0),
              find(ILDefine::ILFuncName_HotfixEntry_OnLateUpdate, 0),
              find(ILDefine::ILFuncName_HotfixEntry_ApplicationInitialize, 1),
              find(ILDefine::ILFuncName_HotfixEntry_LogoutGame, 0),
              find(ILDefine::ILFuncName_HotfixEntry_LoginGame, 0),
              find(ILDefine::ILFuncName_HotfixEntry_OnApplicationQuit, 0)};
    return true;
}

void HotfixBase::GotoHotfix() {
    // Not wrapped in Attempt, unlike the events, so that an error gets to ReloadHotfix, which
    // restores the old load.
    if (entry_.start) entry_.start->Run();
    // The earlier registration is taken out first, so that a reload does not add a second one on
    // top of it.
    CallBackHandle(false);
    CallBackHandle(true);
}

void HotfixBase::CallBackHandle(bool state) {
    const auto update = engine::Action::To<&HotfixBase::OnUpdate>(this);
    const auto lateUpdate = engine::Action::To<&HotfixBase::LateUpdate>(this);
    Updater& updater = Updater::Instance();
    if (state) {
        updater.AddUpdate(kUpdater, update);
        updater.AddLateUpdate(kUpdater, lateUpdate);
    } else {
        updater.RemoveUpdate(kUpdater, update);
        updater.RemoveLateUpdate(kUpdater, lateUpdate);
    }
}

void HotfixBase::UpdateScr() {
    if (!SystemDefine::isDeveloper || !engine::Input::KeyDown("F4")) return;
    engine::Log::ForgetErrors();
    HotFixFileTableManager::Instance().Reload();
    ReloadHotfix();
}

void HotfixBase::OnUpdate() { Run(entry_.onUpdate); }
void HotfixBase::LateUpdate() { Run(entry_.lateUpdate); }
void HotfixBase::ApplicationInitialize(std::int32_t step) {
    Run(entry_.applicationInitialize, step);
}
void HotfixBase::LoginGame() { Run(entry_.loginGame); }
void HotfixBase::LogoutGame() { Run(entry_.logoutGame); }
void HotfixBase::OnApplicationQuit() { Run(entry_.onApplicationQuit); }

}  // namespace game
