/*
 * Works out which files may hold a bundle, reads the first acceptable one and opens it from
 * memory. Hot and Named read no bundle; they only gather candidate files, the expected hash or a
 * refusal. Read then walks the candidates, and a refusal simply becomes its error because there is
 * no file to try. Open turns that result into a bundle, or into a log line and null.
 */
#include "resource/BundleFile.h"

#include <string_view>
#include <utility>

#include "core/AppConst.h"
#include "core/Debuger.h"
#include "core/FileDecrypt.h"
#include "engine/system/Address.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "resource/HotFixFileTableManager.h"
#include "resource/SandBoxResManager.h"

namespace game {

namespace {

using engine::Device;

bool IsBelow(const std::string& folder, std::string_view path) {
    // The added slash keeps sibling folders apart: with the folder "/data", "/database/x" fails
    // here, while "/data/x" passes and leaves "x" for the second test.
    return path.starts_with(folder + "/") && engine::IsPathInside(path.substr(folder.size() + 1));
}

}  // namespace

BundleFile BundleFile::Hot(const std::string& bundlePath) {
    BundleFile file;
    file.path_ = bundlePath;
    const auto& table = HotFixFileTableManager::Instance().LocalInfo();
    if (table && !table->IsContainBundle(bundlePath)) {
        file.refusal_ = "the resource table does not list it";
    } else if (!engine::IsPathInside(bundlePath)) {
        file.refusal_ = "it lies outside the package";
    } else {
        if (table) file.hash_ = table->GetHashMD5(bundlePath);
        const auto& downloads = SandBoxResManager::Instance();
        // The download is pushed first, so Read falls back to the package's copy when the download
        // is missing or has another hash.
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
    // Text that is no address in either form is taken as a file name as it stands, and the folder
    // test below applies to it too.
    const std::string name = found.value_or(path);
    if (!IsBelow(Device::DataPath(), name) && !IsBelow(Device::PersistentPath(), name)) {
        file.refusal_ = "it lies outside the package and the data folder";
        return file;
    }
    file.files_.push_back(name);
    const std::string downloads = AppConst::hotFixBundlePath();
    const auto& table = HotFixFileTableManager::Instance().LocalInfo();
    if (table && name.starts_with(downloads)) {
        // The table is asked by paths relative to the download folder, so that prefix is cut off.
        file.hash_ = table->GetHashMD5(std::string_view(name).substr(downloads.size()));
    }
    return file;
}

BundleFile::Content BundleFile::Read() const {
    std::string error = refusal_;
    for (const std::string& file : files_) {
        auto bytes = engine::ReadFile(file);
        // The hash is taken of the bytes as stored, so it must be compared before they are
        // decrypted.
        if (bytes && (hash_.empty() || BundleHash(bytes->View()) == hash_)) {
            if (!error.empty()) Debuger::LogErrorFormat("{0}, so {1} is used", error, file);
            return {FileDecrypt::DecryptForABBytes(std::move(*bytes)), {}};
        }
        if (!error.empty()) error += "; ";
        error += file + (bytes ? " is not what the resource table lists" : " cannot be read");
    }
    return {{}, error};
}

engine::Bundle* BundleFile::Open() const { return Open(path_, Read()); }

engine::Bundle* BundleFile::Open(const std::string& path, Content content) {
    if (content.error.empty()) return engine::Bundle::OpenMemory(std::move(content.bytes), path);
    Debuger::LogErrorFormat("Error {0}: {1}", path, content.error);
    return nullptr;
}

}  // namespace game
