#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "core/frame/GameStateMgr.h"
#include "core/time/TimeMgr.h"
#include "engine/Bindings.h"
#include "engine/base/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "resource/Bindings.h"
#include "script/Bindings.h"
#include "tests/script/Scripts.h"
#include "ui/framework/Bindings.h"
#include "ui/framework/notice/NotifyMgr.h"
#include "ui/framework/windows/EmptyMaskAutoSet.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/screens/Bindings.h"
#include "ui/screens/notice/NoticeChannels.h"

namespace game {

/// The user interface without any window: which ones were asked for is noted in the scripts' list
/// `asked`. Texts are their numbers.
struct ScreenTest : testing::Test {
    static void SetUpTestSuite() {
        static const bool isMade = (MakeAll(), true);
        ASSERT_TRUE(isMade);
    }
    ScreenTest() {
        engine::Time::Start(1 / 30.0f);  // other tests have steps of their own
        GameStateMgr::setState(GameState::Login);
        Notices();
        Asked();
    }

    static engine::Args List(engine::ValueList values) {
        return std::make_shared<engine::ValueList>(std::move(values));
    }

    static std::string Asked() {
        return RunScript("local all = table.concat(asked, ' ') asked = {} return all").Text();
    }

    /// The lines that appear in the middle of the screen until nothing moves any more.
    static std::string Notices() {
        std::string told, last;
        const engine::Transform& lines =
            engine::SceneObject::Find("UIRoot/NotifyLv2/Function/Text")->GetTransform();
        for (int frame = 0; frame < 90; ++frame) {
            RunFrames();
            for (std::size_t i = 0; i < lines.ChildCount(); ++i) {
                const engine::SceneObject& line = lines.Child(i)->Owner();
                const std::string text = line.Get<engine::Label>()->Content();
                if (line.ActiveSelf() && told.find(text) == std::string::npos) told += text + ";";
            }
        }
        NotifyMgr::Instance().clear();
        return told;
    }

private:
    static void MakeAll() {
        engine::DescribeEngine();
        DescribeResource();
        DescribeScript();
        DescribeWindows();
        DescribeScreens();
        engine::SceneObject& root = engine::SceneObject::Create("UIRoot");
        root.KeepAcrossScenes();
        for (const char* name : {"FirstUI", "NotifyLv1", "SecondUI", "NotifyLv2", "PopWindowUI",
                                 "NotifyLv3", "LoadUI", "DarkFrame", "CoverPanel", "EmptyMask"}) {
            engine::SceneObject::Create(name, &root.GetTransform()).Add<engine::RectTransform>();
        }
        root.GetTransform().FindChild("CoverPanel")->Owner().Add<engine::Image>();
        root.GetTransform().FindChild("EmptyMask")->Owner().Add<EmptyMaskAutoSet>();
        RunScript(R"(
            asked = {}
            LanguageMnager = {Get = function(id) return "text " .. id end}
            ColorManager = {GetColorX = function() return Core.Color(1, 1, 1, 1) end}
        )");
        const engine::Value data = RunScript(R"(
            local function answer() return Core.GameDataLoad.Data end
            return {
                getUIData = function(arguments)
                    local id = arguments:GetInt(0)
                    -- The main window is asked for where nothing else is left.
                    if id ~= 2 then asked[#asked + 1] = id end
                end,
                getNotification = function(arguments)
                    local id = arguments:GetInt(0)
                    return answer():SetInt(1):SetString("error " .. id)
                end,
                onGameVersion = function() return answer():SetString("1") end,
                onGetMapType = function() return answer():SetInt(1) end,
                GetLoadingTip = function() return answer():SetString("a tip") end,
            })");
        GameDataLoad::Instance().SetGameDataLoadTab(*data.If<std::shared_ptr<engine::LuaTable>>());
        // The template of a line is loaded once, for the whole run.
        const Package package(
            {{"hot_fix_file/ResFile/UI/UIComponentPrefab/NoticeFunction.json", R"({
            "components": [{"class": "RectTransform"}, {"class": "Image"}],
            "children": [{"components": [{"class": "RectTransform"}, {"class": "Label"}]}]})"}});
        NotifyMgr::makeChannel.Set(&MakeNoticeChannel);
        NotifyMgr::Instance();
    }
};

}  // namespace game
