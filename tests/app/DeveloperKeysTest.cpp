#include <gtest/gtest.h>

#include "core/util/QFileUtils.h"
#include "engine/ui/Label.h"
#include "script/hotfix/HotfixBase.h"
#include "script/lua/LuaComponent.h"
#include "script/queries/LanguageMnager.h"
#include "tests/support/ClientTest.h"
#include "tests/support/Scripts.h"
#include "ui/framework/windows/UINameEnum.h"

namespace game {
namespace {

class DeveloperKeys : public ClientTest {
protected:
    DeveloperKeys() : ClientTest(Stage::NotStarted, Module("First")) {}

    /// The sample's module, with a class in the place of its listeners.
    static Files Module(const std::string& className) {
        return {{"hot_fix_file/Res/Code/Listeners.part.lua",
                 "function PutListeners() end class('Hotfix." + className + "')"}};
    }

    /// Starts, packs another module, and presses both keys.
    void RepackAndPress() {
        Start();
        FinishStartUp();
        LuaComponent::luaEnv().Run(
            "local reload = overloaded function overloaded() reloaded = true reload() end", "test");
        Repack(Module("Second"));
        Press({"F4"});
        Press({"F5"});
    }

    static std::string Source(const std::string& path) {
        return std::string(QFileUtils::GetByteFromPath("sample/" + path).View());
    }

    static bool WereScriptsReloaded() {
        return !LuaComponent::GetLuaVariables("reloaded").IsNull();
    }
};

TEST_F(DeveloperKeys, ReloadARepackedModuleAndTheScripts) {
    options.developer = true;
    RepackAndPress();
    EXPECT_NO_THROW(HotfixBase::Instance().appDomain()->GetType("Hotfix.Second"));
    EXPECT_TRUE(WereScriptsReloaded());
}

// Entering the game closes the bundles, but keeps what was read from them.
TEST_F(DeveloperKeys, ReloadTheTextsInTheGame) {
    options.developer = true;
    Start();
    FinishStartUp();
    EnterGame();
    const std::string texts = kScripts + "Language/en.velt3d/Items.lua";
    std::string source = Source(texts);
    source.insert(source.find('{') + 1, "[1234567] = 'new',");
    Repack({{texts, source}});
    Press({"F5"});
    EXPECT_EQ(LanguageMnager::Get(1234567), "new");
}

TEST_F(DeveloperKeys, LeaveATableWithAMistakeAsItWas) {
    options.developer = true;
    Start();
    FinishStartUp();
    const std::string sounds = kScripts + "Data.velt3d/Sounds.lua";
    const std::string texts = kScripts + "Language/en.velt3d/Items.lua";
    RunScript("sounds = require('LuaLogic/Data/Sounds')");
    Repack({{sounds, "return nothing.there"}, {texts, "nothing.there() " + Source(texts)}});
    Press({"F5"});
    EXPECT_EQ(TakeErrors().size(), 2u);
    EXPECT_EQ(LanguageMnager::Get(82249), "OK");
    EXPECT_NE(Eval("next(sounds)"), "");

    Repack({{sounds, "return {mended = true}"}, {texts, Source(texts)}});
    Press({"F5"});
    EXPECT_EQ(Eval("sounds.mended"), "True");
}

TEST_F(DeveloperKeys, OpenAWindowAsItWasAfterMistakesInIt) {
    options.developer = true;
    Start();
    FinishStartUp();
    EnterGame();
    RunScript("OpenWindow('TipsPopPanel', 501, {})");
    const int tip = UINameEnum::TipsPopPanel;
    const std::string name = Find(tip, "Frame/Title/Text").Get<engine::Label>()->Content();
    ASSERT_NE(name, "");
    const std::string module = kScripts + "Window.velt3d/ItemTip.lua";
    const std::string window = "hot_fix_file/ResFile/UI/Pop/TipsPopPanel.json";
    const std::string script = Source(module);
    const struct {
        const char* name;
        std::string module;
        std::string window;
    } mistakes[] = {
        {"the module does not run", "error('mistake')", Source(window)},
        {"it fails to show", script + "function OnShow() error('mistake') end", Source(window)},
        {"it fails to hide", script + "function OnHide() error('mistake') end", Source(window)},
        {"the template is no window", script, "{}"}};
    for (const auto& mistake : mistakes) {
        SCOPED_TRACE(mistake.name);
        Repack({{module, mistake.module}, {window, mistake.window}});
        Press({"F5"});
        Press({"F5"});
        EXPECT_FALSE(TakeErrors().empty());
        Repack({{module, script}, {window, Source(window)}});
        Press({"F5"});
        TakeErrors();  // of the old module's end
        ASSERT_TRUE(IsShown(tip));
        EXPECT_EQ(Find(tip, "Frame/Title/Text").Get<engine::Label>()->Content(), name);
    }
}

TEST_F(DeveloperKeys, LeaveTheWayBackAsItWas) {
    options.developer = true;
    Start();
    FinishStartUp();
    const std::string title = ShownWindows();
    RunScript("OpenWindow('SystemSettingsWindowUI')");
    Press({"F5"});
    Press({"Escape"});
    EXPECT_EQ(ShownWindows(), title);

    EnterGame();
    // The chat is loaded first, but covers the list of heroes.
    RunScript(R"(
        OpenWindow('ChatWindowUI') CloseWindow('ChatWindowUI')
        OpenWindow('RankListWindowUI') OpenWindow('ChatWindowUI') OpenWindow('BagSysWindowUI'))");
    Press({"F5"});
    for (const int shown : {UINameEnum::BagSysWindowUI, UINameEnum::ChatWindowUI,
                            UINameEnum::RankListWindowUI, UINameEnum::InGameUI}) {
        EXPECT_EQ(ShownWindows(), std::to_string(shown) + " ");
        if (shown != UINameEnum::InGameUI) Press({"Escape"});
    }
}

TEST_F(DeveloperKeys, ReloadNothingForAPlayer) {
    RepackAndPress();
    EXPECT_NO_THROW(HotfixBase::Instance().appDomain()->GetType("Hotfix.First"));
    EXPECT_FALSE(WereScriptsReloaded());
}

}  // namespace
}  // namespace game
