/*
 * Answers questions about files and folders, and reads, writes, makes and deletes them through
 * std::filesystem and the engine's file calls. ReadBinary, WriteBytes and the two deletions first
 * ask Exists or ExistsDir and answer a missing target with nullopt or false; GetByteFromPath skips
 * that check and throws. No state is kept between calls, so a file may still vanish between the
 * check and the action.
 */
#include "core/util/QFileUtils.h"

#include <cerrno>
#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <system_error>

#include "core/jobs/ThreadSynchronization.h"
#include "core/util/LocalizedText.h"
#include "engine/base/Text.h"
#include "engine/system/Files.h"

namespace game {

namespace fs = std::filesystem;

namespace {

/// The localised texts come from scripts, which only the main thread may ask.
std::string Message(int textBefore, const std::string& path, int textAfter) {
    if (!ThreadSynchronization::IsMainThread()) return path;
    return LocalizedText::get(textBefore) + path + LocalizedText::get(textAfter);
}

}  // namespace

bool QFileUtils::Exists(const std::string& fileName) {
    std::error_code none;
    // A blank name is refused before the file system is asked. With the error code, a failed query
    // counts as false instead of throwing.
    return !engine::Trimmed(fileName).empty() && fs::is_regular_file(fileName, none);
}

bool QFileUtils::ExistsDir(const std::string& dirName) {
    std::error_code none;
    return fs::is_directory(dirName, none);
}

bool QFileUtils::CreateDir(const std::string& dirName) {
    fs::create_directories(dirName);
    return true;
}

bool QFileUtils::CreateFile(const std::string& fileName) {
    // Append mode keeps the content if another thread makes the file after the check.
    if (!Exists(fileName) && !std::ofstream(fileName, std::ios::app)) {
        throw std::system_error(errno, std::generic_category(), fileName);
    }
    return true;
}

std::optional<engine::SharedBytes> QFileUtils::ReadBinary(const std::string& fileName) {
    if (!Exists(fileName)) return std::nullopt;
    return GetByteFromPath(fileName);
}

engine::SharedBytes QFileUtils::GetByteFromPath(const std::string& imagePaths) {
    if (auto bytes = engine::ReadFile(imagePaths)) return *std::move(bytes);
    throw std::runtime_error("cannot read " + imagePaths);
}

bool QFileUtils::WriteBytes(const std::string& fileName, std::string_view bytes) {
    if (!Exists(fileName)) return false;
    try {
        engine::WriteFile(fileName, bytes);
    } catch (const std::system_error& e) {
        // The code of the first error is kept for callers; only the text changes.
        throw std::system_error(e.code(), Message(89849, fileName, 89850));
    }
    return true;
}

bool QFileUtils::DeleteFile(const std::string& fileName) {
    return Exists(fileName) && fs::remove(fileName);
}

bool QFileUtils::DeleteDir(const std::string& dir, bool onlyDir) {
    if (engine::Trimmed(dir).empty()) throw std::invalid_argument(Message(89856, dir, 89854));
    if (!ExistsDir(dir) || (!onlyDir && !fs::is_empty(dir))) return false;
    fs::remove_all(dir);
    return true;
}

}  // namespace game
