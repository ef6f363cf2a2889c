#pragma once

#include <optional>
#include <string>

namespace engine {
class Object;
}

namespace game {

/// The texts of the package's scripts, by resource path: "ResFile/Lua/a/b.lua". Scrambled ones
/// arrive plain.
class PackageText {
public:
    /// At once, and lets go of the bundle again. Nothing when no bundle holds such a text.
    static std::optional<std::string> Load(const std::string& path);
    /// The text of an asset that has been loaded; nothing when it is none.
    static std::optional<std::string> Read(const engine::Object* asset);
    /// Lets go of the bundle of that resource path, with what it needed.
    static void Unload(const std::string& path);
};

}  // namespace game
