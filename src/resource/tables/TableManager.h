#pragma once

#include <vector>

#include "core/frame/Singleton.h"
#include "resource/tables/SpriteTableManager.h"

namespace game {

/// Loads a list of tables in one call. The start-up has its own step for that, `TablePreLoadStep`.
class TableManager : public Singleton<TableManager> {
public:
    /// Fills the list.
    void Load() { tables_ = {&SpriteTableManager::Instance()}; }
    /// Loads those of the list that are not parsed yet.
    void Parse() {
        for (TableBase* table : tables_) table->Init(/*bCoerce=*/false, {});
    }

private:
    friend class Singleton<TableManager>;
    TableManager() = default;

    std::vector<TableBase*> tables_;
};

}  // namespace game
