#pragma once

#include <string_view>

namespace game {

/// Whether what stands under this name, in a settings file or a message, may not stand in a log.
/// Rather one too many than one too few.
bool IsSecretName(std::string_view name);

}  // namespace game
