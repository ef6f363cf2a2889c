#pragma once

#include <string>

namespace game {

/// Whether what stands under this name, in a settings file or a message, may not stand in a log.
/// Rather one too many than one too few.
bool IsSecretName(std::string name);

}  // namespace game
