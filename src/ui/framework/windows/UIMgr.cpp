#include "ui/framework/windows/UIMgr.h"

#include <algorithm>
#include <stdexcept>

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/GameStateMgr.h"
#include "core/frame/Updater.h"
#include "core/util/Debuger.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"
#include "resource/bundles/ResourceManager.h"
#include "script/queries/GameDataLoad.h"
#include "script/queries/LanguageMnager.h"
#include "ui/framework/notice/NotifyMgr.h"
#include "ui/framework/windows/EmptyMaskAutoSet.h"
#include "ui/framework/windows/GetUIWinwods.h"
#include "ui/framework/windows/UIAsyncManager.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

namespace {

constexpr int kOpenFailed = 87042;
constexpr int kCloseFailed = 87043;
constexpr int kNoWindow = -1;

DataPacket::Pointer Ask(const char* query, int index) {
    GameDataLoad::Data()->SetInt(index);
    return GameDataLoad::Instance().GetDataForLua(query);
}

}  // namespace

UIMgr::UIMgr() {
    UIRootManager& root = UIRootManager::Instance();
    mLvlPanel = {&root.FirstUI(),     &root.NotifyLv1(), &root.SecondUI(), &root.NotifyLv2(),
                 &root.PopWindowUI(), &root.NotifyLv3(), &root.LoadUI()};
    mCoverPanel = root.CoverPanel().Get<engine::Image>();
    root.CoverPanel().SetActive(false);
    m_DarkFrame = root.DarkFrame().Get<engine::Image>();
    EventConnLua::Instance().RegistEvent(EventNameDefine::EVENT_HANDLE_UI_WINDOW_MESSAGE, "UIMgr",
                                         EventConnLuaHandler::To<&UIMgr::OnHandleWindow>(this));
    if (m_DarkFrame) m_DarkFrame->SetEnabled(false);
    Updater::Instance().onUpdate.Add(engine::Action::To<&UIMgr::OnUpdate>(this));
}

// ---- opening ----

void UIMgr::PushUIEx(int index, int showMode, engine::Args param) {
    ShowUIWindow(index, showMode, param);
}
void UIMgr::PushUIEx(const std::string& name, int showMode, engine::Args param) {
    ShowUIWindow(GetUIWindowIdx(name), showMode, param);
}

void UIMgr::ShowUIWindow(int index, int showMode, const engine::Args& param) {
    try {
        if (auto* mask = UIRootManager::Instance().EmptyMask().Get<EmptyMaskAutoSet>()) {
            mask->Begin();
        }
        if (GameStateMgr::getState() == GameState::Loading && index != UINameEnum::LoginUI &&
            index != UINameEnum::LoadWindowUI) {
            UIAsyncManager::Instance().AsyncPushUI(UIAsyncManager::AsyncType::WaitInGameUI, index,
                                                   showMode, nullptr, param);
            return;
        }
        LoadUIEx(index, showMode, param);
        if (GetUIStateEx(index)) SetUIBundleExpired(index, kNever);  // it may have closed itself
    } catch (const std::exception& e) {
        OnPanelOperFaild(e, index, kOpenFailed);
    }
}

void UIMgr::LoadUIEx(int index, int mode, const engine::Args& param) {
    BaseUI* window = GetUI(index);
    CompCountData(window != nullptr ? *window : Make(index), mode, param);
}

BaseUI& UIMgr::Make(int index) {
    mAllDicUIEx_.Remove(index);  // its object may have gone without a word
    const DataPacket::Pointer data = Ask("getUIData", index);
    if (!data) throw std::runtime_error("界面数据加载失败");
    const int layer = data->GetInt(0);
    const std::string path = data->GetString(1).value_or("");
    engine::SceneObject& root = *mLvlPanel.at(static_cast<std::size_t>(layer) - 1);
    const auto* source =
        ResourceManager::Instance().LoadBundle<engine::SceneObject>("ResFile/" + path, true, true);
    AddUIBundleInfo(index, path);
    if (source == nullptr) throw std::runtime_error("prefab load 失败");

    engine::SceneObject& object = engine::Instantiate(*source);
    try {
        auto* window = object.Get<BaseUI>();
        if (window == nullptr) throw std::runtime_error("非法界面");
        GetUIWinwods::Instance().SetUIObj(index, &object, false);
        window->SetUIName(index);
        engine::Transform& place = object.GetTransform();
        place.SetParent(&root.GetTransform(), false);
        place.SetLocalScale(engine::Vector3(1));
        place.SetLocalPosition(engine::Vector3(0));
        auto& rect = object.GetOrAdd<engine::RectTransform>();
        rect.SetOffsetMin(engine::Vector2(0));
        rect.SetOffsetMax(engine::Vector2(0));
        object.SetActive(false);
        return *window;
    } catch (const std::exception&) {
        engine::DestroyNow(&object);  // the next try begins anew
        throw;
    }
}

