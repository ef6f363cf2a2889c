#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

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

/// One of the bundles that a source yields.
struct BundleJob {
    std::string bundle;  // its resource path
    /// Runs on any thread, beside the other jobs.
    std::function<Entries()> pack;
};

/// One kind of content: which source files hold it, and how they become the bytes that the client
/// reads. Each has a file of its own in kinds/, and a line in the table of Kinds.cpp.
///
/// Sources are packed in parallel, and again only when an input has changed: the source itself,
/// what the kind has read with `ReadWhole`, and what it has named with `DeclareInput`.
struct Kind {
    std::string_view ending;  // of the source file's name
    std::string_view name;    // in the bundle
    std::string (*pack)(const std::filesystem::path& file) = nullptr;
    /// For what becomes several entries.
    Entries (*packAll)(const Source& source) = nullptr;
    /// Whether the asset's name ends like the file's. Scripts ask for each other in that way.
    bool keepsEnding = false;
    /// For a source that becomes many bundles. What they share is prepared in this call.
    std::vector<BundleJob> (*packBundles)(const Source& source) = nullptr;

    /// Whether such files are only inputs of other sources.
    bool IsPart() const { return !pack && !packAll && !packBundles; }
};

/// Throws `SourceError` for a file that no kind wants.
const Kind& KindOf(const std::filesystem::path& file);

std::string PackBitmapFont(const std::filesystem::path& file);
std::string PackClip(const std::filesystem::path& file);
std::string PackFont(const std::filesystem::path& file);
std::vector<BundleJob> PackMap(const Source& source);
/// For what stays the JSON object that it is.
std::string PackJson(const std::filesystem::path& file);
Entries PackMaterial(const Source& source);
Entries PackModel(const Source& source);
Entries PackModule(const Source& source);
std::string PackPicture(const std::filesystem::path& file);
std::string PackScript(const std::filesystem::path& file);
std::string PackSound(const std::filesystem::path& file);
Entries PackSprites(const Source& source);
Entries PackTemplate(const Source& source);

/// Throws `SourceError` unless the bytes, which come from that file, are a whole PNG or JPEG file.
void RequirePicture(const std::filesystem::path& file, std::string_view bytes);

}  // namespace game::pack
