#pragma once

#include <string>
#include <utility>

#include "engine/scene/SceneObject.h"

namespace game {

/// A scene object, and the method that is called on it by name when a web answer has come.
struct HandleHttpObject {
    HandleHttpObject(engine::SceneObject* obj, std::string methodName)
        : mObj(obj), mMethodName(std::move(methodName)) {}

    engine::Handle<engine::SceneObject> mObj;
    std::string mMethodName;
};

/// The same for a message of the game server.
struct HandleMessageObject : HandleHttpObject {
    using HandleHttpObject::HandleHttpObject;
};

}  // namespace game
