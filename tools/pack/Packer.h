#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "pack/BundleFile.h"
#include "pack/Kinds.h"
#include "pack/Package.h"
#include "pack/Record.h"
#include "pack/Scrambler.h"
#include "pack/Script.h"
#include "pack/Signer.h"
#include "pack/Tables.h"

namespace game::pack {

class ClassList;

/// How to pack, in the root of the sources.
constexpr char kSettings[] = "pack.json";
/// What the client and its servers have to agree on.
constexpr char kBuildSettings[] = "build_settings.txt";

/// Turns a folder of sources into a package folder of the same shape; docs/formats.md tells what
/// becomes what. Bundles are packed in parallel. Those whose inputs have not changed are not packed
/// again, and those that have lost their sources are deleted.
///
/// New bundles are drafts until all is packed and checked. What has a fault stays as it was, and
/// then nothing is deleted, so the package can be used at any time.
class Packer {
public:
    /// With `asksPrograms`, the client and the local server that were built beside the packer try
    /// what is new. `updated` is the release that players update from, or empty.
    Packer(const std::filesystem::path& source, std::filesystem::path out, bool asksPrograms,
           std::filesystem::path updated = {});

    /// Returns nothing when something failed, which the error stream tells; the rest is packed all
    /// the same.
    std::optional<Package> Run();

private:
    using Assets = std::map<std::string, std::filesystem::path>;  // by name
    struct Task;
    struct Output;
    /// A bundle for the client to open.
    struct Loaded {
        std::string resource;
        std::filesystem::path file;
        std::string source;            // the path of the bundle that it was packed for
        std::set<std::string> needed;  // resource paths of bundles
        bool isChecked = false;
        bool lacksOthers = false;  // something that it names is not there
    };

    /// What the client cannot load. Asset and object may be unknown.
    struct ClientFault {
        std::string asset;
        std::string object;  // the names that lead to it
        std::string text;
    };

    void ReadSettings();
    /// Of the build settings in a package or its source; empty when it is missing.
    static std::string BuildSetting(const std::filesystem::path& folder, const std::string& name);
    void ReadSigningKey(const std::string& file);
    /// Throws `SourceError` when the clients that are to be updated could take nothing of it.
    void RequireKnownKeys() const;
    /// What the clients of the release can read.
    void ChooseForm();
    void CopyFiles();
    void FindAssets(const std::string& folder);
    /// The tasks that cannot be taken over from the last run.
    std::vector<Task> StaleTasks();
    void PackBundles(std::vector<Task>& tasks);
    std::vector<BundleJob> JobsOf(const Task& task) const;
    Entries PackAssets(const std::string& resource, const Assets& assets) const;
    /// Those that an update can replace, or all.
    Bundles PackedBundles(bool isAll) const;
    // Packer.Checks.cpp
    /// What the client would skip in the game's configuration without a word.
    void CheckConfig();
    void CheckPacks();
    void CheckReferences(const Bundles& all);
    // Packer.Names.cpp
    void ReadScripts();
    void CheckNames(const Bundles& all);
    /// Those that a template names.
    std::vector<const Script*> ModulesOf(const Script& window) const;
    /// The functions that lists ask their windows' modules for.
    void CheckGrids();
    std::set<std::string, std::less<>> WindowNames() const;
    // Packer.Columns.cpp
    void CheckResourceColumns(const Bundles& all);
    /// Tells which mounts have no place for a rider. That is no fault.
    void CheckSeats(const Bundles& all) const;
    // Packer.Letters.cpp
    /// Tells which letters of the game's texts would be boxes. That is no fault.
    void CheckLetters() const;
    // Packer.Numbers.cpp
    /// Of two rows, or two texts, with one number the game keeps the last.
    void CheckNumbers();
    /// Texts that templates and scripts show by their numbers, and sounds that scripts play.
    void CheckUsedNumbers();
    // Packer.Checks.cpp
    /// Whether a fault that was told already may be the reason that a resource is missing.
    bool MayHaveFailed(std::string resource) const;
    /// Has the client load what was packed, and what is made of it.
    void CheckWithClient();
    std::vector<Loaded> BundlesToLoad() const;
    void ReportClientFault(const std::string& source, const ClientFault& fault);
    // Packer.Server.cpp
    void FindServerFiles();
    bool IsServerPacked() const;
    /// Has the local server read its files, when they have changed.
    void CheckWithServer();
    void KeepServerFiles();
    // Packer.Clients.cpp
    /// Keeps the list of what scripts reach of the players' client, and tells what an update uses
    /// beyond it.
    void CheckClients() const;
    void TellNewNames(const ClassList& old, const ClassList& now) const;
    /// Puts the drafts in their places.
    void Install(const std::vector<Task>& tasks);
    void KeepLastGood();
    void WriteTables();
    std::string ResourceTable(const std::string& lines) const;
    /// The resource pack that a file of the package belongs to.
    int PackOf(const std::string& path) const;
    /// Leaves the file alone when it has these bytes already. Returns whether it was written.
    bool Keep(const std::string& path, const std::string& bytes);
    /// Tells it once. `bundle` is the path of the one that cannot be used.
    void Report(const std::string& failure, const std::string& bundle = {});
    void Report(const Script& script, std::size_t line, const std::string& text);

    std::filesystem::path source_;
    std::filesystem::path out_;
    std::filesystem::path drafts_;
    bool asksPrograms_;
    std::filesystem::path updated_;
    BundleForm form_ = BundleForm::Compressed;
    nlohmann::json settings_;
    std::map<std::string, Assets> bundles_;           // by their paths in the package
    std::map<std::string, int> packs_;                // by resource paths of folders and bundles
    std::deque<Script> scripts_;                      // and templates
    std::vector<std::filesystem::path> serverFiles_;  // below the sources
    std::string fileKey_;                             // empty unless the package is scrambled
    Scrambler scrambler_;
    std::optional<Signer> signer_;  // of the resource table, if it is to be signed
    Record before_;
    Record now_;
    std::set<std::string> packed_;  // paths of bundles, as are the next ones
    std::set<std::string> failed_;
    std::set<std::string> reported_;
    int written_ = 0;
};

}  // namespace game::pack
