#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/SharedBytes.h"

namespace engine {

/// Another one after each change of a file.
struct FileStamp {
    std::uint64_t node = 0;
    std::int64_t changedNanoseconds = 0;  // by the machine's date

    friend bool operator==(const FileStamp&, const FileStamp&) = default;
};

/// All bytes of a file; nothing when it cannot be read. Any thread.
std::optional<SharedBytes> ReadFile(const std::string& path, FileStamp* stamp = nullptr);

/// Puts a new file in the place of an old one, whole or not at all, and on the disk when this
/// returns. Throws `std::system_error` with the path. Not two threads for one file at a time.
void WriteFile(const std::string& path, std::string_view bytes);

/// Adds whole lines to a file, which is created when it is missing. A last line that a crash has
/// cut short is ended first. Throws `std::system_error`, and leaves the file as it was.
void AppendLines(const std::string& path, std::string_view lines);
/// Returns when all that was written to the file is on the disk; of a folder, the names in it.
/// Throws `std::system_error`.
void SyncFile(const std::string& path);

/// Makes a folder, with all missing ones above it, that only this user can look into. One that is
/// there already is closed to others, too, unless they share it as they do "/tmp". Throws
/// `std::system_error`.
void MakePrivateFolder(const std::string& path);

/// A file that is written piece by piece. All but the destructor throw `std::system_error`.
class OutputFile {
public:
    enum class Mode { Replace, Append };

    explicit OutputFile(std::string path, Mode mode = Mode::Replace);
    ~OutputFile();
    OutputFile(const OutputFile&) = delete;
    OutputFile& operator=(const OutputFile&) = delete;

    void Write(std::string_view bytes);
    /// The content is on the disk when this returns.
    void Close();

private:
    std::string path_;
    int descriptor_;
};

}  // namespace engine
