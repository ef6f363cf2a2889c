#include "ui/framework/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "ui/framework/WidgetExtensions.h"
#include "ui/framework/lists/Bindings.h"
#include "ui/framework/motion/Bindings.h"
#include "ui/framework/notice/NotifyMgr.h"
#include "ui/framework/pointer/Bindings.h"
#include "ui/framework/text/Bindings.h"
#include "ui/framework/windows/EmptyMaskAutoSet.h"
#include "ui/framework/windows/GetUIWinwods.h"
#include "ui/framework/windows/InGameUIAnimManager.h"
#include "ui/framework/windows/LuaUI.h"
#include "ui/framework/windows/OverloadedLua.h"
#include "ui/framework/windows/SpriteManager.h"
#include "ui/framework/windows/TKUIRenderQueue.h"
#include "ui/framework/windows/UIAsyncManager.h"
#include "ui/framework/windows/UIController.h"
#include "ui/framework/windows/UIDepth.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UIRootManager.h"
#include "ui/framework/windows/UIServer.h"
#include "ui/framework/windows/UIShowModel.h"
#include "ui/framework/windows/WindowIdBindings.h"

namespace game {

using engine::Describe;

namespace {

// The operations that take a window by its number or its name.
constexpr auto kPushByNumber =
    static_cast<void (UIMgr::*)(int, int, engine::Args)>(&UIMgr::PushUIEx);
constexpr auto kPushByName =
    static_cast<void (UIMgr::*)(const std::string&, int, engine::Args)>(&UIMgr::PushUIEx);
constexpr auto kPopByNumber = static_cast<void (UIMgr::*)(int)>(&UIMgr::PopUIEx);
constexpr auto kPopByName = static_cast<void (UIMgr::*)(const std::string&)>(&UIMgr::PopUIEx);
constexpr auto kKillByNumber = static_cast<void (UIMgr::*)(int)>(&UIMgr::KillWindow);
constexpr auto kKillByName = static_cast<void (UIMgr::*)(const std::string&)>(&UIMgr::KillWindow);
constexpr auto kStateByNumber = static_cast<bool (UIMgr::*)(int) const>(&UIMgr::GetUIStateEx);
constexpr auto kStateByName =
    static_cast<bool (UIMgr::*)(const std::string&) const>(&UIMgr::GetUIStateEx);
constexpr auto kHidePageByNumber = static_cast<void (UIMgr::*)(int)>(&UIMgr::AddHideChildPanel);
constexpr auto kHidePageByName =
    static_cast<void (UIMgr::*)(const std::string&)>(&UIMgr::AddHideChildPanel);
constexpr auto kRemoveByNumber = static_cast<bool (UIMgr::*)(int)>(&UIMgr::RemovePanel);

/// The shown windows by their numbers.
LuaTable ShownWindows(const UIMgr& windows) {
    LuaTable shown = LuaComponent::luaEnv().NewTable();
    for (const auto& [index, window] : windows.GetAllShow()) shown->Set(index, window);
    return shown;
}

std::vector<BaseUI*> AllWindows() { return UIMgr::Instance().GetAllUIs(); }

/// Access to the list of windows for code that knows no more of them.
struct UIManagerFacade {};

constexpr auto kKeepObject =
    static_cast<engine::SceneObject* (GetUIWinwods::*)(int, engine::SceneObject*, bool)>(
        &GetUIWinwods::SetUIObj);
constexpr auto kForgetObject =
    static_cast<engine::SceneObject* (GetUIWinwods::*)(int, bool)>(&GetUIWinwods::SetUIObj);

void DescribeManager() {
    Describe<UIWindowShowMode::Mode>("UIWindowShowMode")
        .Enumerator("DoNothing", UIWindowShowMode::DoNothing)
        .Enumerator("HideOther", UIWindowShowMode::HideOther)
        .Enumerator("NoNeedBack", UIWindowShowMode::NoNeedBack)
        .Enumerator("NoNeedBack_HideOther", UIWindowShowMode::NoNeedBack_HideOther)
        .Enumerator("Only_InGame", UIWindowShowMode::Only_InGame)
        .Enumerator("HideOther_DontRecParam", UIWindowShowMode::HideOther_DontRecParam);
    Describe<UIMgr>("UIMgr")
        .StaticProperty<&UIMgr::Instance>("Instance")
        .Method<kPushByNumber>("PushUIEx", nullptr)
        .Method<kPushByName>("PushUIEx", nullptr)
        .Method<kPopByNumber>("PopUIEx")
        .Method<kPopByName>("PopUIEx")
        .Method<kKillByNumber>("KillWindow")
        .Method<kKillByName>("KillWindow")
        .Method<&UIMgr::ReturnLastPanel>("ReturnLastPanel")
        .Method<&UIMgr::ClearStackUI>("ClearStackUI", nullptr)
        .Static<&UIMgr::GetUIWindowIdx>("GetUIWindowIdx")
        .Method<&UIMgr::GetUI>("GetUI")
        .Method<&UIMgr::GetUI>("GetBaseUI")
        .Method<&UIMgr::GetAllUIs>("GetAllUIs")
        .Method<&ShownWindows>("GetAllShow")
        .Method<kStateByNumber>("GetUIStateEx")
        .Method<kStateByName>("GetUIStateEx")
        .Method<&UIMgr::CheckPanelInit>("CheckPanelInit")
        .Method<&UIMgr::GetUIStateEX_Active>("GetUIStateEX_Active")
        .Method<&UIMgr::HasShowBaseUI>("HasShowBaseUI")
        .Method<&UIMgr::IsMessageOpen>("IsMessageOpen")
        .Method<&UIMgr::GetHasShowBol>("GetHasShowBol")
        .Method<&UIMgr::GetHasNpcShowBol>("GetHasNpcShowBol")
        .Method<&UIMgr::AddNewPanel>("AddNewPanel")
        .Method<kRemoveByNumber>("RemovePanel")
        .Method<kHidePageByNumber>("AddHideChildPanel")
        .Method<kHidePageByName>("AddHideChildPanel")
        .Method<&UIMgr::CheckChildPanelCanShow>("CheckChildPanelCanShow")
        .Method<&UIMgr::AddUIBundleInfo>("AddUIBundleInfo")
        .Method<&UIMgr::RmvUIBundleInfo>("RmvUIBundleInfo")
        .Method<&UIMgr::SetUIBundleExpired>("SetUIBundleExpired")
        .Method<&UIMgr::ShowFade>("ShowFade")
        .Method<&UIMgr::DoCoverFade>("DoCoverFade")
        .Method<&UIMgr::OnUpdate>("OnUpdate")
        .Property<&UIMgr::mLvlPanel>("mLvlPanel")
        .Property<&UIMgr::mCoverPanel>("mCoverPanel")
        .Property<&UIMgr::m_DarkFrame>("m_DarkFrame");
    Describe<UIManagerFacade>("UIManagerFacade").Static<&AllWindows>("GetAllUIs");
    Describe<GetUIWinwods>("GetUIWinwods")
        .StaticProperty<&GetUIWinwods::Instance>("Instance")
        .Method<kKeepObject>("SetUIObj")
        .Method<kForgetObject>("SetUIObj")
        .Method<&GetUIWinwods::GetObsj>("GetObsj");
    Describe<UIAsyncManager>("UIAsyncManager")
        .StaticProperty<&UIAsyncManager::Instance>("Instance")
        .Method<&UIAsyncManager::AsyncPushUI>("AsyncPushUI", nullptr, nullptr);
    Describe<UIPanelActiveType>("UIPanelActiveType")
        .Enumerator("WaitToEvent", UIPanelActiveType::WaitToEvent)
        .Enumerator("CountDown", UIPanelActiveType::CountDown);
    Describe<UIControllerData>("UIControllerData")
        .Constructor<>()
        .Field<&UIControllerData::BaseUI>("BaseUI")
        .Field<&UIControllerData::UIType>("UIType")
        .Field<&UIControllerData::UIData>("UIData");
    Describe<UIController>("UIController")
        .StaticProperty<&UIController::Instance>("Instance")
        .Method<&UIController::SetControllerData>("SetControllerData")
        .Method<&UIController::AddControllerData>("AddControllerData")
        .Method<&UIController::HandleUI>("HandleUI")
        .Method<&UIController::SendKillWindowEvent>("SendKillWindowEvent")
        .Static<&UIController::GetUIKillCountDownName>("GetUIKillCountDownName");
    Describe<OverloadedLua>("OverloadedLua")
        .StaticProperty<&OverloadedLua::Instance>("Instance")
        .Method<&OverloadedLua::AddParam>("AddParam")
        .Method<&OverloadedLua::RemoveParam>("RemoveParam")
        .Method<&OverloadedLua::GetParams>("GetParams")
        .Method<&OverloadedLua::OnUpdate>("OnUpdate")
        .Method<&OverloadedLua::Overloader>("Overloader")
        .Method<&OverloadedLua::OverloaderLogic>("OverloaderLogic")
        .Method<&OverloadedLua::OverloaderUI>("OverloaderUI")
        .Method<&OverloadedLua::ReloadTargetUI>("ReloadTargetUI");
}

void DescribeBases() {
    Describe<UIComponents>("UIComponents")
        .Constructor<>()
        .Field<&UIComponents::name>("name")
        .Field<&UIComponents::go>("go");
    Describe<UIComponentsList>("UIComponentsList")
        .Constructor<>()
        .Field<&UIComponentsList::name>("name")
        .Field<&UIComponentsList::list>("list");
    Describe<UITransformList>("UITransformList")
        .Constructor<>()
        .Field<&UITransformList::list>("list");
    Describe<PreSetField>("PreSetField")
        .Constructor<>()
        .Field<&PreSetField::name>("name")
        .Field<&PreSetField::value>("value");
    Describe<StaticTextComponents>("StaticTextComponents")
        .Constructor<>()
        .Field<&StaticTextComponents::text>("text")
        .Field<&StaticTextComponents::languageKey>("languageKey");
    Describe<BaseUI>("BaseUI")
        .Field<&BaseUI::LuaGetComp>("LuaGetComp")
        .Field<&BaseUI::LuaGetCompList>("LuaGetCompList")
        .Field<&BaseUI::LuaGetStaticTextList>("LuaGetStaticTextList")
        .Field<&BaseUI::LuaPreSetField>("LuaPreSetField")
        .Property<&BaseUI::IsShow>("IsShow")
        .Property<&BaseUI::CurPanelIdx, &BaseUI::SetCurPanelIdx>("CurPanelIdx")
        .Property<&BaseUI::uiNameIdx>("uiNameIdx")
        .Property<&BaseUI::isKeep>("isKeep")
        .Property<&BaseUI::initParam>("initParam")
        .Property<&BaseUI::mCurPanelShowMode>("mCurPanelShowMode")
        .Property<&BaseUI::PanelState>("PanelState")
        .Method<&BaseUI::Show>("Show", nullptr)
        .Method<&BaseUI::Hide>("Hide")
        .Method<&BaseUI::SetUIName>("SetUIName")
        .Method<&BaseUI::GetCurIdx>("GetCurIdx")
        .Method<&BaseUI::RefreshScripts>("RefreshScripts")
        .Method<&BaseUI::CheckToOpen>("CheckToOpen")
        .Method<&BaseUI::OnPressSecBtn>("OnPressSecBtn")
        .Method<&BaseUI::GetLvl>("GetLvl")
        .Method<&BaseUI::GetPanelItem>("GetPanelItem")
        .Method<&BaseUI::GetChildPanel>("GetChildPanel");
    Describe<LuaUI>("LuaUI")
        .Extends<BaseUI>()
        .Method<&LuaUI::OnClick>("OnClick")
        .Method<&LuaUI::OnValueChanged>("OnValueChanged")
        .Method<&LuaUI::ChangeToggleState>("ChangeToggleState");
}

void DescribeRoots() {
    Describe<UIRootManager>("UIRootManager")
        .StaticProperty<&UIRootManager::Instance>("Instance")
        .Property<&UIRootManager::mUIRoot>("mUIRoot")
        .Property<&UIRootManager::FirstUI>("FirstUI")
        .Property<&UIRootManager::NotifyLv1>("NotifyLv1")
        .Property<&UIRootManager::SecondUI>("SecondUI")
        .Property<&UIRootManager::NotifyLv2>("NotifyLv2")
        .Property<&UIRootManager::PopWindowUI>("PopWindowUI")
        .Property<&UIRootManager::NotifyLv3>("NotifyLv3")
        .Property<&UIRootManager::LoadUI>("LoadUI")
        .Property<&UIRootManager::CoverPanel>("CoverPanel")
        .Property<&UIRootManager::DarkFrame>("DarkFrame")
        .Property<&UIRootManager::EmptyMask>("EmptyMask")
        .Property<&UIRootManager::titleRoot>("titleRoot")
        .Property<&UIRootManager::UIEffectMgr>("UIEffectMgr")
        .Property<&UIRootManager::MapName>("MapName")
        .Property<&UIRootManager::ScreenCapture>("ScreenCapture")
        .Property<&UIRootManager::CaptureImage>("CaptureImage")
        .Property<&UIRootManager::fps>("fps")
        .Property<&UIRootManager::UIRootRect>("UIRootRect")
        .Method<&UIRootManager::SetTitleRootState>("SetTitleRootState");
    Describe<EmptyMaskAutoSet>("EmptyMaskAutoSet")
        .Field<&EmptyMaskAutoSet::autoDeactiveTime>("autoDeactiveTime");
    Describe<UIDepth>("UIDepth")
        .Field<&UIDepth::order>("order")
        .Field<&UIDepth::isUI>("isUI")
        .Static<&UIDepth::Get>("Get")
        .Method<static_cast<void (UIDepth::*)()>(&UIDepth::SetValue)>("SetValue")
        .Method<static_cast<void (UIDepth::*)(int, bool)>(&UIDepth::SetValue)>("SetValue")
        .Method<&UIDepth::RmvUIDepth>("RmvUIDepth");
    Describe<TKUIRenderQueue>("TKUIRenderQueue")
        .Field<&TKUIRenderQueue::renderQueue>("renderQueue")
        .Field<&TKUIRenderQueue::runOnlyOnce>("runOnlyOnce")
        .Method<&TKUIRenderQueue::SetRenderQueue>("SetRenderQueue");
}

void DescribeNotices() {
    Describe<NotifyType>("NotifyType")
        .Open()
        .Enumerator("RollNum", NotifyType::RollNum)
        .Enumerator("System", NotifyType::System)
        .Enumerator("MapName", NotifyType::MapName)
        .Enumerator("BossWarning", NotifyType::BossWarning)
        .Enumerator("Function", NotifyType::Function)
        .Enumerator("Exp", NotifyType::Exp)
        .Enumerator("SP", NotifyType::SP)
        .Enumerator("TempPropChanged", NotifyType::TempPropChanged)
        .Enumerator("ActivityTip", NotifyType::ActivityTip)
        .Enumerator("BUFF", NotifyType::BUFF)
        .Enumerator("System_Second", NotifyType::System_Second)
        .Enumerator("Barrage", NotifyType::Barrage)
        .Enumerator("NotifyType_End", NotifyType::NotifyType_End);
    Describe<ErrStruct>("ErrStruct").Field<&ErrStruct::type>("type").Field<&ErrStruct::msg>("msg");
    Describe<NotifyMgr>("NotifyMgr")
        .StaticProperty<&NotifyMgr::Instance>("Instance")
        .Field<&NotifyMgr::type>("type")
        .Field<&NotifyMgr::msgInfo>("msgInfo")
        .Method<&NotifyMgr::SetIgnoreType>("SetIgnoreType")
        .Method<&NotifyMgr::clear>("clear")
        .Method<&NotifyMgr::ShowWaitNotify>("ShowWaitNotify")
        .Method<&NotifyMgr::AddNotifyDelay>("AddNotifyDelay")
        .Method<&NotifyMgr::AddNotify>("AddNotify")
        .Method<&NotifyMgr::ShowWindowOrNotify>("ShowWindowOrNotify")
        .Method<&NotifyMgr::RmvNotify>("RmvNotify")
        .Method<&NotifyMgr::RmvNotifyByType>("RmvNotifyByType")
        .Method<&NotifyMgr::RmvAllNotify>("RmvAllNotify")
        .Method<&NotifyMgr::GetLanguageText>("GetLanguageText");
}

void DescribeServices() {
    Describe<SpriteManager_Node>("SpriteManager_Node")
        .Field<&SpriteManager_Node::SpriteList>("SpriteList");
    Describe<SpriteManager>("SpriteManager")
        .StaticProperty<&SpriteManager::Instance>("Instance")
        .Method<&SpriteManager::GetSprite>("GetSprite")
        .Method<&SpriteManager::GetTexture2D>("GetTexture2D")
        .Method<&SpriteManager::RmvTexture2D>("RmvTexture2D")
        .Static<&SpriteManager::GetTexture2DByPath>("GetTexture2DByPath");
    Describe<UIServer>("UIServer")
        .StaticProperty<&UIServer::Instance>("Instance")
        .Method<&UIServer::onEvent>("onEvent")
        .Method<&UIServer::PutUIData>("PutUIData")
        .Method<&UIServer::GetUIData>("GetUIData");
    Describe<InGameUIAnimManager>("InGameUIAnimManager")
        .Static<&InGameUIAnimManager::GetInGameUIPanel>("GetInGameUIPanel")
        .Static<&InGameUIAnimManager::GetInGameIsShow>("GetInGameIsShow");
    Describe<UIShowModel>("UIShowModel").Static<&UIShowModel::CreateModel>("CreateModel", nullptr);
}

}  // namespace

void DescribeWindows() {
    DescribeWindowIds();
    DescribeManager();
    DescribeBases();
    DescribeRoots();
    DescribeNotices();
    DescribeServices();
    DescribeMotion();
    DescribePointerWidgets();
    DescribeLists();
    DescribeTexts();
    DescribeWidgetExtensions();
}

}  // namespace game
