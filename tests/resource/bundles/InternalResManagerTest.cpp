#include <gtest/gtest.h>

#include "core/config/AppConst.h"
#include "engine/asset/Asset.h"
#include "engine/base/Log.h"
#include "resource/bundles/InternalResManager.h"
#include "resource/bundles/ResourceLoadAsync.h"
#include "tests/resource/Package.h"

namespace game {
namespace {

TEST(InternalResManager, BundlesAreThereBeforeAnyTable) {
    const Package package({{"InternalRes/Prefab.velt3d/Box.txt", "box"},
                           {"InternalRes/Prefab.velt3d/Panel.txt", "panel"},
                           {"InternalRes/Text.txt", "packaged"},
                           {"InternalRes/Note.txt", "packaged"},
                           {"InternalRes/Font.txt", "font"}});
    HotFixFileTableManager::Instance().SetLocalInfo(nullptr);
    const TemporaryFolder& folder = package.Folder();
    std::string downloaded = folder.Read("out/InternalRes/Text.velt3d");
    downloaded.replace(downloaded.size() - 8, 8, "download");
    folder.Write("data/quennadrel/hot_fix_file/InternalRes/Text.velt3d", downloaded);

    auto& manager = InternalResManager::Instance();
    const auto load = [&](const char* path, int layer, bool isCompUnload = false) {
        const auto* text = dynamic_cast<const engine::TextAsset*>(
            manager.LoadBundle(path, layer, false, isCompUnload));
        return text != nullptr ? std::string(text->Bytes()) : "nothing";
    };
    EXPECT_EQ(load("InternalRes/Prefab/Box", 1), "box");
    EXPECT_EQ(load("InternalRes\\Prefab\\Panel", 1), "panel");
    EXPECT_EQ(load("InternalRes/Text", 0, true), "download");
    EXPECT_EQ(manager.LoadBundle("InternalRes/Font", 0, true, false), nullptr);
    manager.SetDontUnload("InternalRes/Font");
    engine::LogCapture log;
    folder.Write("data/quennadrel/hot_fix_file/InternalRes/Note.velt3d", downloaded.substr(0, 30));
    EXPECT_EQ(load("InternalRes/Note", 0, true), "packaged") << "the downloaded copy is damaged";
    EXPECT_EQ(load("InternalRes/../../secret", 0), "nothing");
    EXPECT_FALSE(log.Take().empty());

    manager.UnloadAllBundle();
    EXPECT_EQ(package.Opened(), std::vector<std::string>{folder / "out/InternalRes/Font.velt3d"});
}

TEST(InternalResManager, ALoadInStepsPutsThePackageInThePlaceOfADamagedCopy) {
    const Package package({{"InternalRes/Sounds.velt3d/Song.txt", "packaged"}});
    package.Folder().Write("data/quennadrel/hot_fix_file/InternalRes/Sounds.velt3d", "damaged");
    engine::LogCapture log;
    std::string answers;
    const auto note = [&](engine::Object* asset) {
        const auto* text = dynamic_cast<const engine::TextAsset*>(asset);
        answers += text != nullptr ? text->Bytes() : "nothing";
    };
    for (const char* name : {"InternalRes/Sounds/Song", "InternalRes/Sounds/None"}) {
        InternalResManager::Instance().StepLoadBundle(
            name, 1, engine::Delegate<void(engine::Object*)>::Closure(note));
    }
    EXPECT_EQ(answers, "");
    RunFrames(10);
    EXPECT_EQ(answers, "packagednothing");
    EXPECT_FALSE(log.Take().empty());
}

TEST(ResourceLoadAsync, AnswersInTheOrderOfAsking) {
    const Package package({{"Resources/Bumps/stone.txt", ""}, {"Resources/Bumps/wood.txt", ""}});
    engine::LogCapture log;
    std::string answers;
    for (const char* name : {"Bumps/wood", "Bumps/none", "Bumps/stone"}) {
        const auto note = [&](const std::string& asked, engine::Object* asset, const AssetCallback&,
                              const std::shared_ptr<VarStore>&) {
            answers += asked + (asset != nullptr ? " " : " is missing ");
        };
        ResourceLoadAsync::Instance().Load(
            name, ResourceLoadAsync::OnResourceLoadCallBack::Closure(note));
    }
    RunFrames(10);
    EXPECT_EQ(answers, "Bumps/wood Bumps/none is missing Bumps/stone ");
}

TEST(HotFixFileTable, EachCopyGoesToItsPlace) {
    const Package package({{"hot_fix_file/A.txt", ""}});
    auto& tables = HotFixFileTableManager::Instance();
    const auto packaged = tables.LocalInfo();
    package.Folder().Write("data/quennadrel/Down/hot_fix_file.ver.velt3d",
                           package.Folder().Read("out/hot_fix_file.ver.velt3d"));
    int loaded = 0;
    const auto count = engine::Action::Closure([&] { ++loaded; });
    const std::string name = AppConst::HotFixFileName;
    tables.ThreadInit(count, true,
                      AppConst::GetWWWLoadPath(AppConst::streamingPath() + name, true));
    RunFrames(6);
    EXPECT_NE(tables.LocalInfo(), packaged);
    EXPECT_EQ(tables.DownInfo(), nullptr);
    tables.ThreadInit(count, true,
                      AppConst::GetWWWLoadPath(AppConst::LocalDownPath() + name, false));
    RunFrames(6);
    EXPECT_EQ(loaded, 2);
    ASSERT_NE(tables.DownInfo(), nullptr);
    EXPECT_TRUE(tables.DownInfo()->IsContainBundle("A.velt3d"));
    tables.ResetInfo();
    EXPECT_EQ(tables.LocalInfo(), tables.DownInfo());
    tables.SetDownInfo(nullptr);
}

}  // namespace
}  // namespace game
