#pragma once

#include <optional>
#include <string>

#include "engine/base/Delegate.h"

namespace game {

/// What an authoring tool asks of the file dialog, and its answer.
struct OpenFileName {
    std::string title;
    std::string filter;  // descriptions and patterns in turn, each ended by a zero
    int filterIndex = 0;
    std::string initialDir;
    std::string defExt;  // given to a name that has no extension
    int flags = 0;
    int maxFile = 256;  // a path must be shorter

    // The answer: the path, its last part, and where that and its extension begin in the path.
    std::string file;
    std::string fileTitle;
    int fileOffset = 0;
    int fileExtension = 0;
};

/// The authoring tools' file dialog. The client has none of its own: a tool that has a way to ask,
/// such as its command line, sets `chooser`.
class WindowDll {
public:
    /// Returns the path, or nothing when the user cancels.
    static inline engine::Delegate<std::optional<std::string>(const OpenFileName& request)> chooser;

    /// True when a file was chosen. Throws "not supported" without a chooser.
    static bool GetOpenFileName(OpenFileName& ofn);
    static bool GetOpenFileName1(OpenFileName& ofn) { return GetOpenFileName(ofn); }
};

}  // namespace game
