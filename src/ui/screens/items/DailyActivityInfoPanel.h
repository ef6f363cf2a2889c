#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// The details of one daily activity, from the scripts' table. Its parameters: the activity's id
/// and its start time.
class DailyActivityInfoPanel final : public BaseUI {
public:
    void OnShow(const engine::Args& param) override;
    /// Leaves the window as it is for an unknown activity.
    void Init() const;
    void pressCloseItemPropWnd();

    std::int32_t m_nActivityID = 0;
    std::int32_t m_nStarTime = 0;  // below 1: all day

    // Of the template.
    engine::Handle<engine::SceneObject> objBagItem;
    engine::Handle<engine::Label> txtName, txtLimitLevel, txtType, txtDesc, txtTime;
    engine::Handle<engine::Transform> tranItemList;
    engine::Handle<engine::Image> ImgDianFeng;  // marks a level beyond the rebirth

private:
    void ShowLevel(std::int32_t level) const;
    void ShowHours(const engine::LuaTable& activity) const;
    void ShowRewards(const std::string& ids) const;
};

}  // namespace game