void UIMgr::CompCountData(BaseUI& window, int mode, const engine::Args& param) {
    using Mode = UIWindowShowMode;
    const int index = window.uiNameIdx();
    const engine::Handle<BaseUI> kept(&window);
    window.mCurPanelShowMode = mode;
    const bool isOnWayBack =
        mode == Mode::DoNothing || mode == Mode::HideOther || mode == Mode::HideOther_DontRecParam;
    if (isOnWayBack) Remember(index);
    if (mode == Mode::HideOther || mode == Mode::NoNeedBack_HideOther ||
        mode == Mode::HideOther_DontRecParam) {
        HideOthers(index);
    }
    if (mode == Mode::Only_InGame) CloseOthers(index, param);
    mShownDicUIEx_.Set(index, kept);
    if (mode != Mode::HideOther_DontRecParam) mShownDataEx_[index] = param;
    const engine::Transform* layer = kept->GetTransform().Parent();
    if (layer != nullptr) kept->GetTransform().SetSiblingIndex(layer->ChildCount());
    kept->Show(param);
}

void UIMgr::Remember(int index) {
    const auto known = std::ranges::find(mUIStackEx_, index);
    mUIStackEx_.erase(known, mUIStackEx_.end());
    mUIStackEx_.push_back(index);
}

void UIMgr::HideOthers(int index) {
    std::vector<int> others;
    for (int i = 0; const int* each = mShownDicUIEx_.GetTryKey(i); ++i) {
        if (*each != index) others.push_back(*each);
    }
    for (const int each : others) {
        try {
            HideUIEx(each);
        } catch (const std::exception& e) {
            TellFailure(e, each, kCloseFailed);  // it is out of sight all the same
        }
    }
    mShownDicUIEx_.Clear();
}

void UIMgr::CloseOthers(int index, const engine::Args& param) {
    std::vector<int> others;
    for (int i = 0; const int* each = mShownDicUIEx_.GetTryKey(i); ++i) {
        if (*each != index && *each != UINameEnum::InGameUI) others.push_back(*each);
    }
    for (const int each : others) HideUIWindow(each);
    const auto* hud = mShownDicUIEx_.TryGetValue(UINameEnum::InGameUI);
    if ((hud == nullptr || !*hud) && index != UINameEnum::InGameUI) {
        ShowUIWindow(UINameEnum::InGameUI, UIWindowShowMode::NoNeedBack, param);
    }
}

// ---- closing ----

void UIMgr::PopUIEx(int index) { HideUIWindow(index); }
void UIMgr::PopUIEx(const std::string& name) { HideUIWindow(GetUIWindowIdx(name)); }

void UIMgr::HideUIWindow(int index) {
    try {
        ClosePanel(index);
    } catch (const std::exception& e) {
        KillWindow(index);
        OnPanelOperFaild(e, index, kCloseFailed);
    }
}

void UIMgr::ClosePanel(int index) {
    if (!mShownDicUIEx_.ContainsKey(index)) {
        // Closed while a scene loads, it must not open afterwards.
        UIAsyncManager::Instance().Forget(index);
        return;
    }
    HideUIEx(index);
    SetUIBundleExpired(index, 0);
    mShownDicUIEx_.Remove(index);
    ShowAgain(ReturnTarget(index));
    if (waitToKillWindow_.contains(index)) HandleKill(index);
}

void UIMgr::HideUIEx(int index) {
    const auto* window = mShownDicUIEx_.TryGetValue(index);
    if (window != nullptr && *window) (*window)->Hide();
}

