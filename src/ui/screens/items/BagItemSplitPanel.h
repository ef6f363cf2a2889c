#pragma once

#include <cstdint>
#include <memory>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

struct ItemInfoAll;

/// Asks how many items to take off a stack, and tells the server. Its parameter is the stack, an
/// `ItemInfoAll`; without one it closes.
class BagItemSplitPanel final : public BaseUI {
public:
    void OnShow(const engine::Args& param) override;
    void OnHide() override;

    /// Shows the count, kept between 1 and one less than the stack.
    void SetOperate(std::int32_t cnt) const;
    /// One more for 1, else one less.
    void HandleCount(std::int32_t add) const;
    /// Opens the keypad, or closes it.
    void OnPressKeyBoardPanel();
    /// A digit; a negative number clears the count.
    void mKeyBoardFunc(int cnt) const;
    void PressSplitBtn() const;
    void ClosePanel() const;

    // Of the template.
    engine::Handle<engine::SceneObject> mBagItemPrefab;
    engine::Handle<engine::Transform> mItemPar;
    engine::Handle<engine::RectTransform> mKeyBoardPos;
    engine::Handle<engine::Label> mItemName;
    engine::Handle<engine::Label> CurCountText;  // the only store of the count

private:
    void InitPanel();
    engine::SceneObject& ShowItem() const;
    void ClearPanel();
    std::int32_t Count() const;

    std::shared_ptr<ItemInfoAll> item_;
    engine::Handle<engine::SceneObject> slot_;
    std::int32_t stackCount_ = 0;
};

}  // namespace game
