#include "app/PackageCheck.h"

#include <fmt/format.h>

#include <fstream>
#include <optional>
#include <utility>
#include <vector>

#include "app/Classes.h"
#include "app/FirstScene.h"
#include "core/config/BuildSettings.h"
#include "core/util/FileDecrypt.h"
#include "engine/asset/Bundle.h"
#include "engine/base/Log.h"
#include "engine/draw/assets/Texture.h"
#include "engine/system/Files.h"

namespace game {

void CheckPackage(const std::string& listFile, const std::string& packageFolder) {
    DescribeClasses();
    NameLayers();
    BuildSettings::Read(packageFolder + "/build_settings.txt");
    std::vector<engine::Bundle*> checked;
    std::ifstream list(listFile);
    for (std::string file; std::getline(list, file);) {
        const bool isChecked = file.starts_with('+');
        if (isChecked) file.erase(0, 1);
        std::optional<engine::SharedBytes> bytes = engine::ReadFile(file);
        if (!bytes) continue;
        engine::Bundle* bundle =
            engine::Bundle::OpenMemory(FileDecrypt::DecryptForABBytes(std::move(*bytes)), file);
        if (isChecked && bundle != nullptr) checked.push_back(bundle);
    }
    engine::LogCapture log;
    for (engine::Bundle* bundle : checked) {
        for (const std::string& name : bundle->Names()) {
            // An image is only decoded for those who need its pixels.
            if (const auto* image = bundle->Load<engine::Texture>(name)) image->Pixels();
        }
        for (const auto& [line, place, text] : log.TakeEntries()) {
            fmt::print("{}\t{}\t{}\t{}\n", place.file.empty() ? bundle->Name() : place.file,
                       place.asset, place.object, text);
        }
    }
}

}  // namespace game
