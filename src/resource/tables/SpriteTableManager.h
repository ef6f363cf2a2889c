#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "resource/tables/Table.h"

namespace game {

struct SpriteTableInfo {
    std::string templateName;  // of a list of sprites
    std::int32_t index = 0;    // in that list
};

/// In which list each small image of the windows stands.
class SpriteTableManager : public Table<SpriteTableManager> {
public:
    std::string tableName() const override { return "Res/Table/sprite_key_table"; }

    /// Null for a name that is not listed.
    const SpriteTableInfo* GetSpriteInfo(std::string_view strSpriteName) const;

protected:
    void ExecuteParse(const std::string& content) override;

private:
    friend class Singleton<SpriteTableManager>;
    SpriteTableManager() = default;

    std::map<std::string, SpriteTableInfo, std::less<>> dicAllData_;
};

}  // namespace game
