#include <SDL.h>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sndfile.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <iterator>
#include <span>
#include <string>
#include <string_view>
#include <thread>
#include <utility>
#include <vector>

#include "engine/asset/Bundle.h"
#include "engine/asset/Template.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/sound/SoundDevice.h"
#include "engine/system/Window.h"
#include "tests/TemporaryFolder.h"
#include "tests/engine/Allocations.h"

namespace engine {
namespace {

// Divides evenly into the tenths of a second that files are written in (4800) and into the 64
// frames of a second (750).
constexpr int kRate = 48'000;

/// The bytes of a file in which every sample has the same value.
std::string File(int format, float seconds, int channels = 1, float value = 0.5f) {
    const TemporaryFolder folder;
    SF_INFO info{};
    info.samplerate = kRate;
    info.channels = channels;
    info.format = format;
    SNDFILE* file = sf_open((folder / "sound").c_str(), SFM_WRITE, &info);
    // One tenth of a second with the channels interleaved. The writing call below counts frames,
    // not samples, so its argument is the same for any number of channels.
    const std::vector<float> samples(static_cast<std::size_t>(channels * kRate / 10), value);
    // The margin of 0.01 absorbs rounding in the sum of tenths, so 0.5 seconds give five blocks
    // and not a sixth. Zero seconds give a file with a header and no sound.
    for (float done = 0; done < seconds - 0.01f; done += 0.1f) {
        sf_writef_float(file, samples.data(), kRate / 10);
    }
    // Closing completes the header and flushes the data, so it has to come before the file is read
    // back.
    sf_close(file);
    return folder.Read("sound");
}

constexpr int kWav = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
constexpr int kOgg = SF_FORMAT_OGG | SF_FORMAT_VORBIS;

/// A bundle "B" with the sound "a".
std::string BundleOf(const std::string& sound) {
    using namespace std::string_literals;
    std::string size(4, '\0');
    // Lowest byte first: a sound of 300 bytes, 0x12C, gives 0x2C, 1, 0, 0.
    for (std::size_t i = 0; i < 4; ++i) size[i] = static_cast<char>(sound.size() >> 8 * i);
    // The s suffix keeps the zero bytes inside the literal. Without it the text would end at the
    // first one.
    return "VELT\1\0\0\0\1\0B\1\0\0\0\1\0a\5\0sound"s + size + sound;
}

class SoundTest : public testing::Test {
protected:
    // Sources go before the clips they play, and the device closes last. A clip that a test has
    // destroyed itself is a null handle by now.
    ~SoundTest() override {
        World::Clear();
        for (const Handle<SoundClip>& clip : clips_) DestroyNow(clip.get());
        DeletePending();
        SoundDevice::Close();
    }

    SoundClip& Clip(float seconds, int channels = 1) {
        SoundClip& clip = Asset::Make<SoundClip>("clip", File(kWav, seconds, channels));
        // Remembered by handle, so the destructor can destroy clips that the world does not own.
        clips_.emplace_back(&clip);
        return clip;
    }

    static SoundSource& Source(Vector3 position = {}) {
        SceneObject& object = SceneObject::Create("source");
        object.GetTransform().SetPosition(position);
        return object.Add<SoundSource>();
    }

    /// A second is 64 frames.
    static void Run(int frames) {
        for (int i = 0; i < frames; ++i) {
            // The clock moves first, so the device sees the new time when it works out what has
            // finished.
            Time::NextFrame();
            SoundDevice::NextFrame();
            SoundDevice::RunFrame();
        }
    }

