#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "pack/BundleFile.h"

namespace game::pack {

/// The named colours and text styles of the templates, in the root of the sources.
constexpr char kThemeFile[] = "theme.json";

struct Source {
    std::filesystem::path file;
    std::string name;            // of the asset
    std::string bundle;          // its resource path, below which templates find the entries
    std::filesystem::path root;  // of all sources
};

/// One kind of content: which source files hold it, and how they become the bytes that the client
/// reads. Each has a file of its own in kinds/, and a line in the table of Kinds.cpp.
struct Kind {
    std::string_view ending;  // of the source file's name
    std::string_view name;    // in the bundle
    std::string (*pack)(const std::filesystem::path& file) = nullptr;
    /// For what becomes several entries. A kind without either is a part of other sources.
    Entries (*packAll)(const Source& source) = nullptr;
    /// Whether the asset's name ends like the file's. Scripts ask for each other in that way.
    bool keepsEnding = false;
};

/// Throws `SourceError` for a file that no kind wants.
const Kind& KindOf(const std::filesystem::path& file);

std::string PackClip(const std::filesystem::path& file);
std::string PackFont(const std::filesystem::path& file);
std::string PackMaterial(const std::filesystem::path& file);
Entries PackModel(const Source& source);
Entries PackModule(const Source& source);
std::string PackSound(const std::filesystem::path& file);
Entries PackSprites(const Source& source);
Entries PackTemplate(const Source& source);

}  // namespace game::pack
