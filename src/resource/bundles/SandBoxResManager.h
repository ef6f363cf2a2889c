#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"
#include "resource/bundles/PathMap.h"

namespace game {

/// The bundles that were downloaded. They lie in the data folder and win over those of the package.
/// "res_list.txt" keeps them, one path per line; a worker reads it at the start.
class SandBoxResManager : public Singleton<SandBoxResManager> {
public:
    using Paths = PathSet;
    using CompFile = engine::Delegate<void(const std::vector<std::string>& paths)>;

    /// Sends `EVENT_PARSE_SAND_BOX_FILE` when the list has been read. Until then it is empty.
    void Init();
    bool IsCompParse() const { return isCompParse_; }

    bool IsContains(std::string_view bundlePath) const;
    /// For workers, make a copy.
    const Paths& GetAllData() const { return setAllSandBoxRes_; }
    int GetSandBoxFileNum() const { return static_cast<int>(setAllSandBoxRes_.size()); }

    /// New downloads: onto the list, and into the file. Then all who wait for downloads are called.
    /// When the file cannot be written it returns false, with a log line, and adds none.
    bool Add(const std::vector<std::string>& list);
    void AddCompFileAction(CompFile action) { actionCompFile_.Add(std::move(action)); }
    /// A repair has found out what is really there; `ResetFile` then writes it down. That returns
    /// false, with a log line, when it cannot.
    void ResetData(Paths paths);
    bool ResetFile();
    /// Makes sure that the list is on the disk. Returns false, with a log line, when it is not.
    bool Flush();
    void ClearAllData();

    /// The file and the address of a bundle of the content update.
    std::string GetFileLoadResPath(const std::string& bundlePath) const;
    std::string GetWWWLoadResPath(const std::string& bundlePath) const;

    static std::string FILE_PATH();

private:
    friend class Singleton<SandBoxResManager>;
    SandBoxResManager() = default;

    void CompParse(const Paths& paths);

    Paths setAllSandBoxRes_;
    engine::Multicast<void(const std::vector<std::string>&)> actionCompFile_;
    bool isCompParse_ = false;
    bool isParsing_ = false;
    bool bWaitClear_ = false;  // was to be cleared while it was read
    bool isReset_ = false;     // the file does not know yet
};

}  // namespace game
