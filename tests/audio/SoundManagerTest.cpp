#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "audio/AudioClipManager.h"
#include "audio/AudioSourceID.h"
#include "audio/Bindings.h"
#include "audio/SoundDoors.h"
#include "audio/SoundManager.h"
#include "core/time/DelayedTaskMgr.h"
#include "core/time/TimeMgr.h"
#include "engine/asset/Bundle.h"
#include "engine/lua/Lua.h"
#include "engine/sound/SoundDevice.h"
#include "engine/sound/SoundListener.h"
#include "tests/core/Scrambled.h"
#include "tests/resource/Package.h"

namespace game {
namespace {

using engine::SceneObject;

constexpr int kFramesPerSecond = 64;

/// A file of silence; it plays like any other.
std::string Wav(int seconds) {
    const auto number = [](std::uint32_t value, int bytes) {
        std::string text;
        for (int i = 0; i < bytes; ++i) text += static_cast<char>(value >> 8 * i);
        return text;
    };
    constexpr std::uint32_t kRate = 8000;
    const std::uint32_t size = kRate * 2 * static_cast<std::uint32_t>(seconds);
    return "RIFF" + number(size + 36, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
           number(1, 2) + number(kRate, 4) + number(kRate * 2, 4) + number(2, 2) + number(16, 2) +
           "data" + number(size, 4) + std::string(size, '\0');
}

/// What the scripts know of a sound.
struct Sound {
    std::string clip;
    float rate = 1;
    float coolDown = 0.5f;
    float pause = 0;
};

class SoundManagerTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        persistentPath = engine::Device::PersistentPath();
        dataPath = engine::Device::DataPath();
        UseFileKey();
        engine::RegisterAssetKinds();
        DescribeAudio();
        DelayedTaskMgr::Instance().Init();
        // One for all: the client chooses the place of an internal bundle once.
        package = std::make_unique<Package>(
            Package::Files{{"hot_fix_file/ResFile/Sounds/Hit.wav", Wav(3)},
                           {"hot_fix_file/ResFile/Sounds/Bell.wav", Wav(3)},
                           {"hot_fix_file/ResFile/Sounds/Town.wav", Wav(30)},
                           {"hot_fix_file/ResFile/Sounds/Wood.wav", Wav(30)},
                           {"InternalRes/Sounds.velt3d/OP_01.wav", Wav(10)}});
    }
    static void TearDownTestSuite() {
        package.reset();
        engine::Device::SetPaths(persistentPath, dataPath);
        engine::Time::Start();
    }

    SoundManagerTest() {
        engine::Time::Start(1.0f / kFramesPerSecond);
        engine::SoundDevice::NextFrame();
        SoundDoors::scriptData =
            engine::Delegate<DataPacket::Pointer(const std::string&, const SoundDoors::Fill&)>::
                Closure([this](const std::string& query, const SoundDoors::Fill& fill) {
                    return Answer(query, fill);
                });
        SoundDoors::playerPosition =
            engine::Delegate<engine::Vector3()>::Closure([] { return engine::Vector3(3, 0, 4); });
        sounds.CanPlayBGM = sounds.CanPlayScene = true;
        sounds.volume = sounds.BgmVolume = 1;
    }
    ~SoundManagerTest() override {
        sounds.DelAllBGM(0);
        sounds.StopAudio();
        sounds.UnloadRuntimeClips();
        Run(10);
        SoundDoors::scriptData = nullptr;
        SoundDoors::playerPosition = nullptr;
    }

    DataPacket::Pointer Answer(const std::string& query, const SoundDoors::Fill& fill) const {
        auto packet = std::make_shared<DataPacket>();
        fill(*packet);
        if (query == "CheckSoundState") {
            const bool mayGo = packet->GetString(0) != kept;
            packet->Clear();
            packet->SetBool(mayGo);
            return packet;
        }
        const auto known = table.find(packet->GetInt(0));
        if (known == table.end()) return nullptr;
        const Sound& sound = known->second;
        packet->Clear();
        if (query == "getMapsSoundsPath") packet->SetString(sound.clip);
        if (query == "GetSoundVolRate") packet->SetFloat(sound.rate);
        if (query == "GetSoundCoolDown") packet->SetFloat(sound.coolDown);
        if (query == "gdSoundData") packet->SetFloat(sound.pause);
        return packet;
    }

