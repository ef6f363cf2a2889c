#include <fmt/format.h>

#include <filesystem>

#include "engine/system/Window.h"
#include "tests/ui/screens/frames/FramesTest.h"
#include "ui/screens/frames/BaseUI_MapFrame.h"

namespace game {
namespace {

/// A child panel that is a part of one large image.
std::pair<std::string, std::string> View(int index, const char* uvRect) {
    return {fmt::format("hot_fix_file/ResFile/W{}.json", index),
            fmt::format(R"({{"layer": "UI", "rect": "fill", "components": [{{"class": "LuaUI"}},
                {{"class": "RawImage", "uvRect": {},
                  "texture": {{"$asset": "Res/UI/BigImage/loading_town"}}}}]}})",
                        uvRect)};
}

struct MapFramePictures : FramesTest {
    MapFramePictures()
        : FramesTest({View(15, "[0.25, 0.3, 0.5, 0.4]"), View(16, "[0, 0.1, 1, 0.8]")},
                     /*isDrawn=*/true) {}

    static void Shoot(const std::string& name) {
        RunSeconds(0.6f);
        std::filesystem::create_directories("out/pictures");
        EXPECT_TRUE(engine::Window::SaveScreenshot("out/pictures/" + name + ".png"));
    }
};

TEST_F(MapFramePictures, BothViews) {
    RunScript(R"(tabs = {{"15", "Here", 1}, {"16", "World", 1}})");
    Open<BaseUI_MapFrame>(32);
    Shoot("map_frame_here");
    Tap(32, "Frame/Flip");
    Shoot("map_frame_world");
    EXPECT_TRUE(windows.GetUI(16)->IsShow());
    Tap(32, "Frame/Close");
    EXPECT_FALSE(IsShown(32));
}

}  // namespace
}  // namespace game
