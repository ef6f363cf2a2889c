#include "resource/tables/SpriteTableManager.h"

#include "core/util/Debuger.h"
#include "engine/base/Text.h"
#include "engine/base/Value.h"

namespace game {

const SpriteTableInfo* SpriteTableManager::GetSpriteInfo(std::string_view strSpriteName) const {
    if (strSpriteName.empty()) {
        Debuger::LogError("你传了一个空串过来，还想空手套白狼？阿弥陀佛！");
        return nullptr;
    }
    const auto found = dicAllData_.find(strSpriteName);
    return found != dicAllData_.end() ? &found->second : nullptr;
}

void SpriteTableManager::ExecuteParse(const std::string& content) {
    dicAllData_.clear();
    if (content.empty()) Debuger::LogError("sprite_key_table表格加载失败");
    for (const std::string_view line : engine::Split(content, '\n')) {
        const auto fields = engine::Split(line, '\t');
        if (fields.size() != 3) continue;
        if (const auto index = engine::ParseInt(fields[2])) {
            dicAllData_.try_emplace(std::string(fields[0]),
                                    SpriteTableInfo{std::string(fields[1]), *index});
        }
    }
}

}  // namespace game
