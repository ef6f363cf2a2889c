#include "world/authoring/SceneZip.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <vector>

#include "core/util/QFileUtils.h"
#include "core/util/StreamZip.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "world/assets/BinaryWriter.h"

namespace game {

namespace {

constexpr char kSceneFile[] = "/Scene.bytes";

void WriteBlock(BinaryWriter& pack, std::string_view bytes) {
    pack.WriteInt32(static_cast<std::int32_t>(bytes.size()));
    pack.WriteArray<char>(bytes);
}

std::string_view ReadBlock(engine::ByteReader& pack) {
    return pack.Take(pack.Read<std::uint32_t>());
}

/// In the order of their names, so that the same folder gives the same pack.
std::string ZipFolder(const std::string& folder) {
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.is_regular_file()) files.push_back(entry.path());
    }
    std::ranges::sort(files);
    return StreamZip::MultiZip(files);
}

}  // namespace

void SceneZip::Zip(const std::string& scenePath, const std::string& zipfilePath) {
    BinaryWriter pack;
    WriteBlock(pack, StreamZip::Zip(QFileUtils::GetByteFromPath(scenePath + kSceneFile).View()));
    WriteBlock(pack, ZipFolder(scenePath + "/Lightmap"));
    for (std::int32_t x = startRegX; x <= endRegX; ++x) {
        for (std::int32_t y = startRegY; y <= endRegY; ++y) {
            pack.WriteInt32(x);
            pack.WriteInt32(y);
            WriteBlock(pack, ZipFolder(fmt::format("{}/{}_{}", scenePath, x, y)));
        }
    }
    engine::WriteFile(zipfilePath, pack.Bytes());
}

void SceneZip::UnZip(const std::string& zipfile, std::int32_t sceneID) try {
    const std::string folder =
        fmt::format("{}/Resources/Scenes/{}", engine::Device::PersistentPath(), sceneID);
    const engine::SharedBytes bytes = QFileUtils::GetByteFromPath(zipfile);
    engine::ByteReader pack(bytes.View());
    const std::string scene = StreamZip::Unzip(ReadBlock(pack));
    QFileUtils::CreateDir(folder);
    engine::WriteFile(folder + kSceneFile, scene);
    StreamZip::MultiUnzip(ReadBlock(pack), folder + "\\Lightmap");
    while (pack.Left() > 0) {
        const auto x = pack.Read<std::int32_t>();
        const auto y = pack.Read<std::int32_t>();
        StreamZip::MultiUnzip(ReadBlock(pack), fmt::format("{}\\{}_{}", folder, x, y));
    }
} catch (const engine::DataError& damage) {
    throw engine::DataError(fmt::format("{} is not a scene pack: {}", zipfile, damage.what()));
}

}  // namespace game
