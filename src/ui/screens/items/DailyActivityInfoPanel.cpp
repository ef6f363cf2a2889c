#include "ui/screens/items/DailyActivityInfoPanel.h"

#include <memory>
#include <optional>
#include <string_view>

#include "core/util/MathManager.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/base/Text.h"
#include "engine/lua/Lua.h"
#include "script/extensions/VeltExtend.h"
#include "script/mediators/ItemTipManager.h"
#include "script/mediators/LuaDailyTaskManager.h"
#include "script/mediators/LuaItemPrefab.h"
#include "script/queries/LanguageMnager.h"
#include "ui/framework/notice/NotifyMgr.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UINameEnum.h"
#include "ui/framework/windows/WindowParams.h"

namespace game {

namespace {

/// The scripts may have it in another language.
constexpr char kLevelText[] = "{0}级以上";
constexpr int kAllDayText = 89858;
constexpr std::int32_t kHoursAndMinutes = 2;

std::string TextOf(const engine::LuaTable& table, const char* key) {
    const engine::Value value = table.Get(key);
    return value.IsNull() ? "" : value.Text();
}

std::int32_t IntOf(const engine::LuaTable& table, const char* key) {
    return engine::ParseInt(TextOf(table, key)).value_or(0);
}

LuaTable TableOf(const engine::LuaTable& table, const engine::Value& key) {
    const engine::Value value = table.Get(key);
    return value.Is<LuaTable>() ? *value.If<LuaTable>() : nullptr;
}

engine::Args NoParameters() { return std::make_shared<engine::ValueList>(); }

}  // namespace

void DailyActivityInfoPanel::OnShow(const engine::Args& param) {
    if (param && param->size() == 2) {
        m_nActivityID = IntAt(param, 0);
        m_nStarTime = IntAt(param, 1);
    }
    Init();
}

void DailyActivityInfoPanel::pressCloseItemPropWnd() {
    UIMgr::Instance().PopUIEx(UINameEnum::DailyActivityInfoPanel);
}

void DailyActivityInfoPanel::Init() const {
    const LuaTable activity = LuaDailyTaskManager::GetDailyTaskDataById(m_nActivityID);
    if (!activity) return;
    ShowLevel(IntOf(*activity, "requirelvl"));
    txtName->SetContent(TextOf(*activity, "name"));
    txtType->SetContent(TextOf(*activity, "desc1"));
    txtDesc->SetContent(TextOf(*activity, "desc2"));
    ShowHours(*activity);
    ShowRewards(TextOf(*activity, "mainReward"));
}

void DailyActivityInfoPanel::ShowLevel(std::int32_t level) const {
    const bool isPeak = level > PlayerInfoMgr::kLastLevelBeforeRebirth;
    ImgDianFeng->Owner().SetActive(isPeak);
    // The spaces leave room for the mark.
    const std::string shown =
        isPeak ? "    " + std::to_string(level - PlayerInfoMgr::kLastLevelBeforeRebirth)
               : std::to_string(level);
    txtLimitLevel->SetContent(
        LocalizedText::Fill(NotifyMgr::Instance().GetLanguageText(kLevelText), {shown}));
}

void DailyActivityInfoPanel::ShowHours(const engine::LuaTable& activity) const {
    if (m_nStarTime < 1) return txtTime->SetContent(LanguageMnager::Get(kAllDayText));
    const LuaTable ranges = TableOf(activity, "rangeTime");
    const LuaTable first = ranges ? TableOf(*ranges, 1) : nullptr;
    if (!first) return;
    txtTime->SetContent(
        MathManager::ChangeTimeToString(IntOf(*first, "starttime"), kHoursAndMinutes) + "~" +
        MathManager::ChangeTimeToString(IntOf(*first, "stoptime"), kHoursAndMinutes));
}

void DailyActivityInfoPanel::ShowRewards(const std::string& ids) const {
    int count = 0;
    for (const std::string_view part : engine::Split(ids, ';')) {
        const std::int32_t id = engine::ParseInt(part).value_or(0);
        if (id == 0) continue;
        engine::Transform* slot = tranItemList->Child(static_cast<std::size_t>(count++));
        if (slot == nullptr) {
            slot = &engine::Instantiate(*objBagItem, tranItemList.get()).GetTransform();
            slot->SetLocalScale({1, 1, 0});
            slot->SetLocalPosition(engine::Vector3(0));
        }
        slot->Owner().SetActive(true);
        slot->Owner().SetName(std::to_string(id));
        LuaItemPrefab::Config(slot, id, std::nullopt, std::nullopt);
        LuaItemPrefab::AddClickAction(&slot->Owner(),
                                      callback::CallBack::Closure([id](const engine::Args&) {
                                          ItemTipManager::Show(id, NoParameters());
                                      }),
                                      NoParameters());
    }
    VeltExtend::EX_HideChild(*tranItemList, count);
}

}  // namespace game
