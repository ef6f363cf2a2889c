#pragma once

#include <string_view>

namespace engine {

class SceneObject;

/// Makes a template from its JSON text, which names component classes and fills their fields; see
/// docs/formats.md. What is unknown costs one log line, and the rest of the template lives. Null
/// when the text is no JSON object at all.
SceneObject* ParseTemplate(std::string_view json, std::string_view name);

}  // namespace engine