int UIMgr::ReturnTarget(int closing) {
    for (std::size_t i = mUIStackEx_.size(); i-- > 0;) {
        const int index = mUIStackEx_[i];
        const BaseUI* window = index != closing ? GetUI(index) : nullptr;
        if (window != nullptr && window->mCurPanelShowMode != UIWindowShowMode::DoNothing) {
            return index;
        }
        // A small window that is still open stays for the back key, but nothing returns to it.
        const bool isOpen = window != nullptr && window->IsShow();
        if (!isOpen) mUIStackEx_.erase(mUIStackEx_.begin() + static_cast<std::ptrdiff_t>(i));
    }
    // There may still be one from an earlier session.
    return GameStateMgr::getState() == GameState::Login ? kNoWindow : UINameEnum::InGameUI;
}

void UIMgr::ShowAgain(int target) {
    const auto* known = mAllDicUIEx_.TryGetValue(target);
    if (known == nullptr || !CheckCanShowHideOtherPanel(target)) return;
    const engine::Handle<BaseUI> window = *known;
    if (!window) {
        mAllDicUIEx_.Remove(target);
        throw std::runtime_error("预开启界面为null");
    }
    if (window->IsShow()) return;
    SetUIBundleExpired(target, kNever);  // it may have been closed before
    mShownDicUIEx_.Set(target, window);
    window->Show(mShownDataEx_[target]);
}

bool UIMgr::CheckCanShowHideOtherPanel(int target) const {
    for (int i = 0; const auto* window = mShownDicUIEx_.GetTryValue(i); ++i) {
        if (mShownDicUIEx_.GetKey(i) == target) return false;
        if (*window && (*window)->mCurPanelShowMode == UIWindowShowMode::HideOther) return false;
    }
    return true;
}

bool UIMgr::ReturnLastPanel() {
    if (mUIStackEx_.empty()) return false;
    const int top = mUIStackEx_.back();
    if (GetUI(top) == nullptr) {  // destroyed while it was open, with the others hidden
        ShowAgain(ReturnTarget(top));
        return true;
    }
    const DataPacket::Pointer mayClose = Ask("CheckPanelInWhiteList", top);
    if (!mayClose || !mayClose->GetBool(0)) return false;
    HideUIWindow(top);
    return true;
}

void UIMgr::ClearStackUI(const std::optional<std::vector<int>>& keep) {
    while (!mUIStackEx_.empty()) {
        if (keep && std::ranges::find(*keep, mUIStackEx_.back()) != keep->end()) return;
        mUIStackEx_.pop_back();
    }
}

// ---- destroying ----

void UIMgr::KillWindow(const std::string& name) { KillWindow(GetUIWindowIdx(name)); }

void UIMgr::KillWindow(int index) {
    const bool isChild = JudgeWindowIsChild(index);
    if (!mAllDicUIEx_.ContainsKey(index)) return;
    if (!isChild) {
        HandleKill(index);
        return;
    }
    for (int i = 0; const auto* window = mAllDicUIEx_.GetTryValue(i); ++i) {
        if (!*window || (*window)->GetChildPanel(index) == nullptr) continue;
        HandleKill(mAllDicUIEx_.GetKey(i));
        return;
    }
}

void UIMgr::HandleKill(int index) {
    BaseUI* window = GetUI(index);
    if (window == nullptr) {
        waitToKillWindow_.insert(index);
        return;
    }
    mAllDicUIEx_.Remove(index);
    mShownDicUIEx_.Remove(index);
    engine::DestroyNow(&window->Owner());
    RmvUIBundleInfo(index);
    waitToKillWindow_.erase(index);
}

void UIMgr::OnHandleWindow(const DataPacket::Pointer& packet) {
    constexpr int kKill = 0;
    if (packet && packet->GetInt(0) == kKill) KillWindow(packet->GetInt(1));
}

bool UIMgr::JudgeWindowIsChild(int index) {
    const DataPacket::Pointer name = Ask("GetUIWindodName", index);
    const std::string text = name ? name->GetString(0).value_or("") : "";
    return !text.empty() && JudgeWindowIsChild(text);
}

bool UIMgr::JudgeWindowIsChild(const std::string& name) {
    GameDataLoad::Data()->SetString(name);
    const DataPacket::Pointer answer = GameDataLoad::Instance().GetDataForLua("JudgeUIWindowRes");
    if (!answer) throw std::runtime_error("the scripts do not say what the window " + name + " is");
    return answer->GetInt(0) == 1;
}

