#pragma once

#include "engine/base/Value.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// One kind of notices: how they look, and where and how long they are seen.
class NoticeChannel {
public:
    virtual ~NoticeChannel() = default;

    /// Once, when "UIRoot" and the scripts are there.
    virtual void Initialize() = 0;
    /// The first parameter is the notice, never null.
    virtual void AddNotify(const engine::Args& param) = 0;
    /// Takes one that is shown away, by its object.
    virtual void RmvNotify(const engine::SceneObject* go) = 0;
    /// Takes all away, also those that wait.
    virtual void RmvAllNotify() = 0;
};

}  // namespace game
