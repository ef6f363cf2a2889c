#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// The address forms under which the client asks for files, and the file that each one means:
///   file:///<absolute path>                     any file; more slashes do no harm
///   jar:file://<package folder>!/assets/<path>  a file of the installed package
/// Paths are taken as they stand, only "\" becomes "/". Nothing for any other address, and for a
/// package path that leads out of the package.
std::optional<std::string> FileOfAddress(std::string_view address);

/// Whether a relative path from outside stays below the folder that it is joined to: not empty, not
/// absolute, no "..", no NUL; "\" counts as "/".
bool IsPathInside(std::string_view path);
/// Whether a full path lies below a folder, which is given without a separator at its end.
bool IsPathBelow(std::string_view folder, std::string_view path);

/// A path as part of a web address, with percent signs for what may not stand there.
std::string EscapedPath(std::string_view path);

}  // namespace engine
