#pragma once

#include <filesystem>
#include <map>
#include <string>

namespace game::pack {

/// The files that something was packed from, each with its size and date at that time. It is packed
/// again when one of them has changed.
using Inputs = std::map<std::string, std::string>;

/// Declares an input of what the calling thread is packing. `ReadWhole` does so by itself; call it
/// for a file that a library reads, one that may be missing, or a folder that is listed.
void DeclareInput(const std::filesystem::path& file);

bool AreUnchanged(const Inputs& inputs);

/// While it lives, the inputs that its thread declares are added to `inputs`.
class InputRecorder {
public:
    explicit InputRecorder(Inputs& inputs);
    ~InputRecorder();
    InputRecorder(const InputRecorder&) = delete;
    InputRecorder& operator=(const InputRecorder&) = delete;
};

}  // namespace game::pack