    static std::vector<float> Hear(int frames) {
        std::vector<float> heard;
        for (int i = 0; i < frames; ++i) {
            Run(1);
            // One frame's share is 750 sample frames. Left and right alternate in the result, so
            // it holds twice as many values.
            const std::vector<float> part = SoundDevice::Mix(kRate / 64);
            heard.insert(heard.end(), part.begin(), part.end());
        }
        return heard;
    }

private:
    std::vector<Handle<SoundClip>> clips_;
};

TEST_F(SoundTest, PackedFilesBecomeClips) {
    const TemporaryFolder folder;
    folder.Write("source/InternalRes/Sounds.velt3d/bell.ogg", File(kOgg, 1.5f));
    folder.Write("source/InternalRes/Sounds.velt3d/step.wav", File(kWav, 0.5f, 2));
    // The packing tool is found relative to the running test: two folders up from the executable
    // is the root of the build.
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
    // The slash binds tighter than the plus, so the redirection simply rides along at the end of
    // the output path.
    const std::string pack = build.string() + "/tools/pack/pack " + folder / "source" + " " +
                             folder / "out > /dev/null 2>&1";
    ASSERT_EQ(std::system(pack.c_str()), 0);
    Bundle* bundle = Bundle::OpenFile(folder / "out/InternalRes/Sounds.velt3d");
    ASSERT_NE(bundle, nullptr);
    EXPECT_NEAR(bundle->Load<SoundClip>("bell")->Length(), 1.5f, 1e-3f);
    EXPECT_NEAR(bundle->Load<SoundClip>("step")->Length(), 0.5f, 1e-3f);
    EXPECT_EQ(bundle->Load<SoundClip>("step")->State(), SoundState::Loaded);
    bundle->Unload(true);

    // The same command runs again over a file that is no sound, and has to report failure through
    // its exit code.
    folder.Write("source/InternalRes/Sounds.velt3d/step.wav", "noise");
    EXPECT_NE(std::system(pack.c_str()), 0);
}

TEST_F(SoundTest, GoOnWhereTheSystemHasStoppedTheClient) {
    // Here the clock follows real time, so the sleep counts as one very long frame.
    Time::Start();
    SoundSource& source = Source();
    source.SetClip(&Clip(1));
    source.Play();
    Run(1);
    // Longer than the whole clip. If the pause counted in full, the source would have finished.
    std::this_thread::sleep_for(std::chrono::milliseconds(1100));
    Run(1);
    EXPECT_TRUE(source.IsPlaying());
    // Restores the fixed step. Other tests take 64 frames for exactly one second and would depend
    // on the machine's speed otherwise.
    Time::Start(1.0f / 64);
}

TEST_F(SoundTest, TemplatesBringTheirSounds) {
    const std::string wav = File(kWav, 0.1f);
    Bundle* bundle = Bundle::OpenMemory(BundleOf(wav), "b");
    SceneObject* made = ParseTemplate(R"({"components": [{"class": "SoundSource",
        "clip": {"$asset": "B/a"}, "volume": 0.5, "loop": true, "is3D": false}]})",
                                      "bell");
    // The parsed template itself stays quiet. Only its copy starts to play.
    EXPECT_TRUE(SoundDevice::All().empty());
    SceneObject& copy = Instantiate(*made);
    ASSERT_EQ(SoundDevice::All().size(), 1u);
    EXPECT_EQ(SoundDevice::All()[0].clip.get(), bundle->Load("a"));
    EXPECT_EQ(SoundDevice::All()[0].loudness, 0.5f);
    // The copy and the template use the bundle's clip, so both go before the bundle is unloaded.
    DestroyNow(&copy);
    DestroyNow(made);
    bundle->Unload(true);
}

