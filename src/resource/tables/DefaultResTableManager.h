#pragma once

#include <map>
#include <string>

#include "resource/tables/Table.h"

namespace game {

/// What stands in for the resources of a folder while their pack is still to come.
class DefaultResTableManager : public Table<DefaultResTableManager> {
public:
    std::string tableName() const override { return "Res/Table/default_res_quote"; }

    /// The folder itself when it has none.
    std::string GetDefaultPath(const std::string& folder) const;

protected:
    void ExecuteParse(const std::string& content) override;

private:
    friend class Singleton<DefaultResTableManager>;
    DefaultResTableManager() = default;

    std::map<std::string, std::string, std::less<>> dicAllData_;
};

}  // namespace game
