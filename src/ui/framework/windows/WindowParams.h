#pragma once

#include <cstddef>
#include <string>

#include "engine/base/Object.h"
#include "engine/base/Value.h"

// Readers of the parameters that a window is shown with. One that is missing gives the neutral
// value.

namespace game {

inline engine::Value ParamAt(const engine::Args& param, std::size_t index) {
    return param && index < param->size() ? (*param)[index] : engine::Value();
}

inline std::string TextAt(const engine::Args& param, std::size_t index) {
    const engine::Value value = ParamAt(param, index);
    return value.IsNull() ? "" : value.Text();
}

/// Reads the parameter's text as a decimal integer.
inline int IntAt(const engine::Args& param, std::size_t index) {
    return engine::ParseInt(TextAt(param, index)).value_or(0);
}

template <class T>
T* ObjectAt(const engine::Args& param, std::size_t index) {
    const engine::Value value = ParamAt(param, index);
    const auto* object = value.If<engine::Handle<engine::Object>>();
    return object != nullptr ? dynamic_cast<T*>(object->get()) : nullptr;
}

}  // namespace game