void UIMgr::TellFailure(const std::exception& e, int index, int langid) {
    const std::string text = LanguageMnager::Get(langid);
    Debuger::LogErrorFormat("[{0}]{1}\n{2}\n", index, text, e.what());
    NotifyMgr::Tell(fmt::format("{}:{}", text, index));
}

void UIMgr::OnPanelOperFaild(const std::exception& e, int index, int langid) {
    TellFailure(e, index, langid);
    if (index != UINameEnum::InGameUI && mShownDicUIEx_.Count() == 0) {
        ShowUIWindow(UINameEnum::InGameUI, UIWindowShowMode::HideOther,
                     std::make_shared<engine::ValueList>());
    }
}

// ---- what is there ----

int UIMgr::GetUIWindowIdx(const std::string& name) {
    try {
        const bool isChild = JudgeWindowIsChild(name);
        GameDataLoad::Data()->SetString(name).SetBool(isChild);
        const DataPacket::Pointer answer = GameDataLoad::Instance().GetDataForLua("GetUIWindodIdx");
        if (answer) return answer->GetInt(0);
        Debuger::LogError("没有这个面板:" + name);
    } catch (const std::exception& e) {
        Debuger::LogError(e);
    }
    return -1;
}

BaseUI* UIMgr::GetUI(int index) const {
    const auto* window = mAllDicUIEx_.TryGetValue(index);
    return window != nullptr ? window->get() : nullptr;
}

std::vector<BaseUI*> UIMgr::GetAllUIs() const {
    std::vector<BaseUI*> all;
    for (int i = 0; const auto* window = mAllDicUIEx_.GetTryValue(i); ++i) {
        if (*window) all.push_back(window->get());
    }
    return all;
}

std::map<int, BaseUI*> UIMgr::GetAllShow() const {
    std::map<int, BaseUI*> shown;
    for (int i = 0; const auto* window = mShownDicUIEx_.GetTryValue(i); ++i) {
        if (*window) shown[mShownDicUIEx_.GetKey(i)] = window->get();
    }
    return shown;
}

bool UIMgr::GetUIStateEx(int index) const {
    const BaseUI* window = GetUI(index);
    return window != nullptr && window->IsShow();
}

bool UIMgr::IsShowing(int index, const engine::Args& param) const {
    const auto known = mShownDataEx_.find(index);
    return GetUIStateEx(index) && known != mShownDataEx_.end() && known->second == param;
}

bool UIMgr::CheckPanelInit(int index) const {
    const BaseUI* window = GetUI(index);
    return window != nullptr && window->PanelState == UIState::Init;
}

bool UIMgr::GetUIStateEX_Active(int index) const {
    return std::ranges::any_of(
        GetAllUIs(), [&](const BaseUI* window) { return window->GetChildPanel(index) != nullptr; });
}

bool UIMgr::HasShowBaseUI(const std::vector<int>& indexes) const {
    return std::ranges::any_of(indexes, [this](int index) { return GetUIStateEx(index); });
}

bool UIMgr::GetHasShowBol() const {
    return GetUIStateEx(UINameEnum::InGameUI) && GameStateMgr::getState() == GameState::InGame;
}

bool UIMgr::GetHasNpcShowBol() const {
    return GetHasShowBol() &&
           !HasShowBaseUI({UINameEnum::OpenFuncPopPanel, UINameEnum::ChatWindowUI}) &&
           !isAnnouncementOpen();
}

void UIMgr::AddNewPanel(BaseUI& window) { mAllDicUIEx_.Set(window.uiNameIdx(), &window); }

bool UIMgr::RemovePanel(int index) {
    if (!mAllDicUIEx_.Remove(index)) return false;
    RmvUIBundleInfo(index);
    return true;
}

void UIMgr::RemovePanel(const BaseUI& window) {
    if (GetUI(window.uiNameIdx()) == &window) RemovePanel(window.uiNameIdx());
}

void UIMgr::AddHideChildPanel(const std::string& name) {
    const int index = GetUIWindowIdx(name);
    if (index != -1) AddHideChildPanel(index);
}

}  // namespace game
