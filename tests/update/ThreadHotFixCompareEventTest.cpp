#include <gtest/gtest.h>

#include "core/config/AppConst.h"
#include "core/util/QFileUtils.h"
#include "engine/system/Files.h"
#include "update/download/DownloadFailManager.h"
#include "update/download/ThreadHotFixCompareEvent.h"

namespace game {
namespace {

using Helper = ThreadHotFixCompareEventHelper;

HotFixFileTableManager::Info Table(const std::string& lines) {
    if (lines.empty()) return nullptr;
    return std::make_shared<const HotFixFileTableInfo>("header\n" + lines);
}

/// The bundles that are to be downloaded, and their size: "a b 30".
std::string Compared(Helper::Input input) {
    std::string found;
    Helper& helper = Helper::Instance();
    helper.SetData(std::move(input), Helper::CallBack::Closure([&](const Helper::Result& diff) {
                       for (const std::string& path : diff.value().bundles) found += path + " ";
                       found += std::to_string(diff->bytes);
                   }));
    EXPECT_TRUE(helper.OnUpdateCheck()) << "nothing is known yet";
    ThreadHotFixCompareEvent worker;
    EXPECT_TRUE(worker.OnUpdate());
    EXPECT_FALSE(worker.OnUpdate()) << "it compares once";
    EXPECT_FALSE(helper.OnUpdateCheck());
    return found;
}

TEST(ThreadHotFixCompareEvent, FindsWhatHasToBeDownloaded) {
    const struct {
        const char* name;
        const char* local;
        const char* server;
        int applied;
        SandBoxResManager::Paths here;
        const char* record;
        const char* failed;
        const char* wanted;
    } cases[] = {
        {"the same", "a|1@10|0", "a|1@10|0", 1000, {}, "", "", "0"},
        {"changed and new, in the server's order",
         "a|1@10|0\nb|1@10|0",
         "c|1@5|0\nb|1@10|0\na|2@20|0",
         1000,
         {},
         "",
         "",
         "c a 25"},
        {"no table of its own", "", "a|1@10|0\nb|1@10|1", 1000, {}, "", "", "a b 20"},
        {"no size", "", "a|1@x|0", 1000, {}, "", "", "a 0"},
        {"failed before", "a|1@10|0", "a|1@10|0", 1000, {}, "", "a\na\n", "a 10"},
        {"comes with its pack", "a|1@10|4", "a|2@10|6", 3, {}, "", "", "0"},
        {"its pack is not here, but it is", "a|1@10|4", "a|2@10|6", 3, {"a"}, "", "", "a 10"},
        {"moved into a pack that is here", "a|1@10|5", "a|1@10|2", 3, {}, "", "", "a 10"},
        {"no pack counts as here yet", "a|1@10|5", "a|1@10|2", 1, {}, "", "", "0"},
        {"left the packs of all players", "a|1@10|1", "a|1@10|4", 3, {}, "", "", "a 10"},
        {"downloaded already", "a|1@10|0", "a|2@10|0", 3, {"a"}, "a|2\n", "", "0"},
        {"downloaded once, and gone", "a|1@10|0", "a|2@10|0", 3, {}, "a|2\n", "", "a 10"},
        {"downloaded in an older form", "a|1@10|0", "a|3@10|0", 3, {"a"}, "a|3\na|2\n", "", "a 10"},
        {"replaced by an update that was withdrawn",
         "a|1@10|0",
         "a|1@10|0",
         3,
         {"a"},
         "a|2\n",
         "",
         "a 10"},
        {"a record of nonsense",
         "a|1@10|0",
         "a|2@10|0",
         3,
         {"a"},
         "a\na|\n|2\na|2|2\n",
         "",
         "a 10"},
    };
    QFileUtils::CreateDir(AppConst::LocalDownPath());
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        engine::WriteFile(AppConst::LocalDownPath() + AppConst::HotFixDownName, c.record);
        DownloadFailManager::Instance().ClearFailFile();
        for (const char* name = c.failed; *name != '\0'; name += 2) {
            DownloadFailManager::Instance().AddFailFile(std::string(name, 1));
        }
        EXPECT_EQ(Compared({Table(c.local), Table(c.server), c.applied, c.here}), c.wanted);
    }
    DownloadFailManager::Instance().ClearFailFile();
    QFileUtils::DeleteFile(AppConst::LocalDownPath() + AppConst::HotFixDownName);
}

}  // namespace
}  // namespace game
