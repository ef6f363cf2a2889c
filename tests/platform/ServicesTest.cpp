#include <fmt/format.h>

#include <filesystem>
#include <thread>

#include "audio/SoundManager.h"
#include "core/config/AppConst.h"
#include "data/settings/SystemSetting.h"
#include "engine/asset/OwnedAsset.h"
#include "engine/draw/assets/Jpeg.h"
#include "engine/draw/assets/Texture.h"
#include "engine/system/Files.h"
#include "platform/services/CloudVoiceMgr.h"
#include "platform/services/JPGEncoder.h"
#include "platform/standin/LocalCrashAgent.h"
#include "tests/support/ClientTest.h"

namespace game {
namespace {

class VoiceTest : public ClientTest {
protected:
    VoiceTest() : ClientTest(Stage::NotStarted) {}

    void StartAs(Profile profile) {
        options.profile = profile;
        Start();
        FinishStartUp();
        RunScript(R"(
            heard = ""
            Core.EventConnLua.Instance:RegistEvent(50423, "test", function(packet)
                local kind = packet:GetInt(0)
                heard = heard .. kind .. (packet:GetBool(1) and "+" or "-")
                if kind == 5 then address = packet:GetString(3) end
            end))");
    }

    /// Returns the kinds of the answers since the last call, each with + or - for its success.
    static std::string Answers() {
        RunSeconds(0.2f);
        const std::string heard = Eval("heard");
        RunScript("heard = ''");
        return heard;
    }

    static CloudVoiceMgr& Voice() { return CloudVoiceMgr::Instance(); }
};

TEST_F(VoiceTest, AnswersSuccessAndFailureAndCleansUp) {
    StartAs(Profile::Phone);
    for (const char* id : {"12x", "-1", "4294967296"}) Voice().InitOsmerIMVoice(id, false, false);
    EXPECT_EQ(TakeErrors().size(), 3u);
    EXPECT_EQ(Answers(), "");

    Voice().InitOsmerIMVoice("4294967295", false, false);
    Voice().LoginVoice("77", "12");
    Voice().RecordStopVoice();
    EXPECT_EQ(Answers(), "0+1+2-3-4-");
    Voice().UploadFileVoice("nowhere.amr");
    Voice().DownLoadFileVoice("nowhere");
    Voice().RecordStartPlay("", "nowhere");
    EXPECT_EQ(Answers(), "5-6-7-");

    Voice().RecordStartVoice();
    RunSeconds(0.1f);
    Voice().RecordStopVoice();
    EXPECT_EQ(Answers(), "2+3+4+");
    const std::string folder = AppConst::LocalDownVideoPath();
    Voice().UploadFileVoice(std::filesystem::directory_iterator(folder)->path());
    EXPECT_EQ(Answers(), "5+");
    Voice().RecordStartPlay("", Eval("address"));
    EXPECT_EQ(Answers(), "7+");

    Voice().LogOutVoice();
    EXPECT_FALSE(std::filesystem::exists(folder));
}

TEST_F(VoiceTest, ADesktopOnlySwitchesTheSound) {
    StartAs(Profile::Desktop);
    Voice().InitOsmerIMVoice("", false, false);
    Voice().LoginVoice("77", "12");
    Voice().RecordStopVoice();
    EXPECT_EQ(Answers(), "");

    const bool& hasEffects = SoundManager::Instance().CanPlayScene;
    Voice().RecordSoundSet(false);
    EXPECT_FALSE(hasEffects);
    Voice().RecordSoundSet(true);
    EXPECT_TRUE(hasEffects);
    SystemSetting::SetInt(SettingFlagType::EffectsOn, 0, /*related_player=*/false);
    Voice().RecordSoundSet(true);
    EXPECT_FALSE(hasEffects);
}

using JPGEncoderTest = ClientTest;

TEST_F(JPGEncoderTest, ShrinksLargePicturesAndKeepsThemUpright) {
    const struct {
        int width, height, scaledWidth, scaledHeight;
    } cases[] = {{2400, 100, 1200, 50}, {80, 60, 80, 60}, {100, 2173, 55, 1199}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.width);
        engine::OwnedAsset<engine::Texture> picture;
        picture.Make("picture", c.width, c.height);
        for (int y = 0; y < c.height / 2; ++y) {
            for (int x = 0; x < c.width / 2; ++x) picture->SetPixel(x, y, {1, 0, 0, 1});
        }
        JPGEncoder::ImageCompress(engine::EncodeJpeg(*picture, 100), [&](const std::string& jpeg) {
            EXPECT_TRUE(picture->LoadImage(jpeg));
        });
        EXPECT_EQ(picture->Width(), c.scaledWidth);
        EXPECT_EQ(picture->Height(), c.scaledHeight);
        EXPECT_GT(picture->GetPixel(0, 0).r, 0.9f);
        EXPECT_LT(picture->GetPixel(0, c.scaledHeight - 1).r, 0.1f);
    }
    EXPECT_THROW(JPGEncoder::ImageCompress("no picture", [](const auto&) { ADD_FAILURE(); }),
                 std::runtime_error);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

[[gnu::noinline]] int Recurse(const volatile int* outer) {
    const volatile int depth = *outer + 1;
    return depth < 0 ? 0 : Recurse(&depth) + depth;
}

TEST(LocalCrashAgent, ReportsWhatEndsTheProcess) {
    const struct {
        void (*crash)();
        const char* cause;
    } cases[] = {
        {[] { std::thread([] { throw std::runtime_error("no oil"); }).join(); },
         "uncaught exception: no oil"},
        {[] { std::abort(); }, "signal: SIGABRT"},
        {[] {
             const int depth = 0;
             Recurse(&depth);
         },
         "signal: SIGSEGV"},
    };
    for (const auto& c : cases) {
        const TemporaryFolder folder;
        const auto run = [&] {
            LocalCrashAgent::Watch(folder / "crashes");
            LocalCrashAgent::SetValue("AppVersion", "7");
            c.crash();
        };
        EXPECT_DEATH(run(), "");
        const std::filesystem::directory_iterator reports(folder / "crashes");
        ASSERT_NE(reports, end(reports)) << c.cause;
        const std::string report(engine::ReadFile(reports->path())->View());
        EXPECT_TRUE(report.starts_with(fmt::format("{}\nAppVersion: 7\n", c.cause))) << report;
    }
}

}  // namespace
}  // namespace game
