#pragma once

#include <string_view>

#include "engine/base/Value.h"

namespace engine {

class SceneObject;

/// Makes a template from its JSON text, which names component classes and fills their fields; see
/// docs/formats.md. What is unknown costs one log line, and the rest of the template lives. Null
/// when the text is no JSON at all.
SceneObject* ParseTemplate(std::string_view json, std::string_view name);

/// Any JSON text as boxed values: objects become maps in their written order, numbers script
/// numbers. Throws `BadValue` with the place of the error.
Value ParseJson(std::string_view json);

}  // namespace engine
