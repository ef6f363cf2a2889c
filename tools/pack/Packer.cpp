/*
 * Run carries a source folder through one fixed sequence: read the settings, group the assets into
 * bundles, pack the stale ones as drafts, check them, move the sound ones into place and write the
 * tables. The state is shared through members: before_ is the record of the last run and now_
 * grows into the record of this one, and comparing them decides what is packed again, kept or
 * deleted. Report collects faults in reported_ and the bundles they spoil in failed_, so the
 * checks have to come before Install, which reads failed_.
 */
#include "pack/Packer.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <exception>
#include <functional>
#include <limits>
#include <sstream>
#include <string_view>
#include <utility>

#include "pack/BundleFile.h"
#include "pack/ParallelFor.h"
#include "pack/SourceFile.h"

namespace game::pack {

namespace fs = std::filesystem;
using nlohmann::json;

namespace {

constexpr char kDrafts[] = ".drafts";

/// Keeps other packers out of a package as long as it lives.
class FolderLock {
public:
    // Waits until another holder lets go. The descriptor is closed on exec, so a program that the
    // packer starts cannot hold the lock beyond the packer's own life.
    explicit FolderLock(const fs::path& folder)
        : descriptor_(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
        flock(descriptor_, LOCK_EX);
    }
    ~FolderLock() { close(descriptor_); }
    // A copy would close the same descriptor a second time and give up the lock too early.
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int descriptor_;
};

/// The bundle that a source file belongs into, and the name of its asset there.
std::pair<std::string, std::string> PlaceOf(const fs::path& relative, const Kind& kind) {
    std::string path = relative.generic_string();
    // Expects the path to end in the kind's ending. With the ending .png, Resources/ui/a.png gives
    // the path Resources/ui/a and the name a; a kind that keeps its ending gets it back below.
    path.resize(path.size() - kind.ending.size());
    std::string name = path.substr(path.rfind('/') + 1);
    if (kind.keepsEnding) {
        path += kind.ending;
        name += kind.ending;
    }
    // A folder whose name has the bundle ending takes everything below it into one bundle, and the
    // outermost such folder counts. Without one, the file's own path names the bundle.
    const std::size_t folder = path.find(fmt::format("{}/", kBundleEnding));
    if (folder != std::string::npos) path.resize(folder);
    return {path + std::string(kBundleEnding), std::move(name)};
}

bool IsHidden(const fs::path& file) { return file.filename().string().starts_with('.'); }

std::set<std::string> FilesOf(const Record& record) {
    std::set<std::string> paths;
    for (const auto& [name, packed] : record) {
        for (const auto& [path, file] : packed.files) paths.insert(path);
    }
    return paths;
}

/// Whether a file of a package is there in the size that its digest names.
bool IsInPlace(const fs::path& file, const std::string& digest) {
    std::uintmax_t size = 0;
    const char* end = digest.data() + digest.size();
    // The size stands behind the @: in "ab@340" the number starts at index 3 and 340 is read.
    // Without an @, npos + 1 wraps to 0 and the whole text is read as the number.
    const std::size_t start = digest.find('@') + 1;  // 0 without one
    std::from_chars(digest.data() + start, end, size);
    std::error_code missing;
    return fs::file_size(file, missing) == size && !missing;
}

/// Records the inputs of a step. Returns its error, or an empty text.
template <class F>
std::string Attempt(Inputs& inputs, const F& step) {
    // Stands outside the try block, so it covers a step that fails as well. The failure comes back
    // as text for the task or output to hold.
    const InputRecorder recorder(inputs);
    try {
        step();
        return {};
    } catch (const std::exception& e) {
        return e.what();
    }
}

}  // namespace

/// The sources of one bundle, or one source that yields many.
struct Packer::Task {
    // The two pointers lead into bundles_ and now_, which are maps, so entries that are added
    // later do not move what they point to.
    std::string path;
    const Assets* assets = nullptr;
    Packed* packed = nullptr;
    std::vector<BundleJob> jobs = {};
    std::string error = {};
};

// One bundle to be written. It has inputs and an error of its own because several outputs of one
// task may be packed at the same time; PackBundles merges them into the task afterwards.
struct Packer::Output {
    Task* task = nullptr;
    const BundleJob* job = nullptr;
    std::string path;
    Inputs inputs = {};
    PackedFile file = {};
    std::string error = {};
};

// The drafts lie inside the package folder, so Install can move them by renaming. drafts_ is made
// from the member out_, which is declared before it and thus already set.
Packer::Packer(const fs::path& source, fs::path out, bool asksPrograms, fs::path updated)
    : source_(source.lexically_normal()),
      out_(std::move(out)),
      drafts_(out_ / kDrafts),
      asksPrograms_(asksPrograms),
      updated_(std::move(updated)) {}

std::optional<Package> Packer::Run() {
    if (!fs::is_directory(source_)) throw SourceError(source_, 0, "is not a folder");
    fs::create_directories(out_);
    // The lock comes before the drafts are removed, since they could belong to a packer that is
    // still running.
    const FolderLock lock(out_);
    fs::remove_all(drafts_);
    // Sets fileKey_ and signer_, which RequireKnownKeys compares with the clients' keys.
    ReadSettings();
    RequireKnownKeys();
    ChooseForm();
    // Has to be read before Install, which writes an interim record into the same folder.
    before_ = ReadRecord(out_);
    for (const char* folder : {"InternalRes", "Resources", "hot_fix_file"}) FindAssets(folder);
    std::vector<Task> tasks = StaleTasks();
    PackBundles(tasks);
    CheckConfig();
    CheckPacks();
    // Holds pointers into now_. Install empties the entries of failed bundles, so this is not to
    // be used after it.
    const Bundles all = PackedBundles(true);
    ReadScripts();
    CheckNames(all);
    CheckNumbers();
    CheckUsedNumbers();
    CheckLetters();
    CheckReferences(all);
    CheckWithClient();
    CheckWithServer();
    Install(tasks);
    CopyFiles();
    if (written_ > 0) fmt::print("packed {} of {} files\n", written_, FilesOf(now_).size());
    // KeepLastGood puts files of the last run back into now_. It has to come before the tables,
    // which list them, and before the loop below, which deletes what now_ lacks.
    reported_.empty() ? KeepServerFiles() : KeepLastGood();
    WriteTables();
    WriteRecord(out_, now_);

    Package package{out_, {}};
    for (const std::string& path : FilesOf(now_)) package.packs[path] = PackOf(path);
    for (const std::string& path : FilesOf(before_)) {
        if (!package.packs.contains(path)) fs::remove(out_ / path);
    }
    if (!reported_.empty()) return {};
    CheckClients();
    return package;
}

void Packer::ReadSettings() {
    const fs::path file = source_ / kSettings;
    // Without pack.json the settings are an empty object, and the defaults apply: no packs, no
    // signing key, not scrambled.
    settings_ = fs::exists(file) ? ParseObject(file, ReadWhole(file)) : json::object();
    try {
        for (const auto& [key, value] : settings_.items()) {
            // An unknown key is an error, so that a misspelt setting is not passed over in
            // silence.
            if (key != "scrambled" && key != "packs" && key != "signing_key")
                throw Fault(value, "there is no setting " + key);
        }
        if (settings_.contains("packs")) {
            for (const json& pack : settings_["packs"]) {
                // Refuses -1 and 1.5, and numbers that would not fit into the int that packs_
                // holds.
                if (!pack.is_number_unsigned() || pack > std::numeric_limits<int>::max())
                    throw Fault(pack, "a pack is a whole number from 0");
            }
            settings_["packs"].get_to(packs_);
        }
        // Called even without a signing_key, because the sources may have an update_key that
        // demands one.
        ReadSigningKey(settings_.value("signing_key", ""));
        if (!settings_.value("scrambled", false)) return;
    } catch (const json::exception& e) {
        throw ErrorAt({file}, e);
    }
    // Reached only for a scrambled package. Elsewhere an empty fileKey_ means that nothing is
    // scrambled.
    fileKey_ = BuildSetting(source_, "file_key");
    if (fileKey_.size() != 19) {
        throw SourceError(file, 0, "a scrambled package needs a file_key of 19 characters");
    }
    scrambler_ = Scrambler(fileKey_);
}

std::string Packer::BuildSetting(const fs::path& folder, const std::string& name) {
    const fs::path file = folder / kBuildSettings;
    std::istringstream lines(fs::exists(file) ? ReadText(file) : "");
    std::string value;
    for (std::string line; std::getline(lines, line);) {
        if (line.ends_with('\r')) line.pop_back();
        // The last line with the name wins: "a=1" and then "a=2" gives 2. Spaces count, so "a = 1"
        // does not set a.
        if (line.starts_with(name + "=")) value = line.substr(name.size() + 1);
    }
    return value;
}

void Packer::ReadSigningKey(const std::string& file) {
    if (!file.empty()) {
        const fs::path path = source_ / file;
        signer_.emplace(path);
        // CopyFiles puts the plain files of this folder into the package, and the private key
        // would go along. The comparison is of the folders themselves, so a detour through .. or a
        // link is noticed too.
        if (fs::equivalent(path.parent_path(), source_)) {
            throw SourceError(path, 0, "would become a part of the package: keep it elsewhere");
        }
        // The signature covers the version as well as the table's lines, so there has to be one.
        if (DataVersionOf(source_) < 0) {
            throw SourceError(source_ / kGameConfig, 0, "has no data_ver to be signed");
        }
    }
    const std::string known = BuildSetting(source_, "update_key");
    // Without an update_key, signing is optional. With one, there must be a signer whose public
    // half is that very key.
    if (known.empty() || (signer_ && signer_->PublicKey() == known)) return;
    throw SourceError(source_ / kBuildSettings, 0,
                      "clients with this update_key need tables that are signed with its private "
                      "half: name it as signing_key in pack.json" +
                          (signer_ ? ". That of the present one is " + signer_->PublicKey() : ""));
}

void Packer::RequireKnownKeys() const {
    // The clients of an older game version are replaced.
    if (updated_.empty() || GameVersionOf(source_) > GameVersionOf(updated_)) return;
    const auto refuse = [this](const char* reason) {
        throw SourceError(source_ / kBuildSettings, 0,
                          fmt::format("the clients of {} {}. Keep theirs, or raise game_ver and "
                                      "publish a new installation package",
                                      updated_.string(), reason));
    };
    // Clients without an update_key set no condition here, so a signed update passes for them as
    // an unsigned one does.
    const std::string signedFor = BuildSetting(updated_, "update_key");
    if (!signedFor.empty() && (!signer_ || signer_->PublicKey() != signedFor)) {
        refuse("take only updates that are signed for their update_key");
    }
    // Only a scrambled package can fail here. One that is not scrambled passes whatever file_key
    // the clients have.
    if (!fileKey_.empty() && BuildSetting(updated_, "file_key") != fileKey_) {
        refuse("cannot read what is scrambled with this file_key");
    }
}

void Packer::ChooseForm() {
    // A release that is packed again, for its first package or with a newer packer, has clients
    // too.
    const fs::path& release = updated_.empty() ? out_ : updated_;
    // The release's own resource table serves as the sample: if it is plain, the new bundles
    // become plain too. When that release is out_, this has to be read before WriteTables replaces
    // the table.
    const fs::path table = release / (kResourceTable + std::string(kBundleEnding));
    if (updated_.empty() && !fs::exists(table)) return;
    // A higher game version comes with new clients, so the compressed form stays.
    if (GameVersionOf(source_) > GameVersionOf(release)) return;
    // Takes the key of the release, which need not be the one that this package is scrambled with.
    const Scrambler scrambler(BuildSetting(release, "file_key"));
    if (IsPlain(scrambler.PlainBundle(ReadWhole(table)))) form_ = BundleForm::Plain;
}

void Packer::CopyFiles() {
    // Takes only files that lie directly in the root; folders are left to FindAssets and
    // FindServerFiles.
    for (const fs::directory_entry& entry : fs::directory_iterator(source_)) {
        const std::string name = entry.path().filename().string();
        if (!entry.is_regular_file() || IsHidden(entry.path()) || name == kSettings ||
            name == kThemeFile)
            continue;
        // Keep enters the file into now_ even when it writes nothing, which saves an unchanged
        // file from deletion.
        if (Keep(name, ReadWhole(entry.path()))) ++written_;
    }
}

void Packer::FindAssets(const std::string& folder) {
    if (!fs::exists(source_ / folder)) return;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(source_ / folder)) {
        if (!entry.is_regular_file() || IsHidden(entry.path())) continue;
        const fs::path relative = entry.path().lexically_relative(source_);
        try {
            const Kind& kind = KindOf(entry.path());
            if (kind.IsPart()) continue;
            const auto [bundle, name] = PlaceOf(relative, kind);
            // The first file with a name stays and the second is refused. Two files that differ
            // only in their endings collide here if their kinds drop the ending.
            const auto [other, isNew] = bundles_[bundle].emplace(name, entry.path());
            if (!isNew) {
                throw SourceError(entry.path(), 0,
                                  "has the same name as " + other->second.string());
            }
        } catch (const std::exception& e) {
            // The kind may be the very thing that was not found, so the extension is cut off by
            // hand to name the bundle that the file would have belonged to.
            const Kind unknown{.ending = {}, .name = {}};
            Report(e.what(), PlaceOf(fs::path(relative).replace_extension(), unknown).first);
        }
    }
}

