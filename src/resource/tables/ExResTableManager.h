#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "resource/tables/Table.h"

namespace game {

/// Bundles that a small first package fetches once the character has reached a level.
class ExResTableManager : public Table<ExResTableManager> {
public:
    std::string tableName() const override { return "Res/Table/ex_res"; }

    std::int32_t GetLimit() const { return level_; }
    /// Those that had not been downloaded when the table was read. Whoever fetches them takes them
    /// off the list.
    std::vector<std::string>& GetAllExResList() { return list_; }

protected:
    void ExecuteParse(const std::string& content) override;

private:
    friend class Singleton<ExResTableManager>;
    ExResTableManager() = default;

    std::int32_t level_ = 0;
    std::vector<std::string> list_;
};

}  // namespace game
