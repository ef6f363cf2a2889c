#pragma once

#include <exception>
#include <filesystem>
#include <functional>
#include <map>
#include <string>

#include "pack/Contents.h"
#include "pack/Scrambler.h"

namespace game::pack {

/// Turns a folder of sources into a package folder of the same shape; docs/formats.md tells what
/// becomes what. Bundles whose sources have not changed are not packed again, and those that have
/// lost them go.
class Packer {
public:
    Packer(std::filesystem::path source, std::filesystem::path out);

    /// False when something failed, which the error stream tells; the rest is packed all the same.
    bool Run();

private:
    using Assets = std::map<std::string, std::filesystem::path>;  // by name
    struct Packed {
        std::string state;  // of the sources; "-" until they are packed
        Contents contents;
    };
    using Record = std::map<std::string, Packed>;  // by paths in the package

    void ReadSettings();
    void ReadRecord();
    void WriteRecord() const;
    void CopyFiles();
    void FindAssets(const std::string& folder);
    void PackBundle(const std::string& path, const Assets& assets);
    void WriteTables();
    /// The resource pack that a bundle belongs to.
    int PackOf(const std::string& path) const;
    void Write(const std::string& path, const std::string& bytes);
    void Report(const std::exception& failure);

    std::filesystem::path source_;
    std::filesystem::path out_;
    std::map<std::string, Assets> bundles_;  // by their paths in the package
    // State of the files that models and modules may be made of, by the kind of part.
    std::map<std::string, std::string, std::less<>> parts_;
    std::map<std::string, int> packs_;  // by paths of folders and bundles
    std::string fileKey_;               // empty unless the package is scrambled
    Scrambler scrambler_;
    Record before_;  // what the last run left
    Record now_;
    int written_ = 0;
    bool isWhole_ = true;
};

}  // namespace game::pack
