#pragma once

#include <exception>
#include <memory>
#include <new>
#include <string>
#include <vector>

#include "script/lua/LuaPreLoadStep.h"
#include "tests/script/Scripts.h"

namespace game {

/// Starts the scripts as if the process were new. What they throw reaches the frame, as in the
/// client.
struct LuaPreLoadStepTest {
    LuaPreLoadStepTest() {
        Restart();
        RunScript(R"(
            for path in pairs(package.loaded) do
                if path:find("/") then package.loaded[path] = nil end
            end
            ran, asked, isAllDone = {}, {}, false
            execute_require, require_all, get_num_wait_require = nil, nil, nil)");
    }

    void Restart() {
        std::destroy_at(&step);
        new (&step) LuaPreLoadStep;
    }

    struct Frame {
        int progress;
        std::size_t ran;
    };

    /// Polls the step once per frame until it is over.
    std::vector<Frame> Start() {
        std::vector<Frame> frames;
        for (int progress = 0; progress < step.TotalStep() && frames.size() < 100;) {
            try {
                progress = step.CurStep();
            } catch (const std::exception& e) {
                thrown.emplace_back(e.what());
            }
            frames.push_back({progress, std::stoul(Eval("#ran"))});
            RunFrames();
        }
        return frames;
    }

    LuaPreLoadStep& step = LuaPreLoadStep::Instance();
    std::vector<std::string> thrown;
};

}  // namespace game
