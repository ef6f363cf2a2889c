#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "resource/bundles/PathMap.h"
#include "resource/tables/Table.h"

namespace game {

/// Which bundles each bundle needs to be loaded first.
class AssetBundleRelyTableManager : public Table<AssetBundleRelyTableManager> {
public:
    using Paths = std::vector<std::string>;

    std::string tableName() const override;

    /// Null for a bundle that needs none.
    const Paths* GetAllRelyPath(std::string_view bundlePath) const;

protected:
    void ExecuteParse(const std::string& content) override;
    TakeOver ParseCourse(const std::string& name, const std::string& content,
                         const Progress& progress) override;

private:
    friend class Singleton<AssetBundleRelyTableManager>;
    AssetBundleRelyTableManager() = default;

    PathMap<Paths> allRelyPath_;
};

}  // namespace game
