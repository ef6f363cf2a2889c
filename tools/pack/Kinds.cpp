/*
 * Finds the kind of a source file by comparing the end of its name with a fixed table, from top to
 * bottom. The row that fits tells which function packs the file; a row without one marks a file
 * that is only an input of others.
 */
#include "pack/Kinds.h"

#include <fmt/format.h>

#include <string>

#include "pack/SourceFile.h"

namespace game::pack {

namespace {

// The first one that fits counts.
constexpr Kind kKinds[] = {
    {".clip.json", "clip", &PackClip},
    {".font.json", "bitmap font", &PackBitmapFont},
    {".glyphs.png", "part of a bitmap font"},
    {".glb", "model", nullptr, &PackModel},
    {".gltf", "model", nullptr, &PackModel},
    {".graph.json", "part of a model"},
    {".map", "map", nullptr, nullptr, false, &PackMap},
    {".mapkit", "part of a map"},
    {".material.json", "material", nullptr, &PackMaterial},
    {".profile.json", "profile", &PackJson},
    {".target.json", "render texture", &PackJson},
    {".sprites.json", "sprites", nullptr, &PackSprites},
    {".json", "template", nullptr, &PackTemplate},
    {".jpg", "texture", &PackPicture},
    {".part.lua", "part of a module"},
    {".lua", "text", &PackScript, nullptr, true},
    {".module", "module", nullptr, &PackModule},
    {".ogg", "sound", &PackSound},
    {".otf", "font", &PackFont},
    {".png", "texture", &PackPicture},
    {".ttf", "font", &PackFont},
    {".txt", "text", &ReadWhole},
    {".wav", "sound", &PackSound},
};

}  // namespace

const Kind& KindOf(const std::filesystem::path& file) {
    const std::string name = file.filename().string();
    for (const Kind& kind : kKinds) {
        // A name that is nothing but the ending, such as .json, does not fit.
        if (name.ends_with(kind.ending) && name.size() > kind.ending.size()) return kind;
    }
    std::string endings;
    for (const Kind& kind : kKinds) endings += fmt::format(" {}", kind.ending);
    throw SourceError(
        file, 0,
        "no kind of content has such a name. It ends, in small letters, with one of" + endings);
}

}  // namespace game::pack
