#include "ui/screens/frames/Bindings.h"

#include "engine/lua/Describe.h"
#include "ui/screens/frames/BaseUI_MapFrame.h"
#include "ui/screens/frames/BaseUI_WindowFrame.h"

namespace game {

void DescribeFrames() {
    using engine::Describe;
    using Frame = BaseUI_WindowFrame;
    Describe<PanelFrame>("PanelFrame")
        .Extends<BaseUI>()
        .Field<&PanelFrame::PanelParent>("PanelParent")
        .Property<&PanelFrame::CurPressBtn>("CurPressBtn")
        .Method<&PanelFrame::pressCloseMenu>("pressCloseMenu");
    Describe<Frame>("BaseUI_WindowFrame")
        .Extends<PanelFrame>()
        .Field<&Frame::SideBtnList>("SideBtnList")
        .Field<&Frame::SideBtnNameTextList>("SideBtnNameTextList")
        .Field<&Frame::SideBtnSpriteList>("SideBtnSpriteList")
        .Field<&Frame::SideBtnSelSpriteList>("SideBtnSelSpriteList")
        .Field<&Frame::BlackBg>("BlackBg")
        .Field<&Frame::WindowNameText>("WindowNameText")
        .Field<&Frame::mGoldText>("mGoldText")
        .Field<&Frame::mLockVcoinText>("mLockVcoinText")
        .Field<&Frame::mVcoinText>("mVcoinText")
        .Field<&Frame::tranGold>("tranGold")
        .Field<&Frame::tranLockVcoin>("tranLockVcoin")
        .Field<&Frame::tranVcoin>("tranVcoin")
        .Field<&Frame::doInterval>("doInterval")
        .Property<&Frame::preOpenIdx>("preOpenIdx")
        .Method<&Frame::pressBtn>("pressBtn")
        .Method<&Frame::ResetBtnIndex>("ResetBtnIndex")
        .Method<&Frame::GetChildPanel>("GetChildPanel")
        .Method<&Frame::clear>("clear")
        .Method<&Frame::initPanel>("initPanel")
        .Method<&Frame::SetSideBtnState>("SetSideBtnState")
        .Method<&Frame::SetSideBtnName>("SetSideBtnName")
        .Method<&Frame::SetSideBtnImage>("SetSideBtnImage")
        .Method<&Frame::ShowBtnList>("ShowBtnList")
        .Method<&Frame::GetSideBtnByIdx>("GetSideBtnByIdx")
        .Method<&Frame::GetGoldNumText>("GetGoldNumText");
    Describe<BaseUI_MapFrame>("BaseUI_MapFrame")
        .Extends<PanelFrame>()
        .Field<&BaseUI_MapFrame::viewnameText>("viewnameText")
        .Field<&BaseUI_MapFrame::worldName>("worldName")
        .Field<&BaseUI_MapFrame::nowName>("nowName")
        .Method<&BaseUI_MapFrame::pressBtn>("pressBtn");
}

}  // namespace game
