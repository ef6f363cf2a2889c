#include "resource/bundles/ResEditorLoadManager.h"

#include <algorithm>
#include <filesystem>
#include <initializer_list>
#include <string_view>

#include "engine/system/Address.h"
#include "engine/system/Device.h"

namespace game {

namespace {

constexpr const char* kTemplate = ".prefab";

bool HasAny(std::string_view text, std::initializer_list<std::string_view> parts) {
    return std::ranges::any_of(
        parts, [&](std::string_view part) { return text.find(part) != std::string_view::npos; });
}

const char* SceneSuffix(const std::string& path) {
    if (HasAny(path, {"Prefab/"})) return kTemplate;
    if (HasAny(path, {"/Lightmap/LightingData"})) return ".asset";
    if (HasAny(path, {"/Lightmap/Lightmap"})) return ".exr";
    if (HasAny(path, {"_PostProcessing"})) return ".asset";
    const std::string name = path.substr(path.rfind('/') + 1);
    return HasAny(name, {"height", "AStar", "Scene", "Region"}) ? ".bytes" : kTemplate;
}

/// The extension of the package's file of that name.
std::string SuffixOnDisk(std::string path) {
    std::ranges::replace(path, '\\', '/');
    if (!engine::IsPathInside(path)) return kTemplate;
    const std::filesystem::path file = engine::Device::DataPath() + "/" + path;
    const std::string stem = file.filename().string();
    std::error_code failure;
    for (std::filesystem::directory_iterator entry(file.parent_path(), failure), end; entry != end;
         entry.increment(failure)) {
        const std::string name = entry->path().filename().string();
        if (name.starts_with(stem + ".")) return name.substr(stem.size());
    }
    return kTemplate;
}

}  // namespace

std::string ResEditorLoadManager::SuffixName(const std::string& path) const {
    if (HasAny(path, {"ResFile/UI/", "ResFile/Effect/", "ResFile/Model/", "ResFile/Bluenoise64/",
                      "ResFile/Images/"})) {
        return HasAny(path, {"_PostProcessing"}) ? ".asset" : kTemplate;
    }
    if (HasAny(path, {"ResFile/Animations/"})) return ".anim";
    if (HasAny(path, {"ResFile/Sounds", "InternalRes/Sounds"})) return ".ogg";
    if (HasAny(path, {"ResFile/Font/"})) return ".fontsettings";
    if (HasAny(path, {"RenderTexture/"})) return ".renderTexture";
    if (HasAny(path, {"ResFile/FakeTimeline/"})) return ".anim";
    if (HasAny(path, {"ResFile/UIMaterials/"})) return ".mat";
    if (HasAny(path, {"ResFile/Scenes/"})) return SceneSuffix(path);
    if (HasAny(path, {"ResFile/Textures/", "Res/UI/BigImage/"})) return ".png";
    if (HasAny(path, {"Res/Code/"})) return ".bytes";
    if (HasAny(path, {"Res/Config/"})) return ".asset";
    if (HasAny(path, {"InternalRes/Text"})) return ".txt";
    return SuffixOnDisk(path);
}

}  // namespace game
