#include <sstream>
#include <string>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

/// The hot-update module is one text: the files that the source lists, one after the other, each
/// below a line with its name.
Entries PackModule(const Source& source) {
    std::string module;
    std::istringstream lines(ReadText(source.file));
    std::size_t number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        if (line.ends_with('\r')) line.pop_back();  // written on Windows
        if (line.empty()) continue;
        const std::filesystem::path part = source.file.parent_path() / (line + ".part.lua");
        if (!std::filesystem::exists(part)) {
            throw SourceError(source.file, number, "there is no " + part.string());
        }
        module += "--@ " + line + "\n" + PackScript(part) + "\n";
    }
    return {{source.name, {"text", module}}};
}

}  // namespace game::pack
