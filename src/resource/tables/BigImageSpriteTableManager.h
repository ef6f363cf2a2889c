#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "resource/tables/Table.h"

namespace game {

/// Where the large images lie that have bundles of their own.
class BigImageSpriteTableManager : public Table<BigImageSpriteTableManager> {
public:
    std::string tableName() const override { return "Res/Table/big_image_sprite_table"; }

    /// Nothing for a name that is not listed.
    std::optional<std::string> GetSpritePath(std::string_view strSpriteName) const;

protected:
    void ExecuteParse(const std::string& content) override;

private:
    friend class Singleton<BigImageSpriteTableManager>;
    BigImageSpriteTableManager() = default;

    std::map<std::string, std::string, std::less<>> dicAllData_;
};

}  // namespace game
