#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "pack/Kinds.h"
#include "pack/Package.h"
#include "pack/Record.h"
#include "pack/Scrambler.h"
#include "pack/Signer.h"

namespace game::pack {

/// Turns a folder of sources into a package folder of the same shape; docs/formats.md tells what
/// becomes what. Bundles are packed in parallel. Those whose inputs have not changed are not packed
/// again, and those that have lost their sources are deleted.
class Packer {
public:
    Packer(std::filesystem::path source, std::filesystem::path out);

    /// Returns nothing when something failed, which the error stream tells; the rest is packed all
    /// the same.
    std::optional<Package> Run();

private:
    using Assets = std::map<std::string, std::filesystem::path>;  // by name
    struct Task;
    struct Output;

    void ReadSettings();
    /// Of the build settings that go into the package; empty when it is missing.
    std::string BuildSetting(const std::string& name) const;
    void ReadSigningKey(const std::string& file);
    void CopyFiles();
    void FindAssets(const std::string& folder);
    /// The tasks that cannot be taken over from the last run.
    std::vector<Task> StaleTasks();
    void PackBundles();
    std::vector<BundleJob> JobsOf(const Task& task) const;
    Entries PackAssets(const std::string& resource, const Assets& assets) const;
    void WriteTables();
    std::string ResourceTable(const std::string& lines) const;
    /// The resource pack that a file of the package belongs to.
    int PackOf(const std::string& path) const;
    /// Leaves the file alone when it has these bytes already. Returns whether it was written.
    bool Keep(const std::string& path, const std::string& bytes);
    void Report(const std::string& failure);

    std::filesystem::path source_;
    std::filesystem::path out_;
    std::map<std::string, Assets> bundles_;  // by their paths in the package
    std::map<std::string, int> packs_;       // by resource paths of folders and bundles
    std::string fileKey_;                    // empty unless the package is scrambled
    Scrambler scrambler_;
    std::optional<Signer> signer_;  // of the resource table, if it is to be signed
    Record before_;
    Record now_;
    int written_ = 0;
    bool isWhole_ = true;
};

}  // namespace game::pack