    static void Run(float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * kFramesPerSecond); ++i) {
            engine::Time::NextFrame();
            engine::SoundDevice::NextFrame();
            engine::World::RunStarts();
            Updater::Instance().OnUpdate();
            engine::World::RunFrame();
            engine::World::RunDestructions();
            engine::FreeBuried();
        }
    }

    /// The clips that can be heard, by their names, and how loud they are.
    static std::map<std::string, float> Heard() {
        std::map<std::string, float> heard;
        for (const engine::Sounding& sound : engine::SoundDevice::All()) {
            if (sound.loudness > 0) heard[sound.clip->Name()] += sound.loudness;
        }
        for (auto& [name, loudness] : heard) loudness = std::round(loudness * 1000) / 1000;
        return heard;
    }
    using Loudness = std::map<std::string, float>;

    // Of the other tests in this program.
    static inline std::string persistentPath;
    static inline std::string dataPath;
    static inline std::unique_ptr<Package> package;
    const std::map<int, Sound> table = {
        {1, {"Sounds/Hit"}},        {2, {"Sounds/Hit", 0.5f}},  // the same clip
        {3, {"Sounds/Bell", 0.5f}}, {4, {"Sounds/Missing"}},       {5, {"Sounds/Town"}},
        {6, {"Sounds/Wood", 0.5f}}, {7, {"Sounds/Town", 1, 0, 4}},
    };
    std::string kept;
    SoundManager& sounds = SoundManager::Instance();
};

TEST_F(SoundManagerTest, AClipSoundsOncePerCoolDown) {
    sounds.PlaySound(1, false, 1);
    sounds.PlaySound(1, false, 1);
    sounds.PlaySound(2, false, 5);  // on another channel
    sounds.PlaySound(2, true, 5);
    sounds.PlaySound(4, false, 1);
    EXPECT_EQ(Heard(), (Loudness{{"Hit", 1}}));
    Run(0.6f);
    sounds.PlaySound(2, true, 5);
    sounds.PlaySound(2, true, 5);  // cuts itself off, and has started no cool-down
    sounds.PlaySound(1, false, 1);
    EXPECT_EQ(Heard(), (Loudness{{"Hit", 2.5f}}));
}

TEST_F(SoundManagerTest, AStoppedChannelSoundsAgain) {
    sounds.PlaySound(3, true, 1);
    EXPECT_EQ(Heard(), (Loudness{{"Bell", 0.5f}}));
    sounds.StopSound(eSoundType::UI);
    EXPECT_EQ(Heard(), Loudness());
    sounds.PlaySound(1, true, 1);
    EXPECT_EQ(Heard(), (Loudness{{"Hit", 1}}));
    sounds.StopMutualSound(eSoundType::UI);
    EXPECT_EQ(Heard(), Loudness());

    sounds.PlaySound(3, false, 2);
    sounds.changeSoundValue(0.6f);  // by the rate of the last one
    EXPECT_FLOAT_EQ(sounds.volume, 0.3f);
    sounds.RefSoundSet(false);
    sounds.StopAudio();
    sounds.PlaySound(1, false, 2);
    EXPECT_EQ(Heard(), Loudness());
}

TEST_F(SoundManagerTest, SceneSoundsAreHeardFromThePlayersPlace) {
    SceneObject& bell = SceneObject::Create("Bell");
    bell.GetTransform().SetPosition({3, 0, 5});
    SceneObject& gone = SceneObject::Create("Gone");
    sounds.AddSceneSound(&gone, 1, false, 1, 500);
    sounds.AddSceneSound(&bell, 3, false, 2, 500);
    engine::DestroyNow(&gone);
    sounds.volume = 0.5f;
    Run(0.5f);
    EXPECT_EQ(sounds.SoundRoot().GetTransform().Position(), engine::Vector3(3, 0, 4));
    EXPECT_FLOAT_EQ(bell.Get<engine::SoundSource>()->Volume(), 0.25f);
    EXPECT_EQ(Heard(), (Loudness{{"Bell", 0.125f}}));
    sounds.ForceMuteSceneSound(true);
    EXPECT_EQ(Heard(), Loudness());
    sounds.ForceMuteSceneSound(false);
    EXPECT_EQ(Heard().size(), 1u);

    // The end of a session drops all timers. The ear follows again as soon as something plays.
    TimeMgr::Instance().clear();
    sounds.SoundRoot().GetTransform().SetPosition({});
    Run(0.5f);
    EXPECT_EQ(sounds.SoundRoot().GetTransform().Position(), engine::Vector3(3, 0, 4));
    engine::DestroyNow(&bell);
}

