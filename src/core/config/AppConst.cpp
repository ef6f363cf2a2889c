/*
 * Builds the client's folder paths and answers small questions about the device. All folders but
 * the package's own hang off LoaclDataPath, and only LocalActivityDir touches the disk; the others
 * just join strings.
 */
#include "core/config/AppConst.h"

#include <filesystem>
#include <system_error>

#include "engine/system/Device.h"

namespace game {

using engine::Device;

std::string AppConst::LoaclDataPath() { return Device::PersistentPath() + "/" + AppName + "/"; }

std::string AppConst::streamingPath() { return Device::DataPath() + "!/assets/"; }
std::string AppConst::hotFixBundlePath() { return LoaclDataPath() + HotFixDir; }
std::string AppConst::LocalDownPath() { return LoaclDataPath() + "Down/"; }
std::string AppConst::LocalDownVideoPath() { return LoaclDataPath() + "Video/"; }
std::string AppConst::LocalDownApkPath() { return LoaclDataPath() + "DownApk/"; }
std::string AppConst::SugestBackPath() { return LoaclDataPath() + "SugestBackTexture/"; }

std::string AppConst::LocalActivityDir() {
    const std::string folder = LoaclDataPath() + "ActivityScript";
    std::error_code ignored;  // without the folder there are just no scripts in it
    std::filesystem::create_directories(folder, ignored);
    return folder + "/";
}

std::string AppConst::GetWWWLoadPath(const std::string& path, bool isStreaming) {
    return (isStreaming ? LoadPreWWWAndroidStream : LoadPreWWW) + path;
}

bool AppConst::IsWifi() { return Device::Network() == engine::Reachability::LocalNetwork; }
bool AppConst::IsNetworkReachable() { return Device::Network() != engine::Reachability::None; }

// Asks the device on each call until a non-empty id has been set; setting an empty one brings the
// device's own back.
std::string AppConst::GetdeviceUniqueId() {
    return deviceUniqueId_.empty() ? Device::Id() : deviceUniqueId_;
}

}  // namespace game
