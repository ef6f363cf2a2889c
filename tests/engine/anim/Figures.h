/*
 * Builds the smallest thing that can be animated, a figure whose child 0 is an arm, and a clip
 * that slides it.
 */
#pragma once

#include <string>

#include "engine/anim/Clip.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// A figure with one arm.
inline SceneObject& MakeFigure() {
    SceneObject& figure = SceneObject::Create("figure");
    SceneObject::Create("arm", &figure.GetTransform());
    return figure;
}

/// Moves the arm along x.
inline Clip& MakeClip(const std::string& name, float length, float from, float to,
                      bool loop = false) {
    Clip& clip = Asset::Make<Clip>(name);
    clip.length = length;
    clip.loop = loop;
    clip.poses = 2;
    clip.paths = {"arm"};
    // Joint 0 is an index into `paths`. The two values are the first and the last pose: from 0 to
    // 4, halfway shows 2.
    clip.positions = {.joints = {0}, .values = {{from, 0, 0}, {to, 0, 0}}};
    return clip;
}

inline float ArmOf(const SceneObject& figure) {
    return figure.GetTransform().Child(0)->LocalPosition().x;
}

}  // namespace engine
