#pragma once

#include <string>

#include "core/config/GameConfig.h"
#include "engine/system/Files.h"
#include "tests/support/ClientTest.h"
#include "tests/support/WebService.h"

namespace game {

/// A client that has started, and whose package then names this test's web service.
class PackageTest : protected WebService, public ClientTest {
protected:
    PackageTest() { Configure(""); }

    /// Reads a package's configuration with these lines.
    void Configure(const std::string& lines) {
        engine::WriteFile(options.engine.packageFolder + "/game_config.txt",
                          "#@\nams_url=" + Address("/k9v-ams") + "\n" + lines);
        GameConfig::Instance().Init(nullptr);
        Frames();
    }

    /// Until all that is asked by now is answered, and everybody has heard of it.
    static void Frames() { RunFrames(2); }

    TemporaryFolder folder_;
};

}  // namespace game
