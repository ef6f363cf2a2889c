#include "actor/titles/Bindings.h"

#include "actor/Ghost.h"
#include "actor/titles/HeadTitleBase.h"
#include "actor/titles/HeadTitleFacade.h"
#include "actor/titles/HeadTitleUpdateFacade.h"
#include "actor/titles/TitleFreeArea.h"
#include "engine/lua/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "resource/pools/CacheObjects.h"

namespace game {

void DescribeHeadTitles() {
    engine::Describe<HeadTitleBase>("HeadTitleBase")
        .Extends<GhostComp>()
        .Property<&HeadTitleBase::NameText, &HeadTitleBase::SetNameText>("NameText")
        .Property<&HeadTitleBase::RectNameBG, &HeadTitleBase::SetRectNameBG>("RectNameBG")
        .Property<&HeadTitleBase::RandomMsgBg, &HeadTitleBase::SetRandomMsgBg>("RandomMsgBg")
        .Property<&HeadTitleBase::RandomMsgText, &HeadTitleBase::SetRandomMsgText>("RandomMsgText")
        .Property<&HeadTitleBase::NameTextRect>("NameTextRect")
        .Property<&HeadTitleBase::NameBgRect>("NameBgRect")
        .Property<&HeadTitleBase::RandomMsgBgRect>("RandomMsgBgRect")
        .Property<&HeadTitleBase::RandomMsgTextRect>("RandomMsgTextRect")
        .Method<&HeadTitleBase::ResetTextAndImagePos>("ResetTextAndImagePos")
        .Method<&HeadTitleBase::SyncSingleItemPos>("SyncSingleItemPos");
    engine::Describe<HeadTitleUpdateFacade>("HeadTitleUpdateFacade")
        .Static<&HeadTitleUpdateFacade::AddHeadTitle>("AddHeadTitle")
        .Static<&HeadTitleUpdateFacade::SetHeadShowState>("SetHeadShowState")
        .Static<&HeadTitleUpdateFacade::AddHeadtitleElement>("AddHeadtitleElement")
        .Static<&HeadTitleUpdateFacade::RemoveHeadtitleElement>("RemoveHeadtitleElement")
        .Static<&HeadTitleUpdateFacade::GetHeadtitleObj>("GetHeadtitleObj")
        .Static<&HeadTitleUpdateFacade::UpdateShowObjPosition>("UpdateShowObjPosition");
    engine::Describe<HeadTitleFacade>("HeadTitleFacade")
        .Static<&HeadTitleFacade::SetRandomMsg>("SetRandomMsg")
        .Static<&HeadTitleFacade::SetNameObjActive>("SetNameObjActive")
        .Static<&HeadTitleFacade::SetName>("SetName")
        .Static<&HeadTitleFacade::SetOffLineState>("SetOffLineState")
        .Static<&HeadTitleFacade::SetNameColor>("SetNameColor")
        .Static<&HeadTitleFacade::SetHeadPosition>("SetHeadPosition")
        .Static<&HeadTitleFacade::ShowScore>("ShowScore")
        .Static<&HeadTitleFacade::SetGuildName>("SetGuildName")
        .Static<&HeadTitleFacade::SetGuildNameState>("SetGuildNameState")
        .Static<&HeadTitleFacade::SetDesignation>("SetDesignation")
        .Static<&HeadTitleFacade::SetDesignationState>("SetDesignationState")
        .Static<&HeadTitleFacade::SetBossOwner>("SetBossOwner")
        .Static<&HeadTitleFacade::SetShowType>("SetShowType")
        .Static<&HeadTitleFacade::RevertShowType>("RevertShowType")
        .Static<&HeadTitleFacade::SetDeduction>("SetDeduction")
        .Static<&HeadTitleFacade::ShowItemName>("ShowItemName")
        .Static<&HeadTitleFacade::SetNameFontSize>("SetNameFontSize")
        .Static<&HeadTitleFacade::OnPressNpcTalk>("OnPressNpcTalk")
        .Static<&HeadTitleFacade::SetServerName>("SetServerName")
        .Static<&HeadTitleFacade::SetHpAmount>("SetHpAmount")
        .Static<&HeadTitleFacade::SetShowObjName>("SetShowObjName")
        .Static<&HeadTitleFacade::SetNpcShowState>("SetNpcShowState");
    engine::Describe<TitleFreeArea>("TitleFreeArea");
    engine::Describe<CacheObjects>("CacheObjects")
        .Static<&CacheObjects::PreCreateHeadTitle>("PreCreateHeadTitle");
}

}  // namespace game
