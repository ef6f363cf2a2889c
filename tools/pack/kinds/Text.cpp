/*
 * Hands over a text file's contents just as ReadWhole returns them.
 */
#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

std::string PackText(const std::filesystem::path& file) { return ReadWhole(file); }

}  // namespace game::pack
