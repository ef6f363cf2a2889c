#include "render/effects/EffectPathTable.h"

#include <algorithm>

#include "script/queries/Query.h"

namespace game {

void EffectPathTable::InitTable() {
    table_.clear();
    const int count = QueryInt("GetEffectIndexCount");
    for (int i = 0; i < count; ++i) {
        const DataPacket::Pointer row = Query("GetEffectIndexData", i + 1);
        if (!row) continue;
        const auto text = [&](std::int16_t cell) { return row->GetString(cell).value_or(""); };
        table_.try_emplace(text(0), std::array{text(1), text(2), text(3)});
    }
}

std::string EffectPathTable::GetEffectPathFromNameIndex(const std::string& name, int lod) {
    const auto row = table_.find(name);
    const auto quality = static_cast<std::size_t>(std::clamp(lod, 0, stride - 1));
    return "Effect/" + (row != table_.end() ? row->second[quality] : name);
}

}  // namespace game