std::vector<Packer::Task> Packer::StaleTasks() {
    const auto isInPlace = [this](const auto& file) {
        return IsInPlace(out_ / file.first, file.second.digest);
    };
    std::vector<Task> tasks;
    for (const auto& [path, assets] : bundles_) {
        // The recipe covers what the contents of the inputs do not show: the packer's path, the
        // key, the form and the list of files. A removed source changes it although the remaining
        // ones are the same.
        std::string recipe = fs::read_symlink("/proc/self/exe").string() + fileKey_;
        recipe += form_ == BundleForm::Compressed ? " compressed" : "";
        for (const auto& [name, file] : assets) recipe += file.string() + "\n";
        Packed& packed = now_[path];
        packed.recipe = fmt::format("{:016x}", std::hash<std::string>()(recipe));

        const auto last = before_.find(path);
        // A bundle is taken over only if its recipe is the same, its inputs are unchanged and its
        // files are still there in their sizes. The recipe made above has 16 digits, so the empty
        // one that Install leaves in an interim record never matches.
        if (last != before_.end() && last->second.recipe == packed.recipe &&
            AreUnchanged(last->second.inputs) &&
            std::ranges::all_of(last->second.files, isInPlace)) {
            packed = last->second;
        } else {
            tasks.push_back({path, &assets, &packed});
        }
    }
    return tasks;
}

