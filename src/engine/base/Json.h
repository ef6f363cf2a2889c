#pragma once

#include <string_view>

#include "engine/base/SharedBytes.h"
#include "engine/base/Value.h"

namespace engine {

/// Any JSON text as boxed values: objects become maps in their written order, numbers script
/// numbers. Throws `BadValue` with the place of the error. Any thread.
Value ParseJson(std::string_view json);
inline Value ReadJson(const SharedBytes& json) { return ParseJson(json.View()); }

}  // namespace engine
