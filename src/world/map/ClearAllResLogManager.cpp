#include "world/map/ClearAllResLogManager.h"

#include <fmt/format.h>
#include <malloc.h>

#include "core/config/AppConst.h"
#include "core/time/DateTime.h"
#include "core/util/QFileUtils.h"
#include "engine/lua/Lua.h"
#include "engine/system/Files.h"
#include "script/lua/LuaComponent.h"
#include "script/queries/LanguageMnager.h"

namespace game {

std::string ClearAllResLogManager::Save(const std::string& bundleExists,
                                        const std::string& assetObjectExists) const {
    const auto text = &LanguageMnager::Get;
    const DateTime now = DateTime::Now();
    const std::string scenes =
        oldSceneID != 0 ? fmt::format("{}{}{}{}", text(89827), oldSceneID, text(89828), newSceneID)
                        : fmt::format("{}{}", text(89826), newSceneID);
    const std::string content = LanguageMnager::Format(89825, now.Month(), now.Day(), now.Hour(),
                                                       now.Minute(), now.Second(), scenes) +
                                LanguageMnager::Format(89829, mallinfo2().uordblks / 1024,
                                                       LuaComponent::luaEnv().Memory() / 1024) +
                                text(89830) + bundleExists + text(89831) + assetObjectExists;

    const std::string folder = AppConst::LoaclDataPath() + text(89824);
    const std::string file =
        fmt::format("{}/{}.{}({:02}.{:02}.{:02})({}-{}).txt", folder, now.Month(), now.Day(),
                    now.Hour(), now.Minute(), now.Second(), oldSceneID, newSceneID);
    QFileUtils::CreateDir(folder);
    engine::WriteFile(file, content);
    return file;
}

}  // namespace game
