#include <gtest/gtest.h>

#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "engine/base/Log.h"
#include "resource/bundles/SandBoxResManager.h"
#include "tests/resource/Package.h"

namespace game {
namespace {

TEST(SandBoxResManager, TheListOutlivesTheProcess) {
    const Package package({});
    const TemporaryFolder& folder = package.Folder();
    const std::string list = "data/quennadrel/res_list.txt";
    auto& downloads = SandBoxResManager::Instance();
    int parsed = 0;
    const auto count = EventHandler::Closure([&] { ++parsed; });
    EventManager::Instance().RegistEvent(EventNameDefine::EVENT_PARSE_SAND_BOX_FILE, "test", count);
    const auto read = [&] {
        const int before = parsed;
        downloads.Init();
        RunFrames(3);
        EXPECT_EQ(parsed, before + 1);
    };

    {
        folder.Write("data/quennadrel", "in the way of the folder");
        const engine::LogCapture log;
        read();
        std::filesystem::remove(folder / "data/quennadrel");
    }
    read();
    EXPECT_TRUE(std::filesystem::exists(folder / list));
    EXPECT_EQ(downloads.GetSandBoxFileNum(), 0);

    downloads.Add({"A.velt3d", "Res/B.velt3d"});
    downloads.Add({"A.velt3d", "C.velt3d"});
    EXPECT_EQ(folder.Read(list), "A.velt3d\nRes/B.velt3d\nA.velt3d\nC.velt3d\n");
    downloads.ResetData({});
    folder.Write(list, "\xEF\xBB\xBF" + folder.Read(list) + "\n../../out\n/etc/passwd\n");
    read();
    EXPECT_EQ(downloads.GetSandBoxFileNum(), 3);
    EXPECT_EQ(downloads.GetWWWLoadResPath("A.velt3d"),
              "file:///" + folder.Path() + "/data/quennadrel/hot_fix_file/A.velt3d");
    EXPECT_EQ(downloads.GetWWWLoadResPath("D.velt3d"),
              "jar:file://" + folder.Path() + "/out!/assets/hot_fix_file/D.velt3d");

    downloads.ResetData({"D.velt3d"});
    downloads.ResetFile();
    EXPECT_EQ(folder.Read(list), "D.velt3d\n");

    // Cleared while it is being read.
    downloads.Init();
    downloads.ClearAllData();
    RunFrames(3);
    EXPECT_EQ(downloads.GetSandBoxFileNum(), 0);
    EXPECT_FALSE(std::filesystem::exists(folder / list));
    EventManager::Instance().RemoveEvent(EventNameDefine::EVENT_PARSE_SAND_BOX_FILE, "test", count);
}

}  // namespace
}  // namespace game
