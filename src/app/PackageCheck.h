#pragma once

#include <string>

namespace game {

/// Loads assets as the game would, and prints what is wrong with them: a line for each fault with
/// the bundle's file, the asset, the object in it and the fault itself, and tabs between them. The
/// packer asks for it, since only the client knows its classes and their fields.
///
/// `listFile` names a bundle's file in each line; the assets of those behind a "+" are loaded.
/// Scrambled ones need the build settings in `packageFolder`.
void CheckPackage(const std::string& listFile, const std::string& packageFolder);

}  // namespace game
