#include <fmt/format.h>

#include <cstdio>
#include <exception>

#include "app/AuthoringTools.h"
#include "app/Classes.h"
#include "app/Client.h"
#include "app/Options.h"
#include "app/PackageCheck.h"
#include "core/util/Debuger.h"
#include "engine/Engine.h"
#include "engine/base/Log.h"
#include "engine/system/Window.h"

int main(int argc, char** argv) {
    try {
        const game::Options options = game::ReadOptions({argv + 1, argv + argc});
        if (options.help) {
            fmt::print("The client takes these options:\n{}", game::OptionsHelp());
            return 0;
        }
        if (options.classes) {
            game::DescribeClasses();
            fmt::print("{}", game::ClassList());
            return 0;
        }
        if (!options.bundlesToCheck.empty()) {
            game::CheckPackage(options.bundlesToCheck, options.engine.packageFolder);
            return 0;
        }
        if (game::RunScenePacker(options)) return 0;
        engine::Engine::Start(options.engine);
        if (engine::Window::IsOffscreen() && !options.engine.offscreen) {
            fmt::print(stderr, "There is no display: the game runs, but draws unseen.\n");
        }
        engine::Log::SetInfoSink(&game::Debuger::SaveLog);
        engine::Log::SetErrorSink(&game::Debuger::SaveError);
        const game::Client client(options);
        const int exitCode = engine::Engine::Run();
        engine::Engine::Stop();
        return exitCode;
    } catch (const game::BadOption& bad) {
        fmt::print(stderr, "{}; --help lists the options\n", bad.what());
        return 2;
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 1;
    }
}
