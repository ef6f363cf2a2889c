#pragma once

#include <string>
#include <vector>

#include "core/frame/Updater.h"
#include "engine/base/Lockstep.h"
#include "engine/base/Object.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"
#include "engine/system/Device.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/bundles/SandBoxResManager.h"
#include "resource/tables/AssetBundleRelyTableManager.h"
#include "resource/tables/HotFixFileTableManager.h"
#include "tests/TemporaryFolder.h"
#include "tests/engine/asset/Pack.h"

namespace game {

inline void RunFrames(int count = 1) {
    for (int i = 0; i < count; ++i) {
        if (engine::Time::IsFixed()) engine::Lockstep::SettleAll();
        const int steps = engine::Time::NextFrame();
        engine::World::RunStarts();
        for (int step = 0; step < steps; ++step) engine::World::RunFixedStep();
        Updater::Instance().OnUpdate();
        engine::Routines::RunFrame();
        Updater::Instance().OnLateUpdate();
        engine::World::RunDestructions();
        engine::DeletePending();
    }
}

/// A game package that the packer has made, and the data folder of a fresh installation.
class Package {
public:
    /// Files of the content update, as the packer takes them.
    using Files = std::vector<std::pair<std::string, std::string>>;

    explicit Package(const Files& files, const std::string& settings = "{}") {
        folder_.Write("source/pack.json", settings);
        folder_.Write("source/build_settings.txt", "file_key=the-key-of-the-test");
        for (const auto& [name, text] : files) folder_.Write("source/" + name, text);
        printed = engine::Pack(folder_);
        std::filesystem::create_directories(folder_ / "data");
        engine::Device::SetPaths(folder_ / "data", folder_ / "out");
        HotFixFileTableManager::Instance().Init(true, {});
        AssetBundleRelyTableManager::Instance().Init(true, {});
    }
    ~Package() {
        SandBoxResManager::Instance().ClearAllData();
        ResLoadDataManager::Instance().ClearBundle(true, true);
        RunFrames();
    }

    /// Below "out" lies the package, below "data" what the client keeps.
    const TemporaryFolder& Folder() const { return folder_; }

    /// What has been opened since, and what the registry held before. Bundles that were marked to
    /// stay outlive their test.
    std::vector<std::string> Opened() const {
        std::vector<std::string> opened;
        for (const auto& [path, bundle] : ResLoadDataManager::Instance().GetAllBundle()) {
            if (before.find(path) == std::string::npos) opened.push_back(path);
        }
        return opened;
    }
    const std::string before = ResLoadDataManager::Instance().Dump();

    std::string printed;

private:
    TemporaryFolder folder_;
};

/// A template that shows pictures or other assets, so that it needs their bundles.
inline std::string Needing(const std::vector<std::string>& assets) {
    std::string list;
    for (const std::string& asset : assets) {
        list += (list.empty() ? "" : ",") + std::string(R"({"$asset": ")") + asset + "\"}";
    }
    return R"({"components": [{"class": "Shelf", "things": [)" + list + "]}]}";
}

}  // namespace game
