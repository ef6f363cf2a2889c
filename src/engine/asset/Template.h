#pragma once

#include <string_view>

namespace engine {

class SceneObject;
class Value;

/// Makes a template from JSON, which names component classes and fills their fields; see
/// docs/formats.md. What is unknown costs one log line, and the rest of the template lives. Null
/// when it is no JSON object at all.
SceneObject* MakeTemplate(const Value& json, std::string_view name);
SceneObject* ParseTemplate(std::string_view json, std::string_view name);

}  // namespace engine
