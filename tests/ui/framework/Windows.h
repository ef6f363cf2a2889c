#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "core/events/EventConnLua.h"
#include "core/frame/GameManager.h"
#include "core/frame/GameStateMgr.h"
#include "engine/base/Log.h"
#include "tests/script/Scripts.h"
#include "ui/framework/WindowDoors.h"
#include "ui/framework/windows/UIMgr.h"

namespace game {

inline const std::string kWindowScript = R"(
function OnShow(params) _G.heard = _G.heard .. uiNameIdx .. "(" .. table.concat(params or {}, ",") .. ") " end
function OnHide() _G.heard = _G.heard .. "-" .. uiNameIdx .. " " end
)";

/// What the packer takes for a window of that number; the scripts know it by its number alone.
inline Package::Files WindowFiles(int number, const std::string& script = kWindowScript) {
    const std::string name = "W" + std::to_string(number);
    return {{"hot_fix_file/ResFile/" + name + ".json",
             R"({"components": [{"class": "LuaComponent", "filePath": "LuaLogic/)" + name +
                 R"(.lua"}, {"class": "LuaUI"}]})"},
            {kScripts + name + ".lua", script}};
}

/// The user interface with nothing open, and the windows 2 and 10 to 14 in the package.
struct WindowsTest : testing::Test {
    explicit WindowsTest(const Package::Files& more = {}) : package(With(more)) {
        windows.ClearStackUI();
        RunScript("heard = ''");
        WindowDoors::notice = decltype(WindowDoors::notice)::Closure(
            [this](const std::string& text) { notices.push_back(text); });
    }
    ~WindowsTest() override {
        GameStateMgr::setState(GameState::InGame);
        for (BaseUI* window : windows.GetAllUIs()) windows.KillWindow(window->uiNameIdx());
        RunFrames();
    }

    static Package::Files With(const Package::Files& more) {
        Package::Files files = more;
        for (const int number : {2, 10, 11, 12, 13, 14}) {
            for (auto& file : WindowFiles(number)) files.push_back(std::move(file));
        }
        return files;
    }

    std::string Shown() const {
        std::string list;
        for (const auto& [number, window] : windows.GetAllShow()) {
            EXPECT_TRUE(window->IsShow()) << number;
            list += std::to_string(number) + " ";
        }
        return list;
    }
    std::string Heard() { return RunScript("local all = heard heard = '' return all").Text(); }

    static engine::Args List(engine::ValueList values) {
        return std::make_shared<engine::ValueList>(std::move(values));
    }

    const Package package;
    UIMgr& windows = UIMgr::Instance();
    std::vector<std::string> notices;
    engine::LogCapture log;
};

}  // namespace game
