#include "ui/screens/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "ui/screens/character/Bindings.h"
#include "ui/screens/dungeon/Bindings.h"
#include "ui/screens/frames/Bindings.h"
#include "ui/screens/items/Bindings.h"
#include "ui/screens/login/AnnouncementScript.h"
#include "ui/screens/login/HistoryInfo.h"
#include "ui/screens/login/LoadUI.h"
#include "ui/screens/login/LoginUIMgr.h"
#include "ui/screens/login/LogoPanelUI.h"
#include "ui/screens/login/ProgressPanel.h"
#include "ui/screens/login/XieyiScript.h"
#include "ui/screens/map/Bindings.h"
#include "ui/screens/notice/Bindings.h"
#include "ui/screens/notice/FlyNumber.h"
#include "ui/screens/panels/KeyBoardPopPanel.h"
#include "ui/screens/panels/PopWindowUI.h"
#include "ui/screens/story/Bindings.h"

namespace game {

using engine::Describe;

namespace {

void DescribeLogin() {
    Describe<LoginShowStep>("LoginShowStep")
        .Open()
        .Enumerator("Null", LoginShowStep::Null)
        .Enumerator("LoginInterim", LoginShowStep::LoginInterim)
        .Enumerator("AnnouncementPanel", LoginShowStep::AnnouncementPanel)
        .Enumerator("Login", LoginShowStep::Login)
        .Enumerator("Prepare", LoginShowStep::Prepare)
        .Enumerator("ServerList", LoginShowStep::ServerList)
        .Enumerator("CharacterList", LoginShowStep::CharacterList)
        .Enumerator("CreateCharacter", LoginShowStep::CreateCharacter)
        .Enumerator("Xieyi", LoginShowStep::Xieyi);
    Describe<HistoryInfo>("HistoryInfo")
        .Field<&HistoryInfo::serverId>("serverId")
        .Field<&HistoryInfo::serverName>("serverName")
        .Field<&HistoryInfo::status>("status")
        .Field<&HistoryInfo::serverIp>("serverIp")
        .Field<&HistoryInfo::serverPort>("serverPort")
        .Field<&HistoryInfo::region>("region")
        .Field<&HistoryInfo::pid>("pid")
        .Field<&HistoryInfo::playerName>("playerName")
        .Field<&HistoryInfo::reborn>("reborn")
        .Field<&HistoryInfo::level>("level")
        .Field<&HistoryInfo::job>("job")
        .Field<&HistoryInfo::gender>("gender")
        .Field<&HistoryInfo::transfer>("transfer");
    Describe<LoginUIMgr>("LoginUIMgr")
        .Extends<BaseUI>()
        .StaticProperty<&LoginUIMgr::Instance>("Instance")
        .StaticProperty<&LoginUIMgr::mCurVersion>("mCurVersion")
        .Static<&LoginUIMgr::InitDLBJ>("InitDLBJ")
        .Static<&LoginUIMgr::DestroyDLBJ>("DestroyDLBJ")
        .Static<&LoginUIMgr::SetLogoActive>("SetLogoActive")
        .Field<&LoginUIMgr::txtlocalVer>("txtlocalVer")
        .Field<&LoginUIMgr::txtVer>("txtVer")
        .Field<&LoginUIMgr::goLocalVerBg>("goLocalVerBg")
        .Field<&LoginUIMgr::goVerBg>("goVerBg")
        .Field<&LoginUIMgr::goInfoTxt>("goInfoTxt")
        .Field<&LoginUIMgr::mPlayerPropPanel>("mPlayerPropPanel")
        .Field<&LoginUIMgr::mPlayerPropBar>("mPlayerPropBar")
        .Field<&LoginUIMgr::mLogPanel>("mLogPanel")
        .Method<&LoginUIMgr::runStep>("runStep")
        .Method<&LoginUIMgr::ExchangeStep>("ExchangeStep")
        .Method<&LoginUIMgr::pressDisConnect>("pressDisConnect")
        .Method<&LoginUIMgr::PressLogBtn>("PressLogBtn")
        .Method<&LoginUIMgr::RandName>("RandName")
        .Method<&LoginUIMgr::SetPlayerProp>("SetPlayerProp")
        .Method<&LoginUIMgr::SetVersion>("SetVersion")
        .Method<&LoginUIMgr::showVersion>("showVersion")
        .Method<&LoginUIMgr::getFcm>("getFcm")
        .Method<&LoginUIMgr::getSecondes>("getSecondes")
        .Method<&LoginUIMgr::HandleHttpMessage_Event>("HandleHttpMessage_Event")
        .Method<&LoginUIMgr::onEvent>("onEvent");
    Describe<LoadUI>("LoadUI")
        .Extends<BaseUI>()
        .StaticProperty<&LoadUI::Instance>("Instance")
        .Field<&LoadUI::ratetext>("ratetext")
        .Field<&LoadUI::descText>("descText")
        .Field<&LoadUI::loadBgImage>("loadBgImage")
        .Field<&LoadUI::verBg>("verBg")
        .Field<&LoadUI::imageBG>("imageBG")
        .Field<&LoadUI::mImageRectProgress>("mImageRectProgress");
}

void DescribePanels() {
    Describe<AnnouncementScript>("AnnouncementScript")
        .Static<&AnnouncementScript::IsAnnounceMentInit>("IsAnnounceMentInit")
        .Static<&AnnouncementScript::IsAnnounceMentOpen>("IsAnnounceMentOpen")
        .Static<&AnnouncementScript::ShowWnd>("ShowWnd", nullptr)
        .Field<&AnnouncementScript::tranAnnounceContent>("tranAnnounceContent")
        .Field<&AnnouncementScript::txtAnnounceText>("txtAnnounceText")
        .Field<&AnnouncementScript::txtSubTitle>("txtSubTitle")
        .Field<&AnnouncementScript::goItemPrf>("goItemPrf")
        .Method<&AnnouncementScript::HideWnd>("HideWnd")
        .Method<&AnnouncementScript::ClosePanel>("ClosePanel");
    Describe<XieyiScript>("XieyiScript")
        .Static<&XieyiScript::ShowWnd>("ShowWnd", nullptr)
        .Field<&XieyiScript::tranTxtContent>("tranTxtContent")
        .Field<&XieyiScript::txtTile>("txtTile")
        .Field<&XieyiScript::goTxtPref>("goTxtPref")
        .Field<&XieyiScript::nTxtInterval>("nTxtInterval")
        .Method<&XieyiScript::HideWnd>("HideWnd")
        .Method<&XieyiScript::ClosePanel>("ClosePanel");
    Describe<ProgressPanel>("ProgressPanel")
        .Field<&ProgressPanel::finaltime>("finaltime")
        .Field<&ProgressPanel::mImageRectProgress>("mImageRectProgress")
        .Field<&ProgressPanel::ratetext>("ratetext")
        .Field<&ProgressPanel::goTag>("goTag");
    Describe<LogoPanelUI>("LogoPanelUI")
        .Static<&LogoPanelUI::ShowLogoWnd>("ShowLogoWnd")
        .Field<&LogoPanelUI::tranBulletList>("tranBulletList")
        .Field<&LogoPanelUI::fGradShowTime>("fGradShowTime")
        .Field<&LogoPanelUI::fShowStayTime>("fShowStayTime")
        .Field<&LogoPanelUI::fGradHideTime>("fGradHideTime")
        .Field<&LogoPanelUI::fWaitShowTime>("fWaitShowTime");
    Describe<LogoUI>("LogoUI").Field<&LogoUI::listObj>("listObj");
}

void DescribePops() {
    Describe<PopWindowType>("PopWindowType")
        .Enumerator("OK", PopWindowType::OK)
        .Enumerator("Cancel", PopWindowType::Cancel)
        .Enumerator("Both", PopWindowType::Both)
        .Enumerator("None", PopWindowType::None)
        .Enumerator("Other", PopWindowType::Other)
        .Enumerator("OnlyOK", PopWindowType::OnlyOK)
        .Enumerator("WithCD", PopWindowType::WithCD);
    Describe<PopWindowUI>("PopWindowUI")
        .Extends<BaseUI>()
        .Field<&PopWindowUI::mText>("mText")
        .Field<&PopWindowUI::button_ok>("button_ok")
        .Field<&PopWindowUI::button_cancel>("button_cancel")
        .Field<&PopWindowUI::button_other>("button_other")
        .Field<&PopWindowUI::button_close>("button_close")
        .Field<&PopWindowUI::buttonhiedpanel>("buttonhiedpanel")
        .Method<&PopWindowUI::pressOKButton>("pressOKButton")
        .Method<&PopWindowUI::pressCancelButton>("pressCancelButton")
        .Method<&PopWindowUI::pressCheckOnceButton>("pressCheckOnceButton");
    Describe<KeyBoardPopPanel>("KeyBoardPopPanel")
        .Extends<BaseUI>()
        .Method<&KeyBoardPopPanel::PressNum>("PressNum")
        .Method<&KeyBoardPopPanel::ClosePanel>("ClosePanel");
}

}  // namespace

void DescribeScreens() {
    Describe<FlyNumber>("FlyNumber").Method<&FlyNumber::initFlyNumber>("initFlyNumber");
    DescribeFrames();
    DescribeCharacterPanels();
    DescribeDungeonPanels();
    DescribeItemPanels();
    DescribeGuide();
    DescribeWorldMap();
    DescribeLogin();
    DescribePanels();
    DescribePops();
    DescribeNoticeItems();
}

}  // namespace game