TEST_F(SoundTest, ABrokenFileIsNoClipAndOneLogLine) {
    const std::string ogg = File(kOgg, 1);
    const std::string otherKind = "\xff\xfb\x90\x64" + std::string(2000, '\0');
    testing::internal::CaptureStderr();  // where libraries complain on their own
    // In turn: junk, nothing at all, another kind of file, an Ogg file cut off after 20 bytes, a
    // WAV without samples, and one with three channels.
    for (const std::string& bytes : {std::string("noise"), std::string(), otherKind,
                                     ogg.substr(0, 20), File(kWav, 0), File(kWav, 0.1f, 3)}) {
        Bundle* bundle = Bundle::OpenMemory(BundleOf(bytes), "b");
        ASSERT_NE(bundle, nullptr);
        // Made anew for each file, so the count below belongs to this load alone.
        LogCapture log;
        EXPECT_EQ(bundle->Load("a"), nullptr);
        EXPECT_EQ(log.Take().size(), 1u);
        bundle->Unload(true);
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

TEST_F(SoundTest, PlaysByTheClockOfTheEngine) {
    SoundSource& source = Source();
    source.Play();
    // Without a clip there is nothing to play, and the call is not kept for a clip that comes
    // later.
    EXPECT_FALSE(source.IsPlaying());
    source.SetClip(&Clip(2));
    source.Play();
    Run(64);
    EXPECT_TRUE(source.IsPlaying());
    EXPECT_FLOAT_EQ(source.Position(), 1);
    source.SetPitch(0.5f);
    Run(64);
    // At half pitch a second of engine time advances the clip by half a second, from 1 to 1.5.
    EXPECT_FLOAT_EQ(source.Position(), 1.5f);
    source.Pause();
    Run(64);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_FLOAT_EQ(source.Position(), 1.5f);
    source.Resume();
    source.loop = true;
    source.SetPitch(1);
    Run(64);
    // 1.5 plus 1 passes the clip's end at 2 and wraps round to 0.5.
    EXPECT_FLOAT_EQ(source.Position(), 0.5f);
    source.loop = false;
    source.SetPosition(1.75f);
    // 15 frames reach 1.75 + 15/64, about 1.98, just short of the end. The sixteenth lands on 2
    // exactly, which ends the sound and resets the position.
    Run(15);
    EXPECT_TRUE(source.IsPlaying());
    Run(1);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_EQ(source.Position(), 0);
}

TEST_F(SoundTest, StopsWithWhatItNeeds) {
    SoundClip& clip = Clip(2);
    // Each case has one way to stop a source and the number of sounds left. Taking away the clip
    // ends only the source's own playback, while the one started by PlayOnce goes on. The case
    // that destroys the shared clip has to stay last, since the others need it.
    const struct {
        const char* name;
        void (*stop)(SoundSource&);
        std::size_t left;  // the clip and one beside it play
    } cases[] = {
        {"no clip", [](SoundSource& source) { source.SetClip(nullptr); }, 1},
        {"stopped", [](SoundSource& source) { source.Stop(); }, 0},
        {"disabled", [](SoundSource& source) { source.SetEnabled(false); }, 0},
        {"inactive", [](SoundSource& source) { source.Owner().SetActive(false); }, 0},
        {"source destroyed", [](SoundSource& source) { DestroyNow(&source.Owner()); }, 0},
        {"clip destroyed", [](SoundSource& source) { DestroyNow(source.GetClip()); }, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        SoundSource& source = Source();
        source.SetClip(&clip);
        source.Play();
        source.PlayOnce(&clip);
        Run(1);
        EXPECT_EQ(SoundDevice::All().size(), 2u);
        c.stop(source);
        EXPECT_EQ(SoundDevice::All().size(), c.left);
        // Removes the source and what may still play, so the next case counts from zero.
        World::Clear();
    }
    // What is started on a disabled source is lost.
    SoundSource& source = Source();
    source.SetClip(&Clip(2));
    source.SetEnabled(false);
    source.Play();
    source.PlayOnce(source.GetClip());
    // Otherwise enabling would start the clip by itself and hide whether the earlier calls were
    // lost.
    source.playOnStart = false;
    source.SetEnabled(true);
    EXPECT_TRUE(SoundDevice::All().empty());
    source.SetEnabled(false);
    source.playOnStart = true;
    source.SetEnabled(true);
    EXPECT_TRUE(source.IsPlaying());
}

TEST_F(SoundTest, LoudnessFollowsSourceAndListener) {
    SoundSource& source = Source({0, 0, 4});
    SoundClip& clip = Clip(2);
    source.PlayOnce(&clip, 0.5f);
    // Reads the first playing sound afresh each time, so changes to the source have to reach
    // sounds that already play.
    const auto loudness = [] { return SoundDevice::All().at(0).loudness; };
    EXPECT_FLOAT_EQ(loudness(), 0.5f);
    source.SetVolume(0.5f);
    EXPECT_FLOAT_EQ(loudness(), 0.25f);
    source.mute = true;
    EXPECT_EQ(loudness(), 0);
    source.mute = false;
    source.is3D = true;
    source.minDistance = 2;
    source.maxDistance = 8;
    EXPECT_EQ(loudness(), 0);  // nobody there
    SceneObject& ear = SceneObject::Create();
    ear.Add<SoundListener>();
    const struct {
        float z;
        float loudness;
    } cases[] = {{4, 0.25f}, {2, 0.25f}, {0, 0.25f / 3}, {-4, 0}, {99999, 0}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.z);
        ear.GetTransform().SetPosition({0, 0, c.z});
        EXPECT_NEAR(loudness(), c.loudness, 1e-5f);
    }
}

TEST_F(SoundTest, AQuietFrameAllocatesNothing) {
    SoundSource& source = Source();
    source.SetClip(&Clip(1));
    source.loop = true;
    source.Play();
    // The first frames may still allocate while things are set up, so counting starts after them.
    Run(2);
    const int before = Allocations();
    // 100 frames are more than the clip's 64, so the jump back to its start is covered as well.
    Run(100);
    EXPECT_EQ(Allocations(), before);
}

TEST_F(SoundTest, LongMusicIsHeardWithoutGaps) {
    SoundDevice::OpenMixer();
    ASSERT_FALSE(SoundDevice::IsSilent());
    SoundSource& source = Source();
    source.SetClip(&Clip(11, 2));
    source.loop = true;
    source.Play();
    Hear(4);  // it fades in for a moment
    // Twelve seconds of an eleven second clip, so the seam of the loop is among what is heard. A
    // gap there would pull the least value towards zero.
    const std::vector<float> heard = Hear(64 * 12);
    const auto [least, most] = std::ranges::minmax(heard);
    EXPECT_NEAR(least, 0.5f, 0.01f);
    EXPECT_NEAR(most, 0.5f, 0.01f);
    source.SetVolume(0);
    // Two frames let the sound fade out before silence is expected.
    Hear(2);
    EXPECT_EQ(std::ranges::max(Hear(1)), 0);
}

TEST_F(SoundTest, SoundsComeFromTheirPlace) {
    SoundDevice::OpenMixer();
    SceneObject& ear = SceneObject::Create();
    ear.Add<SoundListener>();
    SoundSource& source = Source({0, 0, 1});
    source.is3D = true;
    source.SetClip(&Clip(5, 2));
    source.Play();
    const struct {
        float turn;  // of the listener
        int side;    // where the sound is then
    } cases[] = {{90, -1}, {-90, 1}};
    // Turned by 90 degrees, the listener looks along x and has the source on the left, so the
    // first value of each pair, the left one, is larger. The side as a factor makes one comparison
    // serve both cases.
    for (const auto& c : cases) {
        ear.GetTransform().SetEulerDegrees({0, c.turn, 0});
        // The new direction is blended in, so only the frame after these is judged.
        Hear(8);
        const std::vector<float> heard = Hear(1);
        EXPECT_GT((heard[1] - heard[0]) * static_cast<float>(c.side), 0.2f);
    }
}

/// Speakers that come and go: the sound library writes into a pipe while somebody reads from it.
class Speakers {
public:
    // Has to run before the device opens, since the library reads its settings from the
    // environment at that time. The folder "room" is not made yet, so at first there is nothing to
    // write to. Ignoring SIGPIPE keeps a write without a reader from ending the whole test
    // process; it fails with an error instead.
    Speakers() {
        std::signal(SIGPIPE, SIG_IGN);
        folder_.Write("settings", "drivers=wave\n[wave]\nfile=" + folder_ / "room/speakers" + "\n");
        setenv("ALSOFT_CONF", (folder_ / "settings").c_str(), 1);
    }
    ~Speakers() { Remove(); }
    Speakers(const Speakers&) = delete;
    Speakers& operator=(const Speakers&) = delete;

    void Connect() {
        std::filesystem::create_directory(folder_ / "room");
        mkfifo((folder_ / "room/speakers").c_str(), S_IRUSR | S_IWUSR);
        // Without O_NONBLOCK this would wait for a writer, which appears only once the device
        // tries again in a later frame.
        pipe_ = open((folder_ / "room/speakers").c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC);
    }
    void Remove() {
        // The pipe's name goes first, so it cannot be opened anew, and closing the reading end
        // then makes the next write fail.
        std::filesystem::remove_all(folder_ / "room");
        // The exchange leaves -1 behind, so the destructor may call this again without closing a
        // foreign descriptor.
        if (pipe_ >= 0) close(std::exchange(pipe_, -1));
    }
    /// The loudest sample since the last call.
    int Hear() const {
        std::array<std::int16_t, 4096> samples{};
        int loudest = 0;
        // Ends on zero, when nobody has the pipe open for writing, and on -1, when it is empty for
        // now. The size is in bytes, two for each sample.
        for (ssize_t size = 0; (size = read(pipe_, samples.data(), sizeof samples)) > 0;) {
            for (const int sample : std::span(samples).first(static_cast<std::size_t>(size) / 2)) {
                loudest = std::max(loudest, std::abs(sample));
            }
        }
        return loudest;
    }

private:
    TemporaryFolder folder_;
    int pipe_ = -1;
};

TEST_F(SoundTest, FollowsSpeakersThatComeAndGo) {
    Speakers speakers;
    // Static, so the sink can count without a capture and the counter outlives this test.
    static int logLines = 0;
    Log::SetInfoSink([](std::string_view) { ++logLines; });
    SoundSource& source = Source();
    source.SetClip(&Clip(11));
    source.loop = true;
    source.Play();
    // The speakers have a clock of their own, so there is no telling after how many frames.
    const auto runUntil = [](const auto& condition) {
        // A limit in real time, so a device that does not react fails the test instead of hanging
        // it.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end) return false;
            Run(1);
        }
        return true;
    };
    SoundDevice::Open();
    for (int round = 0; round < 2; ++round) {
        // Thirty seconds of engine time without speakers leave room for many tries, and none of
        // them may add a log line.
        Run(64 * 30);
        EXPECT_TRUE(SoundDevice::IsSilent());
        speakers.Connect();
        Run(64 * 4);
        EXPECT_FALSE(SoundDevice::IsSilent());
        // The clip's 0.5 is about 16,000 in 16 bits, so 10,000 tells the sound from silence with
        // room to spare.
        EXPECT_TRUE(runUntil([&] { return speakers.Hear() > 10'000; }));
        speakers.Remove();
        EXPECT_TRUE(runUntil(&SoundDevice::IsSilent));
    }
    // One for opening without speakers, then two in each of the two rounds.
    EXPECT_EQ(logLines, 5);  // one for each change, none for each try
    EXPECT_TRUE(source.IsPlaying());

    speakers.Connect();
    // After closing, even speakers that are present must not be picked up again.
    SoundDevice::Close();
    Run(64 * 4);
    EXPECT_TRUE(SoundDevice::IsSilent());
}

TEST_F(SoundTest, SpeakersRestWhileTheClientIsInTheBackground) {
    // The null driver needs no sound hardware but still runs the mixing thread that this test
    // counts.
    setenv("ALSOFT_DRIVERS", "null", 1);
    // The sound library mixes what it has got on a thread of its own.
    const auto threads = [] {
        return std::distance(std::filesystem::directory_iterator("/proc/self/task"), {});
    };
    // The system may still list one that has just ended.
    const auto become = [&](auto count) {
        // Waits for the count instead of reading it once, for at most 20 seconds.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (threads() != count && std::chrono::steady_clock::now() < end) {
            std::this_thread::yield();
        }
        return threads() == count;
    };
    const auto send = [](SDL_EventType type) {
        SDL_Event event{.type = type};
        SDL_PushEvent(&event);
    };
    Window::Open({.width = 16, .height = 16, .offscreen = true});
    SoundDevice::Open();
    // Counted after window and device are open, so their threads are part of the baseline and only
    // the mixing thread should come and go.
    const auto playing = threads();
    // No frame runs between sending and waiting, so the device has to react to the event as it is
    // pushed.
    send(SDL_APP_WILLENTERBACKGROUND);
    EXPECT_TRUE(become(playing - 1));
    send(SDL_APP_DIDENTERFOREGROUND);
    EXPECT_TRUE(become(playing));
    SoundDevice::Close();
    Window::Close();
}

TEST_F(SoundTest, AClickIsHeardToItsEnd) {
    SoundDevice::OpenMixer();
    SoundSource& source = Source();
    source.PlayOnce(&Clip(0.1f, 2));
    // Hands the click to the mixer before the clock moves. The ten frames after it last 0.16
    // seconds, longer than the click, so the engine has dropped it before a single sample is
    // mixed.
    SoundDevice::RunFrame();
    Run(10);  // the frames are ahead of the speakers
    EXPECT_TRUE(SoundDevice::All().empty());
    const std::vector<float> heard = Hear(10);
    // 4800 frames in two channels make 9600 loud samples. The tolerance of 480 leaves room for
    // short fades at the ends.
    EXPECT_NEAR(static_cast<float>(std::ranges::count_if(heard, [](float s) { return s > 0.4f; })),
                kRate / 10 * 2, kRate / 100);
}

}  // namespace
}  // namespace engine
