#include "debug/gm/GMRedSelectPanel.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <filesystem>

#include "engine/base/Text.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "script/lua/LuaComponent.h"

namespace game {

namespace {

constexpr std::size_t kMaxShownCharacters = 1000;
constexpr int kDeepestLayer = 100;
constexpr std::size_t kLongestDump = 1 << 20;
constexpr const char* kNoData = "Lua缺少数据";

LuaTable TableIn(const engine::Value& value) {
    const auto* table = value.If<LuaTable>();
    return table != nullptr ? *table : nullptr;
}

void AppendNode(std::string& dump, const engine::LuaTable* node, int layer) {
    if (node == nullptr || layer > kDeepestLayer) return;
    const std::string outer = GMRedSelectPanel::GetChar(layer);
    const std::string inner = GMRedSelectPanel::GetChar(layer + 1);
    dump += outer + "{\n";
    if (!node->Get("check").IsNull()) dump += inner + "check = 有检测逻辑\n";
    const engine::Value tick = node->Get("tick");
    dump += inner + "tick = " + (tick.IsNull() ? "Nil" : tick.Text()) + "\n";
    if (const LuaTable children = TableIn(node->Get("childs"))) {
        for (const auto& [key, child] : children->Entries()) {
            if (dump.size() > kLongestDump) break;
            dump += inner + fmt::format("[{0}] = \n", key.Text());
            AppendNode(dump, TableIn(child).get(), layer + 2);
        }
    }
    dump += outer + "}\n";
}

}  // namespace

void GMRedSelectPanel::OnAwake() {
    OnEndEdit(m_inputRedSelectGM, this, &GMRedSelectPanel::AddEndEidtRedSelectGM);
    ClearData();
}

void GMRedSelectPanel::AddEndEidtRedSelectGM(const std::string& cmd) {
    strContent.clear();
    const auto window = engine::ParseInt(cmd);
    if (!window) return;
    if (!treeOfWindow_) {
        const LuaTable manager = TableIn(LuaComponent::GetLuaVariables("RedNodeManager"));
        if (!manager) return;
        treeOfWindow_ = engine::LuaFunction::In(manager->Get("GetSelectRedLayerTick"));
        if (!treeOfWindow_) return Show(kNoData);
    }
    const engine::ValueList results = treeOfWindow_->Call(std::array{engine::Value(*window)});
    if (results.empty() || results.front().IsNull()) return Show(kNoData);
    uiId = *window;
    strContent = Parse(TableIn(results.front()).get(), 0);
    Show(strContent);
}

void GMRedSelectPanel::Show(const std::string& dump) const {
    if (!m_textRedLayer) return;  // the dump can still be saved
    m_textRedLayer->SetUnits(engine::ToUtf16(dump).substr(0, kMaxShownCharacters));
    engine::RectTransform& rect = m_textRedLayer->Rectangle();
    rect.SetSize({rect.Size().x, m_textRedLayer->PreferredHeight()});
    rect.SetAnchoredPosition(engine::Vector2(0));
}

void GMRedSelectPanel::Save() const {
    const std::string folder = engine::Device::PersistentPath() + "/红点查询";
    std::filesystem::create_directories(folder);
    engine::WriteFile(fmt::format("{}/{}.txt", folder, uiId),
                      engine::Replaced(strContent, "\n", "\r\n"));
}

void GMRedSelectPanel::ClearData() const {
    if (m_textRedLayer) m_textRedLayer->SetContent("");
}

std::string GMRedSelectPanel::GetChar(int layer) {
    constexpr std::size_t kIndent = 5;
    return std::string(static_cast<std::size_t>(std::max(layer + 1, 0)) * kIndent, ' ');
}

std::string GMRedSelectPanel::Parse(const engine::LuaTable* table, int layer) {
    std::string dump;
    AppendNode(dump, table, layer);
    return dump;
}

}  // namespace game