// Works in two rounds: the first asks each task for its jobs, the second packs each job by itself.
// The tasks and their jobs must stay where they are meanwhile, because the outputs point to them.
void Packer::PackBundles(std::vector<Task>& tasks) {
    ParallelFor(tasks, [this](Task& task) {
        task.error = Attempt(task.packed->inputs, [&] {
            DeclareInput("/proc/self/exe");  // another packer may pack otherwise
            // Declared before the jobs are made, so that a task that fails there has its sources
            // on record as well.
            for (const auto& [name, file] : *task.assets) DeclareInput(file);
            task.jobs = JobsOf(task);
        });
    });

    // Starts with the files of bundles that were taken over, so a new bundle cannot claim one of
    // their paths.
    std::set<std::string> taken = FilesOf(now_);
    std::vector<Output> outputs;
    for (Task& task : tasks) {
        const std::string folder(task.path.starts_with(kDownloadable) ? kDownloadable : "");
        for (const BundleJob& job : task.jobs) {
            const std::string path = folder + job.bundle + std::string(kBundleEnding);
            if (taken.insert(path).second) {
                outputs.push_back({&task, &job, path});
            } else {
                task.error = fmt::format("{}: another source yields {} too",
                                         task.assets->begin()->second.string(), path);
            }
        }
    }
    ParallelFor(outputs, [this](Output& output) {
        output.error = Attempt(output.inputs, [&] {
            const Entries entries = output.job->pack();
            // The bundle is built first and scrambled as a whole. The digest below is of the final
            // bytes, since IsInPlace compares its size with that of the file in the package.
            const std::string bytes =
                scrambler_.Bundle(BundleBytes(output.job->bundle, entries, form_));
            output.file = {DigestOf(bytes), Contents::Of(entries)};
            WriteWhole(drafts_ / output.path, bytes);
        });
    });

    // Joined after the parallel part, because outputs of the same task write to the same record.
    // The first error of a task is the one that is kept.
    for (Output& output : outputs) {
        Task& task = *output.task;
        task.packed->inputs.merge(output.inputs);
        task.packed->files[output.path] = std::move(output.file);
        if (task.error.empty()) task.error = output.error;
    }
    for (const Task& task : tasks) {
        packed_.insert(task.path);
        if (!task.error.empty()) Report(task.error, task.path);
    }
}

