#include <GLES3/gl32.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <ctime>
#include <fstream>
#include <map>
#include <numeric>
#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/draw/frame/Drawing.h"
#include "engine/lua/Describe.h"
#include "engine/play/PlayScript.h"

// Linked into the client for the benchmarks that play the game.
namespace game {
namespace {

using engine::Engine;

double Milliseconds(clockid_t clock) {
    timespec now{};
    clock_gettime(clock, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

/// Measures each frame from its input until it is drawn, so without the play script and without
/// the fixed clock's wait for the server. The series are "wall", "main" (processor time of the main
/// thread) and "process" (of all threads) in milliseconds, "calls" and "triangles".
class FrameMeter {
public:
    /// Forgets what was measured so far. From the first call on every frame is drawn.
    static void Start() {
        [[maybe_unused]] static const bool isHooked = [] {
            // Added this late, it comes after the engine's drawing.
            Engine::AddStep(Engine::Step::Draw, engine::Action::To<&EndFrame>());
            return true;
        }();
        engine::PlayScript::drawsEveryFrame = true;
        frames_.clear();
    }
    static void BeginFrame() { begin_ = Clocks(); }

    static double Mean(const std::string& series) {
        const std::vector<double> values = Series(series);
        return std::reduce(values.begin(), values.end()) / static_cast<double>(values.size());
    }
    static double Percentile(const std::string& series, double percent) {
        std::vector<double> values = Series(series);
        std::ranges::sort(values);
        return values.at(
            static_cast<std::size_t>(static_cast<double>(values.size() - 1) * percent / 100));
    }
    static double PercentAbove(const std::string& series, double limit) {
        const auto above =
            std::ranges::count_if(Series(series), [&](double each) { return each > limit; });
        return 100 * static_cast<double>(above) / static_cast<double>(frames_.size());
    }
    /// Without what the allocator keeps for later, which depends on how it has cut up its heap.
    static double UsedMegabytes() {
        malloc_trim(0);
        return ResidentMegabytes();
    }

    static double ResidentMegabytes() {
        double pages = 0;
        std::ifstream("/proc/self/statm") >> pages >> pages;
        return pages * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
    }

private:
    struct Frame {
        double wall, main, process, calls, triangles;
    };

    static Frame Clocks() {
        return {Milliseconds(CLOCK_MONOTONIC), Milliseconds(CLOCK_THREAD_CPUTIME_ID),
                Milliseconds(CLOCK_PROCESS_CPUTIME_ID), 0, 0};
    }
    static void EndFrame() {
        glFinish();
        const Frame end = Clocks();
        const auto& counts = engine::Drawing::LastCounts();
        frames_.push_back({end.wall - begin_.wall, end.main - begin_.main,
                           end.process - begin_.process, static_cast<double>(counts.calls),
                           static_cast<double>(counts.triangles)});
    }
    static std::vector<double> Series(const std::string& name) {
        static const std::map<std::string, double Frame::*> kSeries = {
            {"wall", &Frame::wall},
            {"main", &Frame::main},
            {"process", &Frame::process},
            {"calls", &Frame::calls},
            {"triangles", &Frame::triangles}};
        std::vector<double> values;
        for (const Frame& frame : frames_) values.push_back(frame.*kSeries.at(name));
        return values;
    }

    static inline Frame begin_;
    static inline std::vector<Frame> frames_;
};

[[maybe_unused]] const bool isReady = [] {
    engine::Describe<FrameMeter>("FrameMeter")
        .Static<&FrameMeter::Start>("Start")
        .Static<&FrameMeter::Mean>("Mean")
        .Static<&FrameMeter::Percentile>("Percentile")
        .Static<&FrameMeter::PercentAbove>("PercentAbove")
        .Static<&FrameMeter::ResidentMegabytes>("ResidentMegabytes")
        .Static<&FrameMeter::UsedMegabytes>("UsedMegabytes");
    Engine::AddStep(Engine::Step::Input, engine::Action::To<&FrameMeter::BeginFrame>());
    return true;
}();

}  // namespace
}  // namespace game
