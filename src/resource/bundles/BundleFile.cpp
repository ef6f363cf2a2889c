/*
 * Finds the files that may hold a bundle, checks them against the resource table and opens the
 * bytes from memory. Hot and Named gather the candidates with their table entry, or a refusal;
 * Read tries them in order, and Open gives a bundle or logs the error. A file that has passed its
 * hash check leaves a mark in the table entry, so reading it again unchanged skips the hash. When
 * reading a listed bundle fails, a stored preference asks for repair.
 */
#include "resource/bundles/BundleFile.h"

#include <chrono>
#include <string_view>
#include <utility>

#include "core/config/AppConst.h"
#include "core/util/Debuger.h"
#include "core/util/FileDecrypt.h"
#include "engine/system/Address.h"
#include "engine/system/Device.h"
#include "engine/system/FileAccess.h"
#include "engine/system/Files.h"
#include "engine/system/Preferences.h"
#include "resource/bundles/SandBoxResManager.h"

namespace game {

namespace {

using engine::Device;

/// A number for a file in the state in which it was read.
std::uint64_t MarkOf(const engine::FileStamp& stamp) {
    // The shift binds before the exclusive or: node 3 flips bits 40 and 41 of the time, so files
    // changed at the same moment can still differ.
    return static_cast<std::uint64_t>(stamp.changedNanoseconds) ^ stamp.node << 40;
}

/// The dates of files are coarse, so a new one may still change without a trace.
bool MayStillChange(const engine::FileStamp& stamp) {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    // A date in the future gives a negative age and so also counts as fresh.
    return now - std::chrono::nanoseconds(stamp.changedNanoseconds) < std::chrono::seconds(1);
}

}  // namespace

BundleFile BundleFile::Hot(const std::string& bundlePath) {
    BundleFile file;
    file.path_ = bundlePath;
    const auto& table = HotFixFileTableManager::Instance().LocalInfo();
    // This must come before the test below, which reads a null listed_ as "not in the table".
    if (table) file.SetListed(table, bundlePath);
    if (table && file.listed_ == nullptr) {
        file.refusal_ = "the resource table does not list it";
    } else if (!engine::IsPathInside(bundlePath)) {
        file.refusal_ = "it lies outside the package";
    } else {
        const auto& downloads = SandBoxResManager::Instance();
        if (downloads.IsContains(bundlePath)) {
            file.files_.push_back(AppConst::hotFixBundlePath() + bundlePath);
        }
        file.files_.push_back(Device::DataPath() + "/" + AppConst::HotFixDir + bundlePath);
    }
    return file;
}

BundleFile BundleFile::Named(const std::string& path) {
    BundleFile file;
    file.path_ = path;
    auto found = engine::FileOfAddress(path);
    // The package's own paths are parts of addresses.
    if (!found) found = engine::FileOfAddress(AppConst::LoadPreWWWAndroidStream + path);
    const std::string name = found.value_or(path);
    // The test is made on the resolved file name, not on the text asked for, because an address
    // shows its file only after resolving.
    if (!engine::FileAccess::IsOwn(name)) {
        file.refusal_ = "it lies outside the package and the data folder";
        return file;
    }
    file.files_.push_back(name);
    const std::string downloads = AppConst::hotFixBundlePath();
    const auto& table = HotFixFileTableManager::Instance().LocalInfo();
    if (table && name.starts_with(downloads)) {
        file.SetListed(table, std::string_view(name).substr(downloads.size()));
    }
    return file;
}

void BundleFile::SetListed(const HotFixFileTableManager::Info& table, std::string_view bundlePath) {
    // The entry lies inside this table, so both members are set together.
    table_ = table;
    listed_ = table->Find(bundlePath);
}

bool BundleFile::IsAsListed(std::string_view bytes, const engine::FileStamp& stamp) const {
    // Without an entry there is no hash to compare with, as for a file outside the download
    // folder.
    if (listed_ == nullptr) return true;
    const std::uint64_t mark = MarkOf(stamp);
    // Zero stands for "no mark", so it must not count as a match.
    if (mark != 0 && mark == listed_->goodFile) return true;
    if (BundleHash(bytes) != listed_->hash) return false;
    // The mark is kept only after the hash has matched. A file changed less than a second ago gets
    // zero and is hashed again next time, since a further change might leave the same stamp.
    listed_->goodFile = MayStillChange(stamp) ? 0 : mark;
    return true;
}

BundleFile::Content BundleFile::Read() const {
    constexpr int kTries = 2;  // a read may fail in passing
    std::string error;
    for (int i = 0; i < kTries; ++i) {
        // Each round starts the message afresh, so after two failed rounds the error names each
        // file once, with the reasons of the last round.
        error = refusal_;
        for (const std::string& file : files_) {
            engine::FileStamp stamp;
            auto bytes = engine::ReadFile(file, &stamp);
            if (bytes && IsAsListed(bytes->View(), stamp)) {
                if (!error.empty()) Debuger::LogErrorFormat("{0}, so {1} is used", error, file);
                return {FileDecrypt::DecryptForABBytes(std::move(*bytes)), {}, {}};
            }
            if (!error.empty()) error += "; ";
            error += file + (bytes ? " is not what the resource table lists" : " cannot be read");
        }
    }
    return {{}, {}, error};
}

engine::Bundle* BundleFile::Open() const { return Open(path_, Read()); }

void BundleFile::NoteUnreadable(const std::string& path) {
    const auto& table = HotFixFileTableManager::Instance().LocalInfo();
    // The path must have the form the table uses; a bundle that the table does not list asks for
    // no repair.
    if (table && table->IsContainBundle(path)) AskForRepair();
}

void BundleFile::AskForRepair() {
    engine::Preferences::SetInt(kRepairKey, 1);
    // Saved at once, so that the request does not depend on an orderly end of the game.
    engine::Preferences::Save();
}

engine::Bundle* BundleFile::Open(const std::string& path, Content content) {
    if (content.error.empty()) {
        // The bytes and the prepared part are moved out, so the content cannot be used for a
        // second opening.
        return engine::Bundle::OpenMemory(std::move(content.bytes), path, std::move(content.ready));
    }
    Debuger::LogErrorFormat("Error {0}: {1}", path, content.error);
    NoteUnreadable(path);
    return nullptr;
}

}  // namespace game
