#include <gtest/gtest.h>

#include <optional>

#include "core/Bindings.h"
#include "core/util/LocalizedText.h"
#include "engine/asset/Bundle.h"
#include "engine/lua/Describe.h"
#include "resource/Bindings.h"
#include "script/Bindings.h"
#include "tests/core/Scrambled.h"
#include "tests/script/Scripts.h"

namespace game {
namespace {

// The data module is loaded when the first test asks for data; the base table with the first
// module. Both then last, as in the client.
constexpr const char* kData = R"(
local maps = {[7] = {width = 40, height = 30, name = "Reed Fen"}}

function onGetMapData(arguments)
    local map = maps[arguments:GetInt(0)]
    if not map then return nil end
    return Core.GameDataLoad.Data:SetInt(map.width):SetInt(map.height):SetString("")
        :SetString(""):SetInt(0):SetInt(0):SetString(map.name)
end
function onGetItemModelPath(arguments)
    local path = (arguments:GetBool(1) and "UI/" or "") .. arguments:GetInt(0)
    return Core.GameDataLoad.Data:SetString(path)
end
function getGeneInfoDead(arguments)
    local id = arguments:GetInt(0)
    return Core.GameDataLoad.Data:SetBool(id == 9)
end
)";

/// The scripts of the sample tell the network which messages they read.
struct NetWorkUtils {
    static void AddLuaMsgId(int) {}
};

/// The sample's hot-update module reloads windows for developers.
struct OverloadedLua {
    static OverloadedLua& Instance() {
        static OverloadedLua instance;
        return instance;
    }
    void OnUpdate() {}
};

class ScriptEnvironment : public testing::Environment {
public:
    void SetUp() override {
        UseFileKey();
        engine::RegisterAssetKinds();
        DescribeCore();
        LocalizedText::get.Set([](int id) { return std::to_string(id); });
        DescribeResource();
        DescribeScript();
        engine::Describe<NetWorkUtils>("NetWorkUtils")
            .Static<&NetWorkUtils::AddLuaMsgId>("AddLuaMsgId");
        engine::Describe<OverloadedLua>("OverloadedLua")
            .StaticProperty<&OverloadedLua::Instance>("Instance")
            .Method<&OverloadedLua::OnUpdate>("OnUpdate");
        const Package package({{kScripts + "Manager/other_data.velt3d/GameDataLoad.lua", kData}});
        ASSERT_EQ(package.printed.find("failed"), std::string::npos) << package.printed;
        GameDataLoad::Instance().GameDataLoadTab();
    }
};

const auto* const environment = testing::AddGlobalTestEnvironment(new ScriptEnvironment);

}  // namespace
}  // namespace game
