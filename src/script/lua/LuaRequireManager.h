#pragma once

#include <optional>
#include <set>
#include <string>

#include "core/frame/Singleton.h"

namespace game {

/// Answers the scripts' `require` from the package, and knows where the text of each module lies.
/// Module paths are relative, with "/" between their parts; the ending ".lua" may be left out.
class LuaRequireManager : public Singleton<LuaRequireManager> {
public:
    /// Registers the loader of modules and runs the boot module.
    void Init();
    /// Drops all loaded modules, and boots again.
    void Overloaded();

    static void RequireFire(const std::string& fileName);

    /// The text of a module for `require`; nothing when there is none.
    std::optional<std::string> CustomLoaderMethod(const std::string& path);
    std::optional<std::string> GetLuaContextByte(const std::string& path) const;
    /// The text of a file that runs into a table of its own.
    static std::optional<std::string> GetLuaContext(std::string path);

    /// A file on the disk, which is never scrambled. Throws when it is missing.
    static std::string GetFileTextStr(const std::string& path);
    /// Returns the file of a module on the disk. Throws for a path that leaves its script folder.
    static std::string HandlePath(const std::string& ori);
    /// A developer's folder with the scripts' sources.
    static std::string LuaLogicPath();

    /// What error messages call a file.
    static std::string GetPathFileName(const std::string& path);
    /// With the ending that every module has.
    static std::string WithEnding(std::string path);
    /// Whether the path belongs to the activity scripts, which lie on the disk.
    static bool IsActivityScript(const std::string& path);

    static std::string GetCurLanguageVer() { return "Chinese"; }

private:
    friend class Singleton<LuaRequireManager>;
    LuaRequireManager() = default;

    std::set<std::string> readyRequirePath_;  // served since the last reload
    bool isRegistered_ = false;
};

}  // namespace game
