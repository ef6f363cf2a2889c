#pragma once

#include "Standard.h"

// Complete with what they include of each other: the checksum for ccache is made from this list.
#include "engine/base/Class.h"
#include "engine/base/Delegate.h"
#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/base/Value.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

/// Never called. Instantiating the operations of a `Value` takes a second in each source.
inline bool InstantiateValueOperations(engine::Value& value, engine::ValueList& list) {
    engine::Value copy = value;
    value = copy;
    value = std::move(copy);
    list.push_back(value);
    list = engine::ValueList{true,
                             1,
                             1.0f,
                             "",
                             std::string(),
                             engine::Handle<engine::Object>(),
                             std::make_shared<engine::ValueList>(list)};
    return list.front() == value;
}