std::vector<BundleJob> Packer::JobsOf(const Task& task) const {
    const std::string resource = ResourcePathOf(task.path);
    for (const auto& [name, file] : *task.assets) {
        const Kind& kind = KindOf(file);
        if (kind.packBundles == nullptr) continue;
        // A source that yields bundles of its own has to be alone, so returning at the first such
        // asset leaves no other one out.
        if (task.assets->size() > 1) throw SourceError(file, 0, "cannot share a bundle");
        return kind.packBundles({file, name, resource, source_});
    }
    // The job refers to the task and runs only later, in the second round of PackBundles, so the
    // task has to outlive it. The resource path is a local and is therefore copied.
    return {{resource, [this, resource, &task] { return PackAssets(resource, *task.assets); }}};
}

Entries Packer::PackAssets(const std::string& resource, const Assets& assets) const {
    Entries entries;
    for (const auto& [name, file] : assets) {
        const Kind& kind = KindOf(file);
        if (kind.packAll != nullptr) {
            Entries more = kind.packAll({file, name, resource, source_});
            // Merging leaves behind the names that exist already. With a and b present, adding b
            // and c moves c and leaves b, which is then told as the clash.
            entries.merge(more);
            if (!more.empty()) {
                throw SourceError(file, 0,
                                  "contains a part that exists already: " + more.begin()->first);
            }
        } else {
            std::string bytes = kind.pack(file);
            // Scrambled by itself, too, it could not be compressed.
            if (kind.ending == ".lua" && form_ == BundleForm::Plain) bytes = scrambler_.Text(bytes);
            entries[name] = {std::string(kind.name), std::move(bytes)};
        }
    }
    return entries;
}

