#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/config/AnnounceItem.h"

namespace game {

/// The client's file names, folders and address forms, and what the version check and the platform
/// say of this installation.
class AppConst {
public:
    static constexpr const char* ExtName = ".velt3d";  // of every bundle
    static constexpr const char* ResourceRelyBundleName = "asset_bundle_rely_table";
    static constexpr const char* AllVerBundleFileName = "allver.ver";
    static constexpr const char* HotFixFileName = "hot_fix_file.ver";
    static constexpr const char* InternalResDirName = "InternalRes";
    static constexpr const char* LuaDir = "ResFile/Lua/";
    static constexpr const char* TableDir = "Res/Table/";
    static constexpr const char* AppName = "quennadrel";
    static constexpr const char* CompanyName = "wuk";
    static constexpr const char* CompanyName_En = "hoj";
    static constexpr const char* HotFixDir = "hot_fix_file/";
    static constexpr const char* HotFixDownName = "hot_fix_down.txt";
    static constexpr const char* TagDownFailName = "down_fail_tag.txt";
    static constexpr const char* GameConfig = "game_config.txt";
    static constexpr const char* MixConfig = "mix_config.txt";
    static constexpr const char* LoadPreWWW = "file:///";
    static constexpr const char* LoadPreWWWAndroidStream = "jar:file://";
    static constexpr const char* VideoExtName = ".amr";

    // The head of a scrambled file: sign, key and, in bundles of the new form, length.
    static constexpr int SIGN_LEN = 3;
    static constexpr int DYN_KEY_LEN = 4;
    static constexpr int FILE_DATA_LEN = 4;

    // How this build was made.
    static constexpr bool IsHotModel = true;
    static constexpr bool IsEncryptModel = false;

    // Requests for files of the package: seconds for one attempt, and how often it starts anew.
    static constexpr unsigned CONST_TIME_DOWN = 60;
    static constexpr int CONST_FAIL_NUM = 3;

    // From the version check.
    static inline std::vector<std::shared_ptr<AnnounceItem>> AnnounceList;
    static inline std::string HotFixUrl;  // of changed bundles
    static inline std::string SilentUrl;  // of the resource packs
    static inline std::string ApkURL;     // of a newer package
    static inline bool IS_SH = false;     // the client is under review by a store
    static inline bool IsReleaseFlag = false;
    // For the start of the framework's services, which read these three.
    static inline std::string ishttps;
    static inline std::int32_t isshstate = 0;
    static inline std::string isshurl;

    // From the platform's services.
    static inline std::string rzType = "1";
    static inline bool MoreRechargeType = false;
    static inline bool FaceBookIcon = false;
    static inline bool FaceBookEffect = false;
    static inline bool EvalShow = false;
    static inline bool IsTaiwanArea = false;
    static inline std::string UlvaSdkUid;
    static inline std::string UlvaSdkIsVistor = "1";
    static inline int CpSwitchVal = 1;
    static inline std::string GetMac;  // only scripts set it

    // Folders, each with a separator at its end.
    static std::string LoaclDataPath();
    static std::string streamingPath();  // in the package; for addresses only
    static std::string hotFixBundlePath();
    static std::string LocalDownPath();
    static std::string LocalDownVideoPath();
    static std::string LocalDownApkPath();
    static std::string SugestBackPath();
    static std::string LocalActivityDir();  // made when it is missing, if possible

    /// The address of a file in the package or in the data folder.
    static std::string GetWWWLoadPath(const std::string& path, bool isStreaming);

    static bool IsWifi();
    static bool IsNetworkReachable();

    /// The machine's own unless the platform has given another; may be empty.
    static std::string GetdeviceUniqueId();
    static void SetdeviceUniqueId(std::string id) { deviceUniqueId_ = std::move(id); }

private:
    static inline std::string deviceUniqueId_;
};

}  // namespace game
