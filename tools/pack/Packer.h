#pragma once

#include <exception>
#include <filesystem>
#include <map>
#include <string>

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

    void CopyFiles();
    void FindAssets(const std::string& folder);
    void PackBundle(const std::string& path, const Assets& assets);
    void Write(const std::string& path, const std::string& bytes);
    void Report(const std::exception& failure);

    std::filesystem::path source_;
    std::filesystem::path out_;
    std::map<std::string, Assets> bundles_;  // by their paths in the package
    std::string parts_;                      // state of the files that models may be made of
    // Path and state of the sources of every packed file: what the last run left, and this one.
    std::map<std::string, std::string> before_;
    std::map<std::string, std::string> now_;
    int written_ = 0;
    bool isWhole_ = true;
};

}  // namespace game::pack
