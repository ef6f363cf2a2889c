#pragma once

#include <cstdint>
#include <string>

#include "resource/tables/Table.h"

namespace game {

/// The package's "allver.ver": its content version and the hash of its resource table.
class AllVerTableManager : public Table<AllVerTableManager> {
public:
    std::string tableName() const override;
    bool bIsHotDir() const override { return false; }

    /// Reads the file again.
    void Parse() { Init(/*bCoerce=*/true, GetCurTableName()); }

    std::int32_t Version = -1;
    std::string HotFixFileMD5;

protected:
    /// The file is plain text, not a bundle.
    std::string Load() override;
    void ExecuteParse(const std::string& content) override;

private:
    friend class Singleton<AllVerTableManager>;
    AllVerTableManager() = default;
};

}  // namespace game
