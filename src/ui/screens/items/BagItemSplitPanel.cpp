#include "ui/screens/items/BagItemSplitPanel.h"

#include <algorithm>
#include <string>
#include <utility>

#include "data/records/ItemInfoAll.h"
#include "engine/ui/Image.h"
#include "net/messages/ItemMessages.h"
#include "net/messages/MessageFields.h"
#include "script/mediators/LuaItemMediator.h"
#include "script/queries/FuncIdDefine.h"
#include "script/queries/ItemLuaInfo.h"
#include "script/queries/LuaColorManager.h"
#include "ui/framework/GlobalTools.h"
#include "ui/framework/text/UIDataMgr.h"
#include "ui/framework/windows/ParamCallback.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/WindowParams.h"

namespace game {

namespace {

constexpr char kKeypad[] = "KeyBoardPopPanel";

const FuncId kSplit{"ItemFuncProp.splite_item"};

/// Returns whether the window was shown.
bool CloseIfShown(const char* window) {
    UIMgr& windows = UIMgr::Instance();
    if (!windows.GetUIStateEx(window)) return false;
    windows.PopUIEx(window);
    return true;
}

std::shared_ptr<ItemInfoAll> ItemIn(const engine::Value& value) {
    const auto* record = value.If<engine::SharedRecord>();
    if (record == nullptr || record->type != &engine::Class::Of<ItemInfoAll>()) return nullptr;
    return std::static_pointer_cast<ItemInfoAll>(record->data);
}

}  // namespace

void BagItemSplitPanel::OnShow(const engine::Args& param) {
    BaseUI::OnShow(param);
    CloseIfShown("TipsPopPanel");
    ClearPanel();  // it may be shown already
    item_ = ItemIn(ParamAt(param, 0));
    item_ && item_->luainfo ? InitPanel() : ClosePanel();
}

void BagItemSplitPanel::OnHide() {
    BaseUI::OnHide();
    CloseIfShown(kKeypad);
    ClearPanel();
}

void BagItemSplitPanel::ClosePanel() const { UIMgr::Instance().PopUIEx("BagItemSplitPopPanel"); }

void BagItemSplitPanel::InitPanel() {
    slot_ = &ShowItem();
    mItemName->SetContent(
        LuaColorManager::StringAddColor(item_->luainfo->iname, item_->luainfo->iprop_color));
    stackCount_ = item_->count;
    SetOperate(1);
}

void BagItemSplitPanel::ClearPanel() {
    if (engine::SceneObject* slot = std::exchange(slot_, {}).get()) engine::Destroy(slot);
    item_ = nullptr;
    stackCount_ = 0;
}

engine::SceneObject& BagItemSplitPanel::ShowItem() const {
    const ItemLuaInfo& kind = *item_->luainfo;
    engine::SceneObject& slot = engine::Instantiate(*mBagItemPrefab, mItemPar.get());
    engine::Transform& place = slot.GetTransform();
    place.SetLocalPosition(engine::Vector3(0));
    place.SetLocalScale(engine::Vector3(1));
    slot.SetActive(true);

    const UIDataMgr::Sprites& frames = UIDataMgr::Instance().ItemColorSprite;
    const auto quality = static_cast<std::size_t>(kind.iprop_color);
    if (const auto frame = ComponentAt<engine::Image>(place, "Color");
        frame && quality < frames.size()) {
        frame->SetSprite(frames[quality].get());
    }
    if (const auto icon = ComponentAt<engine::Image>(place, "Icon"))
        icon->SetSprite(UIDataMgr::LoadSprite(kind.iicon));
    if (const engine::Transform* stars = place.FindChild("Stars")) {
        for (std::size_t i = 0; i < stars->ChildCount() && std::cmp_less(i, kind.iprop_star); ++i) {
            stars->Child(i)->Owner().SetActive(true);
        }
    }
    return slot;
}

std::int32_t BagItemSplitPanel::Count() const {
    return engine::ParseInt(CurCountText->Content()).value_or(1);
}

void BagItemSplitPanel::SetOperate(std::int32_t cnt) const {
    CurCountText->SetContent(std::to_string(std::max(1, std::min(cnt, stackCount_ - 1))));
}

void BagItemSplitPanel::HandleCount(std::int32_t add) const {
    SetOperate(Count() + (add == 1 ? 1 : -1));
}

void BagItemSplitPanel::OnPressKeyBoardPanel() {
    if (CloseIfShown(kKeypad)) return;
    const auto pressKey = engine::Delegate<void(int)>::To<&BagItemSplitPanel::mKeyBoardFunc>(this);
    UIMgr::Instance().Open(
        UIMgr::GetUIWindowIdx(kKeypad), UIWindowShowMode::NoNeedBack,
        {BoxCallback(pressKey), UIDataMgr::Instance().GetItemPos(*mKeyBoardPos)});
}

void BagItemSplitPanel::mKeyBoardFunc(int cnt) const {
    if (cnt < 0) return SetOperate(1);
    const std::string before = Count() == 1 ? "" : CurCountText->Content();
    SetOperate(engine::ParseInt(before + std::to_string(cnt)).value_or(stackCount_));
}

void BagItemSplitPanel::PressSplitBtn() const {
    if (!item_) return;
    Send(MsgItemFuncDataOperatorRequest{.funcid = kSplit,
                                        .datax = item_->iid,
                                        .datay = Count(),
                                        .dataz = LuaItemMediator::GetBagTypeByIid(item_->iid)});
    ClosePanel();
}

}  // namespace game