Bundles Packer::PackedBundles(bool isAll) const {
    // The result points to contents in now_ and is valid only as long as those entries are. Files
    // that Keep entered have an empty digest and are passed over.
    Bundles bundles;
    for (const auto& [source, packed] : now_) {
        for (const auto& [path, file] : packed.files) {
            if (file.digest.empty()) continue;  // no bundle of a source
            if (isAll || path.starts_with(kDownloadable)) {
                bundles[ResourcePathOf(path)] = &file.contents;
            }
        }
    }
    return bundles;
}

void Packer::Install(const std::vector<Task>& tasks) {
    // An interrupted run leaves a record that has all of these packed again, or deleted.
    Record interim = before_;
    std::vector<const Task*> sound;
    for (const Task& task : tasks) {
        // The emptied entry has neither files nor recipe, so KeepLastGood can fill it from the
        // last run and the next run packs the bundle again.
        if (failed_.contains(task.path)) {
            *task.packed = {};
            continue;
        }
        sound.push_back(&task);
        Packed& packed = interim[task.path];
        packed.recipe.clear();
        // Old files stay listed beside the new ones, so the record knows whatever is on the disk
        // at the moment of an interruption.
        packed.files.insert(task.packed->files.begin(), task.packed->files.end());
    }
    // Has to be written before the first file is moved, or an interruption could leave new files
    // under an old record.
    if (!sound.empty()) WriteRecord(out_, interim);
    for (const Task* task : sound) {
        for (const auto& [path, file] : task->packed->files) {
            fs::create_directories((out_ / path).parent_path());
            // Within one file system a rename replaces the old file in one step, so no reader
            // meets a half-written bundle.
            fs::rename(drafts_ / path, out_ / path);
            ++written_;
        }
    }
    fs::remove_all(drafts_);
}

void Packer::KeepLastGood() {
    const std::set<std::string> taken = FilesOf(now_);
    for (const auto& [source, last] : before_) {
        // Sources that have files in this run are complete; the rest failed or are gone.
        if (now_.contains(source) && !now_[source].files.empty()) continue;
        for (const auto& [path, file] : last.files) {
            // A path that another source yields now belongs to that one, and a file that is
            // missing or has another size is not worth recording.
            if (taken.contains(path) || !IsInPlace(out_ / path, file.digest)) continue;
            now_[source].files[path] = file;
        }
    }
}

