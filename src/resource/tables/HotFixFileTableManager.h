#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "resource/tables/HotFixFileTableInfo.h"
#include "resource/tables/Table.h"

namespace game {

/// The resource table as the client knows it. It comes from the package, the data folder or the
/// server; which copy is loaded is said by the name that `ThreadInit` is given. A package with an
/// `UpdateKey` takes only signed copies of the other two.
class HotFixFileTableManager : public Table<HotFixFileTableManager> {
public:
    using Info = std::shared_ptr<const HotFixFileTableInfo>;

    std::string tableName() const override;
    bool bIsHotDir() const override { return false; }

    /// The last update that was finished; empty until it is loaded.
    const Info& LocalInfo() const { return localInfo_; }
    void SetLocalInfo(Info info) { localInfo_ = std::move(info); }
    /// What the server offers now.
    const Info& DownInfo() const { return downInfo_; }
    void SetDownInfo(Info info) { downInfo_ = std::move(info); }
    /// The server's table when there is one, else the local one.
    const Info& NewestInfo() const { return downInfo_ ? downInfo_ : localInfo_; }

    /// The data version of the table in a file of the data folder; -1 when it names none, or is not
    /// good. Reads it at once.
    static std::int32_t VersionOf(const std::string& file);

    /// An update is finished: the server's table is the local one, too.
    void ResetInfo();
    /// Reads the table again, for developers: what was packed anew has other hashes.
    void Reload() { Init(/*bCoerce=*/true, GetCurTableName()); }

protected:
    void ExecuteParse(const std::string& content) override;
    TakeOver ParseCourse(const std::string& name, const std::string& content,
                         const Progress& progress) override;

private:
    friend class Singleton<HotFixFileTableManager>;
    HotFixFileTableManager() = default;

    Info localInfo_;
    Info downInfo_;
};

}  // namespace game
