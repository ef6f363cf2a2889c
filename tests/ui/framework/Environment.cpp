#include <gtest/gtest.h>

#include <vector>

#include "core/Bindings.h"
#include "core/Doors.h"
#include "core/frame/GameManager.h"
#include "engine/Bindings.h"
#include "engine/asset/Bundle.h"
#include "engine/base/Time.h"
#include "engine/ui/Image.h"
#include "resource/Bindings.h"
#include "script/Bindings.h"
#include "tests/core/Scrambled.h"
#include "tests/script/Scripts.h"
#include "ui/framework/Bindings.h"
#include "ui/framework/windows/EmptyMaskAutoSet.h"
#include "ui/framework/windows/UIAsyncManager.h"
#include "ui/framework/windows/UIController.h"

namespace game {
namespace {

// A window is known by its number, and stands in the third layer. 40 and above belong to no one.
constexpr const char* kData = R"(
local function answer() return Core.GameDataLoad.Data end
function getUIData(arguments)
    local id = arguments:GetInt(0)
    if id < 40 then return answer():SetInt(3):SetString("W" .. id) end
end
function GetUIWindodIdx(arguments)
    local id = math.tointeger(tonumber(arguments:GetString(0):sub(2)))
    if id then return answer():SetInt(id) end
end
function GetUIWindodName(arguments) return answer():SetString("W" .. arguments:GetInt(0)) end
function JudgeUIWindowRes() return answer():SetInt(0) end
function CheckPanelInWhiteList(arguments)
    local id = arguments:GetInt(0)
    return answer():SetBool(id ~= 2)
end
function getUIDynamicBundle() end
function getUIDynamicTexture2D() end
function GetUIControllerData() return answer():SetInt(1):SetFloat(5):SetFloat(2) end
)";

void MakeRoot() {
    engine::SceneObject& root = engine::SceneObject::Create("UIRoot");
    root.KeepAcrossScenes();
    for (const char* name : {"FirstUI", "NotifyLv1", "SecondUI", "NotifyLv2", "PopWindowUI",
                             "NotifyLv3", "LoadUI", "DarkFrame", "CoverPanel", "EmptyMask"}) {
        engine::SceneObject::Create(name, &root.GetTransform()).Add<engine::RectTransform>();
    }
    root.GetTransform().FindChild("CoverPanel")->Owner().Add<engine::Image>();
    root.GetTransform().FindChild("EmptyMask")->Owner().Add<EmptyMaskAutoSet>();
}

class WindowEnvironment : public testing::Environment {
public:
    void SetUp() override {
        engine::Time::Start(1 / 30.0f);
        UseFileKey();
        engine::DescribeEngine();
        DescribeCore();
        DescribeResource();
        DescribeScript();
        DescribeWindows();
        const Package package({{kScripts + "Manager/other_data.velt3d/GameDataLoad.lua", kData}});
        GameDataLoad::Instance().GameDataLoadTab();
        RunScript("LanguageMnager = {Get = function(id) return 'text ' .. id end}");
        Doors::managers = [] {
            return std::vector<IManager*>{&UIController::Instance(), &UIAsyncManager::Instance()};
        };
        GameManager::Instance().Init();
        MakeRoot();
    }
};

const auto* const environment = testing::AddGlobalTestEnvironment(new WindowEnvironment);

}  // namespace
}  // namespace game
