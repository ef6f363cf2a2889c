#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "resource/Table.h"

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

    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    std::unordered_map<std::string, Paths, Hash, std::equal_to<>> allRelyPath_;
};

}  // namespace game