void Packer::WriteTables() {
    const Bundles bundles = PackedBundles(false);
    std::string lines;
    const auto addLine = [&](const std::string& path, const std::string& digest) {
        // A line has the path below the downloadable folder, the digest and the pack, as in
        // "ui/a|ab@340|2" with the bundle ending after ui/a.
        lines += fmt::format("{}|{}|{}\n", path.substr(kDownloadable.size()), digest, PackOf(path));
    };
    for (const auto& [source, packed] : now_) {
        for (const auto& [path, file] : packed.files) {
            if (path.starts_with(kDownloadable)) addLine(path, file.digest);
        }
    }

    const auto bundleOf = [this](const std::string& name, const std::string& text) {
        // The text's name is the last part of the bundle's: Res/Table/ex_res holds ex_res. A name
        // without a slash is taken whole, as npos + 1 is 0.
        const Entries entries = {{name.substr(name.rfind('/') + 1), {"text", text}}};
        return scrambler_.Bundle(BundleBytes(name, entries, form_));
    };
    const std::pair<const char*, std::string> tables[] = {
        {"asset_bundle_rely_table", RelyTable(bundles)},
        {"Res/Table/sprite_key_table", SpriteTable(bundles) + "\n"},
        {"Res/Table/big_image_sprite_table", BigImageTable(bundles)},
        {"Res/Table/default_res_quote", ""},
        {"Res/Table/filtration_debug_res", ""},
        {"Res/Table/ex_res", "0\n"},
    };
    for (const auto& [name, text] : tables) {
        if (bundles.contains(name)) continue;  // the source brings its own
        const std::string path = fmt::format("{}{}{}", kDownloadable, name, kBundleEnding);
        const std::string bytes = bundleOf(name, text);
        Keep(path, bytes);
        // Generated tables are listed like other bundles, so they have to be made before the
        // resource table.
        addLine(path, DigestOf(bytes));
    }
    const std::string table = bundleOf(kResourceTable, ResourceTable(lines));
    Keep(kResourceTable + std::string(kBundleEnding), table);
    if (const int version = DataVersionOf(source_); version >= 0) {
        // The hash is of the resource table's final bytes, scrambling included. Without a data
        // version there is no version file.
        Keep(kVersionFile, fmt::format("id:{}\n{}", version, HashOf(table)));
    }
}

std::string Packer::ResourceTable(const std::string& lines) const {
    const int number = DataVersionOf(source_);
    const std::string version = number < 0 ? "" : fmt::format("version={}", number);
    // The version comes first: older clients take nothing else on a line that begins with the hash.
    std::string head = version.empty() ? "" : version + " ";
    head += "check=" + HashOf(lines);
    // With version 7 the first line reads "version=7 check=... signature=...". The check covers
    // the lines alone, the signature the text "version=7", a line break and the lines.
    if (signer_) head += " signature=" + signer_->Sign(version + "\n" + lines);
    return head + "\n" + lines;
}

int Packer::PackOf(const std::string& path) const {
    if (!path.starts_with(kDownloadable)) return 0;
    // The nearest entry wins. With ui in pack 1 and ui/shop in pack 2, ui/shop/icon is looked up
    // first, then ui/shop, which gives 2, while ui/menu ends at ui with 1.
    for (std::string part = ResourcePathOf(path);; part.resize(part.rfind('/'))) {
        const auto found = packs_.find(part);
        if (found != packs_.end()) return found->second;
        // Ends the search at the topmost part. Without this, rfind would give npos and the resize
        // would throw.
        if (part.find('/') == std::string::npos) return 0;
    }
}

bool Packer::Keep(const std::string& path, const std::string& bytes) {
    // The file is its own source in the record, with an empty digest, which tells PackedBundles
    // that it is no packed bundle.
    now_[path].files[path] = {};
    if (HasContent(out_ / path, bytes)) return false;
    WriteWhole(out_ / path, bytes);
    return true;
}

void Packer::Report(const std::string& failure, const std::string& bundle) {
    // Comes before the test for repetition, since one fault text may spoil several bundles and
    // each has to be marked.
    if (!bundle.empty()) failed_.insert(bundle);
    if (reported_.insert(failure).second) fmt::print(stderr, "{}\n", failure);
}

void Packer::Report(const Script& script, std::size_t line, const std::string& text) {
    Report(SourceError(script.File(), line, text).what(), script.Bundle());
}

}  // namespace game::pack