TEST_F(SoundManagerTest, TheLastTrackThatWasAskedForPlays) {
    const struct {
        const char* name;
        void (*ask)(SoundManager& sounds);
        Loudness heard;
    } cases[] = {
        {"the first one", [](SoundManager& s) { s.AddBgm(5); }, {{"Town", 1}}},
        {"the same again", [](SoundManager& s) { s.AddBgm(5); }, {{"Town", 1}}},
        {"another one, by its own rate", [](SoundManager& s) { s.AddBgm(6); }, {{"Wood", 0.5f}}},
        {"two at once",
         [](SoundManager& s) {
             s.AddBgm(6);
             s.AddBgm(5);
         },
         {{"Town", 1}}},
        {"back before the other one has come",
         [](SoundManager& s) {
             s.AddBgm(6);
             s.AddBgm(5);
         },
         {{"Town", 1}}},
        {"one that is missing", [](SoundManager& s) { s.AddBgm(4); }, {}},
        {"back from silence", [](SoundManager& s) { s.AddBgm(5); }, {{"Town", 1}}},
        {"one that is just going",
         [](SoundManager& s) {
             s.DelBgm(5, 1);
             s.AddBgm(5);
         },
         {{"Town", 1}}},
        {"after the end of a session",
         [](SoundManager& s) {
             s.UnloadRuntimeClips();
             s.AddBgm(5);
         },
         {{"Town", 1}}},
        {"without music", [](SoundManager& s) { s.RefBgmSet(false); }, {}},
        {"another one without music", [](SoundManager& s) { s.AddBgm(6); }, {}},
        {"with music", [](SoundManager& s) { s.RefBgmSet(true); }, {{"Wood", 0.5f}}},
        {"another volume", [](SoundManager& s) { s.ChangeBgmValue(0.4f); }, {{"Wood", 0.2f}}},
        {"none", [](SoundManager& s) { s.DelAllBGM(1); }, {}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        c.ask(sounds);
        Run(3);
        EXPECT_EQ(Heard(), c.heard);
    }
}

TEST_F(SoundManagerTest, TracksFadeOutAndRestBeforeTheyStartAgain) {
    const auto loudness = [] {
        const Loudness heard = Heard();
        return heard.empty() ? 0 : heard.begin()->second;
    };
    sounds.AddBgm("InternalRes/Sounds/OP_01");
    Run(1);
    sounds.AddBgm("InternalRes/Sounds/OP_01");  // the login window wants the same one
    Run(7.5f);
    EXPECT_FLOAT_EQ(loudness(), 1);
    Run(1);  // the last of its ten seconds
    EXPECT_GT(loudness(), 0);
    EXPECT_LT(loudness(), 0.9f);
    Run(1);
    EXPECT_EQ(loudness(), 0);
    Run(3);
    EXPECT_FLOAT_EQ(loudness(), 1);
    Run(11);  // and once more
    EXPECT_FLOAT_EQ(loudness(), 1);
}

TEST_F(SoundManagerTest, TheSameTrackRepeatsAgainAfterASessionCleanUp) {
    sounds.AddBgm("InternalRes/Sounds/OP_01");
    Run(4);
    TimeMgr::Instance().clear();
    sounds.UnloadRuntimeClips();
    sounds.AddBgm("InternalRes/Sounds/OP_01");
    Run(17);  // in the middle of the second pass
    EXPECT_EQ(Heard(), (Loudness{{"OP_01", 1}}));
}

TEST_F(SoundManagerTest, ObjectsBringTheirSounds) {
    const struct {
        bool isMapSound;
        float delay;
        bool isHeardAtOnce;
        bool isHeardLater;
    } cases[] = {{true, 2, true, true}, {false, 0, true, true}, {false, 2, false, true}};
    for (const auto& c : cases) {
        for (const bool isDestroyed : {false, true}) {
            SceneObject& object = SceneObject::Create("Bell");
            object.SetActive(false);
            AudioSourceID& sound = object.Add<AudioSourceID>();
            sound.ID = 3;
            sound.MapSound = c.isMapSound;
            sound.DelayTime = c.delay;
            object.SetActive(true);
            EXPECT_EQ(!Heard().empty(), c.isHeardAtOnce);
            Run(1);
            const engine::Handle<SceneObject> alive(&object);
            if (isDestroyed) engine::DestroyNow(&object);
            Run(1.5f);
            EXPECT_EQ(!Heard().empty(), c.isHeardLater && !(isDestroyed && !c.isHeardAtOnce));
            sounds.StopAudio();
            engine::DestroyNow(alive.get());
        }
    }
}

TEST_F(SoundManagerTest, ClipsThatTheScriptsKeepStayLoaded) {
    AudioClipManager& clips = AudioClipManager::Instance();
    const engine::Handle<engine::SoundClip> hit = clips.GetClip("Sounds/Hit");
    const engine::Handle<engine::SoundClip> bell = clips.GetClip("Sounds/Bell");
    EXPECT_EQ(clips.GetClip("Sounds/Missing"), nullptr);
    kept = "Sounds/Bell";
    clips.ClearAll();
    EXPECT_FALSE(hit);
    EXPECT_TRUE(bell);
    EXPECT_EQ(clips.GetClip("Sounds/Bell"), bell.get());
    EXPECT_NE(clips.GetClip("Sounds/Hit"), nullptr);
}

TEST_F(SoundManagerTest, ScriptsPlaySounds) {
    engine::Lua lua;
    lua.ExposeClasses("Core");
    lua.Run(R"(
        local sounds = Core.SoundManager.Instance
        sounds:PlaySound(1, false, 1)
        sounds:PlaySound(3, 0.5, 0.1, false, 2)
        sounds:AddBgm(5)
        sounds:AddBgm("InternalRes/Sounds/OP_01", true, 0.5, 0)
        sounds.BgmVolume = 0.25
    )",
            "test");
    Run(1.5f);
    EXPECT_EQ(Heard(), (Loudness{{"Bell", 0.25f}, {"Hit", 1}, {"OP_01", 0.5f}}));
    EXPECT_EQ(sounds.BgmVolume, 0.25f);
}

}  // namespace
}  // namespace game
