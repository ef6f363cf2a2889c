/*
 * Notes the size and date of files while something is packed from them, and compares them later.
 * The recorder and DeclareInput meet in a thread-local pointer, so a thread can have one recorder
 * at a time.
 */
#include "pack/Inputs.h"

#include <fmt/format.h>
#include <sys/stat.h>

#include <algorithm>

namespace game::pack {

namespace {

thread_local Inputs* recorded = nullptr;

std::string StateOf(const std::string& file) {
    struct stat state {};
    // A missing file has a state too, so that its appearance counts as a change.
    if (stat(file.c_str(), &state) != 0) return "missing";
    return fmt::format("{} {}.{}", state.st_size, state.st_mtim.tv_sec, state.st_mtim.tv_nsec);
}

}  // namespace

void DeclareInput(const std::filesystem::path& file) {
    // The first state stays, so a file that changes after it was declared counts as changed later.
    if (recorded != nullptr) recorded->try_emplace(file.string(), StateOf(file.string()));
}

bool AreUnchanged(const Inputs& inputs) {
    return std::ranges::all_of(
        inputs, [](const auto& input) { return StateOf(input.first) == input.second; });
}

InputRecorder::InputRecorder(Inputs& inputs) { recorded = &inputs; }
InputRecorder::~InputRecorder() { recorded = nullptr; }

}  // namespace game::pack
