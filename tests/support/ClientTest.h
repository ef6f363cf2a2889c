#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/Options.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "tests/TemporaryFolder.h"
#include "tests/support/Scripts.h"

namespace game {

class Client;
class ServerProcess;

/// The real client with the sample, a local server and an empty data folder, on the fixed clock.
/// The test has the process to itself and needs to clean up nothing. It fails on an error in the
/// client's log that it has not taken. tests/README.md has an example.
class ClientTest : public testing::Test {
public:
    /// Paths below sample/, and their contents.
    using Files = std::vector<std::pair<std::string, std::string>>;

    /// How far the client gets before the test begins.
    enum class Stage {
        NotStarted,  // the server runs; the test calls `Start`
        Title,       // the start-up is over, and the first login window is shown
        InGame       // a new character stands in the world, and the HUD is shown
    };

    static constexpr int kFramesPerSecond = 60;

    /// `files` are added to the sample, or replace files of it.
    explicit ClientTest(Stage stage = Stage::Title, const Files& files = {});
    ~ClientTest() override;

    // ---- the way into the game, for a test that begins earlier; each throws when it fails ----

    /// Starts the client with `options`. No frame has run yet.
    void Start();
    /// Runs frames until the first login window is shown.
    static void FinishStartUp();
    /// From there, by taps: logs in as "ann", and enters with her character or a new one.
    static void EnterGame();

    // ---- time ----

    static void RunFrames(int count = 1);
    static void RunSeconds(float seconds);
    /// Returns false when the time is up.
    [[nodiscard]] static bool RunUntil(const std::function<bool()>& condition, float seconds = 10);

    // ---- the player ----

    /// Taps an object, by its path from a root object. Throws when it cannot be tapped.
    static void Tap(const std::string& path);
    /// Taps an object of a shown window, by its path below the window.
    static void Tap(int window, const std::string& path);
    /// Presses keys together for a frame: `Press({"Left Ctrl", "A"})`.
    static void Press(const std::vector<std::string>& keys);
    static void Type(std::string_view text);

    // ---- what can be seen ----

    static bool IsShown(int window);
    /// Returns the numbers of the shown windows, as in "2 25 ".
    static std::string ShownWindows();
    /// Returns an object of a loaded window. Throws when there is none.
    static engine::SceneObject& Find(int window, const std::string& path);
    /// Runs three seconds and returns the lines that appeared in the middle of the screen, each
    /// once, as in "one;two;". Then it clears all notices.
    static std::string Notices();
    /// Returns the errors in the client's log since the last call.
    std::vector<std::string> TakeErrors() { return log_.Take(); }

    // ---- the surroundings ----

    /// Gives the local server an order (docs/localserver.md) and returns its answer.
    std::string Server(const std::string& order);
    /// Packs the sample again with these files. A running client keeps its resource tables.
    void Repack(const Files& files);
    /// Runs Lua code whose global functions replace the data queries of those names.
    static void OverrideQueries(const std::string& code);

    /// The packed sample, which all tests share; empty when it does not pack.
    static const std::string& SamplePackage();

    /// For `Start`. Clear `engine.windowless` in a test that looks at what is drawn.
    Options options;

private:
    void InstallPackage();

    TemporaryFolder root_;
    engine::LogCapture log_;
    std::unique_ptr<ServerProcess> server_;
    std::unique_ptr<Client> client_;
};

}  // namespace game
