#include "debug/gm/GMBuyItemPanel.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>

#include "debug/gm/GMManager.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "script/extensions/VeltExtend.h"
#include "script/mediators/LuaItemPrefab.h"
#include "script/queries/LuaColorManager.h"
#include "script/queries/Query.h"
#include "ui/framework/GlobalTools.h"
#include "ui/framework/pointer/ActivityButton.h"

namespace game {

namespace {

constexpr int kMaxMatches = 99;
constexpr float kSecondsPerNewResult = 0.03f;
constexpr std::size_t kRows = 4;
constexpr float kColumnWidth = 100;

/// A single ASCII character would match nearly everything.
bool IsTooShort(const std::string& key) {
    return key.empty() || (key.size() == 1 && static_cast<unsigned char>(key.front()) < 127);
}

}  // namespace

void GMBuyItemPanel::OnAwake() {
    if (const auto answer = Query("GetGMItemAllInfo"))
        strContent = answer->GetString(0).value_or("");
    OnEndEdit(m_inputFindKey, this, &GMBuyItemPanel::OnEndEidtKey);
}

void GMBuyItemPanel::Init() {
    StopRoutines();
    HideResultsFrom(0);
    if (m_goDesc) m_goDesc->SetActive(false);
    SelectItem(nullptr);
}

// ---- the search ----

std::vector<int> GMBuyItemPanel::FindItemList(const std::string& key) const {
    const std::string pattern = fmt::format("(?i)<-[^<]*?{0}[^>]*?->", key);
    std::vector<int> ids;
    std::string rest = strContent;
    try {
        for (int matches = 0; matches < kMaxMatches; ++matches) {
            const std::string match = VeltExtend::Ex_StringMatch(&Owner(), rest, pattern);
            if (match.empty()) break;
            rest.erase(0, rest.find(match) + match.size());
            const auto pieces = engine::Split(match, '-');
            if (pieces.size() != 4) continue;
            if (const auto id = engine::ParseInt(pieces[2])) ids.push_back(*id);
        }
    } catch (const engine::BadValue&) {
        return {};
    }
    return ids;
}

void GMBuyItemPanel::OnEndEidtKey(const std::string& key) {
    if (IsTooShort(key)) return;
    SelectItem(nullptr);
    const std::vector<int> ids = FindItemList(key);
    HideResultsFrom(ids.size());
    const std::size_t existing = m_tranContent->ChildCount();
    for (std::size_t i = 0; i < ids.size(); ++i) {
        if (i < existing) {
            Config(m_tranContent->Child(i), ids[i]);
        } else {
            const float seconds = static_cast<float>(i - existing) * kSecondsPerNewResult;
            StartRoutine(AddResultLater(seconds, ids[i]));
        }
    }

    auto& content = m_tranContent->Owner().GetOrAdd<engine::RectTransform>();
    const std::size_t columns = (ids.size() + kRows - 1) / kRows;
    float width = static_cast<float>(columns) * kColumnWidth;
    if (const engine::Transform* view = m_tranContent->Parent()) {
        width = std::max(width, view->Owner().GetOrAdd<engine::RectTransform>().Size().x);
    }
    content.SetSize({width, content.Size().y});
    content.SetAnchoredPosition(engine::Vector2(0));
    if (m_goDesc) m_goDesc->SetActive(!ids.empty());
}

engine::Routine GMBuyItemPanel::AddResultLater(float seconds, int itemId) {
    co_await engine::Wait::Seconds(seconds);
    engine::Transform& result =
        engine::Instantiate(*m_goItemPrefab, m_tranContent.get()).GetTransform();
    result.SetLocalScale(engine::Vector3(1));
    result.SetLocalPosition(engine::Vector3(0));
    Config(&result, itemId);
}

void GMBuyItemPanel::HideResultsFrom(std::size_t first) const {
    for (std::size_t i = first; i < m_tranContent->ChildCount(); ++i) {
        m_tranContent->Child(i)->Owner().SetActive(false);
    }
}

void GMBuyItemPanel::Config(engine::Transform* tran, int itemID) {
    if (tran == nullptr) return;
    tran->Owner().SetActive(true);
    if (engine::Transform* icon = tran->FindChild("BagItemIconPrefab")) {
        LuaItemPrefab::Config(icon, itemID, std::nullopt, std::nullopt);
        ActivityButton::Get(icon->Owner()).action =
            ActivityButton::Tapped::To<&GMBuyItemPanel::OnActionItem>(this);
    }
    std::string name;
    int color = 0;
    if (const auto item = Query("OnGetItemLuaNameAndColor", itemID); item && item->nNonius() > 1) {
        name = item->GetString(0).value_or("");
        color = item->GetInt(1);
    }
    if (const auto label = ComponentAt<engine::Label>(*tran, "Text"))
        label->SetContent(LuaColorManager::GetItemColorName(name, color));
    tran->Owner().SetName(std::to_string(itemID));
}

// ---- the selection ----

void GMBuyItemPanel::OnActionItem(engine::SceneObject* go) {
    if (go != nullptr) SelectItem(&go->GetTransform());
}

void GMBuyItemPanel::SelectItem(engine::Transform* tran) {
    if (tran == m_selectTranItem.get()) {
        if (engine::Time::Real() - m_fSelectTime < F_DOUBLE_SELECT_TIME) OnClickBuyBtn();
        return;
    }
    MarkSelection(false);
    m_selectTranItem = tran;
    MarkSelection(true);
    if (tran != nullptr) m_fSelectTime = engine::Time::Real();
    Config(m_tranShowItemPrefab.get(), SelectedId());
}

void GMBuyItemPanel::OnClickBuyBtn() {
    if (!m_selectTranItem) return;
    const std::string count = m_inputNum ? m_inputNum->Content() : "";
    GMManager::Instance().SendGM(
        fmt::format("ai {0} {1}", SelectedId(), count.empty() ? "1" : count));
    SelectItem(nullptr);
}

void GMBuyItemPanel::MarkSelection(bool isMarked) const {
    if (!m_selectTranItem) return;
    if (const auto* mark = m_selectTranItem->FindChild("IconSel"))
        mark->Owner().SetActive(isMarked);
}

int GMBuyItemPanel::SelectedId() const {
    const engine::Transform* result = m_selectTranItem ? m_selectTranItem->Parent() : nullptr;
    return result != nullptr ? engine::ParseInt(result->Owner().Name()).value_or(0) : 0;
}

}  // namespace game
