/*
 * Reads and writes whole files through POSIX descriptors, with care for what survives a crash.
 * File closes its descriptor on every way out, WriteAll deals with partial writes, and Throw turns
 * an errno value into an exception that carries the path. Since later calls may change errno, it
 * is saved before any cleanup.
 */
#include "engine/system/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <system_error>
#include <utility>

namespace engine {

namespace {

class File {
public:
    // O_CLOEXEC keeps the descriptor out of programs that the client starts, such as a browser.
    // The mode matters only when the file is created.
    File(const std::string& path, int flags)
        : descriptor_(open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    ~File() { Close(); }
    File(const File&) = delete;
    File& operator=(const File&) = delete;

    explicit operator bool() const { return descriptor_ >= 0; }
    int Descriptor() const { return descriptor_; }
    // The member becomes -1 before close runs, so the destructor does not close the same number
    // again, even after a failure.
    bool Close() { return descriptor_ < 0 || close(std::exchange(descriptor_, -1)) == 0; }

private:
    int descriptor_;
};

bool WriteAll(int descriptor, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(descriptor, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) return false;
        // A write may take less than it was given: of 10 bytes it takes 4, and the next round
        // offers the other 6.
        bytes.remove_prefix(static_cast<std::size_t>(written));
    }
    return true;
}

/// A new name is on the disk only when its folder is.
bool SyncFolderOf(const std::string& path) {
    const std::string folder = std::filesystem::path(path).parent_path().string();
    // A bare file name has no parent part, so its folder is the current one.
    const File open(folder.empty() ? "." : folder, O_RDONLY | O_DIRECTORY);
    return open && fsync(open.Descriptor()) == 0;
}

[[noreturn]] void Throw(int error, const std::string& path) {
    throw std::system_error(error, std::generic_category(), path);
}

}  // namespace

std::optional<SharedBytes> ReadFile(const std::string& path, FileStamp* stamp) {
    const File file(path, O_RDONLY);
    struct stat state {};
    if (!file || fstat(file.Descriptor(), &state) != 0 || !S_ISREG(state.st_mode))
        return std::nullopt;

    // Taken before the bytes are read, from the open descriptor. If the file changes during the
    // reading, the stamp is the older one and a later comparison shows the difference.
    if (stamp != nullptr) {
        *stamp = {state.st_ino, state.st_ctim.tv_sec * 1'000'000'000 + state.st_ctim.tv_nsec};
    }

    // Not a string: it would fill the memory with zeros first.
    const auto size = static_cast<std::size_t>(state.st_size);
    // The result shares this block, so the bytes live as long as a copy of it does. An empty file
    // gives an empty result, not nullopt.
    const std::shared_ptr<char[]> memory(new char[size]);
    std::size_t filled = 0;
    while (filled < size) {
        const ssize_t got = read(file.Descriptor(), memory.get() + filled, size - filled);
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) return std::nullopt;
        if (got == 0) break;  // it has shrunk meanwhile
        filled += static_cast<std::size_t>(got);
    }
    return SharedBytes(memory, {memory.get(), filled});
}

void WriteFile(const std::string& path, std::string_view bytes) {
    // In the same folder, hence on the same file system, where rename replaces the old file in one
    // step.
    const std::string aside = path + ".new";
    File file(aside, O_WRONLY | O_CREAT | O_TRUNC);
    // The order counts: the bytes are synced before the rename, so that after a crash the name
    // does not lead to a half-written file, and the folder is synced last to keep the new name.
    const bool written = file && WriteAll(file.Descriptor(), bytes) &&
                         fsync(file.Descriptor()) == 0 && file.Close() &&
                         std::rename(aside.c_str(), path.c_str()) == 0 && SyncFolderOf(path);
    if (written) return;
    const int error = errno;
    unlink(aside.c_str());
    Throw(error, path);
}

void AppendLines(const std::string& path, std::string_view lines) {
    // Reading is needed too, for the look at the last byte.
    const File file(path, O_RDWR | O_CREAT | O_APPEND);
    if (!file) Throw(errno, path);
    const off_t size = lseek(file.Descriptor(), 0, SEEK_END);
    // Stays a line end for an empty file, so nothing is put before its first line. "a\nb" with
    // "c\n" added becomes "a\nb\nc\n".
    char last = '\n';
    if (size > 0 && pread(file.Descriptor(), &last, 1, size - 1) != 1) Throw(errno, path);
    if (WriteAll(file.Descriptor(), (last == '\n' ? "" : "\n") + std::string(lines))) return;
    const int error = errno;
    // Takes back a part that was written. Its own failure is ignored because the first error is
    // the one to report.
    [[maybe_unused]] const int ignored = ftruncate(file.Descriptor(), size);
    Throw(error, path);
}

void SyncFile(const std::string& path) {
    // Open for reading is enough to sync, and a folder can be opened in no other way.
    const File file(path, O_RDONLY);
    if (!file || fdatasync(file.Descriptor()) != 0) Throw(errno, path);
}

void MakePrivateFolder(const std::string& path) {
    const std::filesystem::path parent = std::filesystem::absolute(path).parent_path();
    std::filesystem::create_directories(parent);
    // Created closed from the start, without a moment in which others could look in. The parents
    // above get the usual rights.
    if (mkdir(path.c_str(), S_IRWXU) == 0) return;
    struct stat state {};
    if (errno != EEXIST || stat(path.c_str(), &state) != 0) Throw(errno, path);
    if (!S_ISDIR(state.st_mode)) Throw(ENOTDIR, path);
    // A folder of another user, or one with the sticky bit, is left as it is.
    const bool isShared = state.st_uid != geteuid() || (state.st_mode & S_ISVTX) != 0;
    if (!isShared && chmod(path.c_str(), S_IRWXU) != 0) Throw(errno, path);
}

// path_ is declared before descriptor_ and so is set first; the open call reads the member, as the
// parameter has been moved from.
OutputFile::OutputFile(std::string path, Mode mode)
    : path_(std::move(path)),
      descriptor_(open(path_.c_str(),
                       O_WRONLY | O_CREAT | O_CLOEXEC | (mode == Mode::Append ? O_APPEND : O_TRUNC),
                       0644)) {
    if (descriptor_ < 0) Throw(errno, path_);
}

// Closes without a sync and without a report, so a caller who needs the content on the disk must
// call Close first.
OutputFile::~OutputFile() {
    if (descriptor_ >= 0) close(descriptor_);
}

void OutputFile::Write(std::string_view bytes) {
    if (!WriteAll(descriptor_, bytes)) Throw(errno, path_);
}

void OutputFile::Close() {
    // If the sync fails the descriptor stays, and the destructor closes it. After a successful
    // Close the descriptor is -1, and another Close or Write throws.
    if (fdatasync(descriptor_) != 0 || close(std::exchange(descriptor_, -1)) != 0) {
        Throw(errno, path_);
    }
}

}  // namespace engine
