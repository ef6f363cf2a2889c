#pragma once

#include "engine/lua/Describe.h"
#include "ui/framework/motion/MyTween.h"

namespace game {

/// Describes a kind of tween with what all of them have.
template <class T, class Base = MyTween>
engine::Describe<T> DescribeTween(const char* name) {
    using Launch = T* (*)(engine::SceneObject*, float, int, MyTween::LoopType);
    return engine::Describe<T>(name)
        .template Extends<Base>()
        .template Static<static_cast<Launch>(&MyTween::Launch<T>)>("Launch", MyTween::kLinear,
                                                                   MyTween::LoopType::None)
        .template Static<&MyTween::Stop<T>>("Stop")
        .template Static<&MyTween::HasTween<T>>("HasTween", nullptr);
}

}  // namespace game
