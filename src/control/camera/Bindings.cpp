/*
 * Makes the camera components known to Lua: the showcase, fitting and orbit cameras in a helper,
 * the story camera in `DescribeControlCamera`. Each description pairs a C++ member with the string
 * under which scripts reach it. The code only registers; it creates no camera and moves none.
 */
#include "control/camera/Bindings.h"

#include "control/camera/ExhibitionCameraAnimation.h"
#include "control/camera/FbxCameraAnimation.h"
#include "control/camera/FittingCameraControl.h"
#include "control/camera/TFirstPersonCameraControl.h"
#include "engine/lua/Describe.h"
#include "script/extensions/VeltExtend.h"
#include "world/units/GameObjectUnit.h"

namespace game {

using engine::Describe;

namespace {

void DescribeShowcaseCameras() {
    using Showcase = ExhibitionCameraAnimation;
    // `PlayCameraAnimation` has two overloads, and a bare member pointer would be ambiguous, so
    // each cast picks one. Both go under the same name and differ in their arguments: a string, or
    // a model and an index.
    Describe<Showcase>("ExhibitionCameraAnimation")
        .Field<&Showcase::m_Camera>("m_Camera")
        .Method<static_cast<void (Showcase::*)(const std::string&)>(
            &Showcase::PlayCameraAnimation)>("PlayCameraAnimation")
        .Method<static_cast<void (Showcase::*)(const engine::SceneObject&, int)>(
            &Showcase::PlayCameraAnimation)>("PlayCameraAnimation")
        .Method<&Showcase::ResetCameraAnimation>("ResetCameraAnimation")
        .Method<&Showcase::OnLoadPostProcessing>("OnLoadPostProcessing");
    // Described without members, so that scripts get the type's name and nothing of its own to
    // call.
    Describe<ExhibitionCameraAnimationSuicide>("ExhibitionCameraAnimationSuicide");
    using Fitting = FittingCameraControl;
    // Scripts depend on the strings, not on the C++ names. A member such as `maxFoucsRotateX` may
    // be renamed in C++ as long as its string stays.
    Describe<Fitting>("FittingCameraControl")
        .Field<&Fitting::maxFoucsRotateX>("maxFoucsRotateX")
        .Field<&Fitting::minFocusRotateX>("minFocusRotateX")
        .Field<&Fitting::maxFov>("maxFov")
        .Field<&Fitting::minFov>("minFov")
        .Field<&Fitting::xSpeed>("xSpeed")
        .Field<&Fitting::ySpeed>("ySpeed")
        .Field<&Fitting::viewSpeed>("viewSpeed")
        .Field<&Fitting::acceleration_x>("acceleration_x")
        .Field<&Fitting::acceleration_y>("acceleration_y")
        .Field<&Fitting::m_FocusPoint>("m_FocusPoint")
        .Field<&Fitting::m_camera>("m_camera")
        .Field<&Fitting::isFixed>("isFixed")
        .Field<&Fitting::curRotX>("curRotX")
        .Method<&Fitting::RotateCamera>("RotateCamera")
        .Method<&Fitting::ScrollMouse>("ScrollMouse")
        .Method<&Fitting::DoCameraScale>("DoCameraScale")
        .Method<&Fitting::SetCamera>("SetCamera");
    using Orbit = TFirstPersonCameraControl;
    // `ClampAngle` and `ScrollLimit` are registered as statics, so they need no camera object,
    // while `SetPose` does.
    Describe<Orbit>("TFirstPersonCameraControl")
        .Property<&Orbit::target>("target")
        .Field<&Orbit::xSpeed>("xSpeed")
        .Field<&Orbit::ySpeed>("ySpeed")
        .Field<&Orbit::yMinLimit>("yMinLimit")
        .Field<&Orbit::yMaxLimit>("yMaxLimit")
        .Field<&Orbit::scrollSpeed>("scrollSpeed")
        .Field<&Orbit::zoomMin>("zoomMin")
        .Field<&Orbit::zoomMax>("zoomMax")
        .Method<&Orbit::SetPose>("SetPose")
        .Static<&Orbit::ClampAngle>("ClampAngle")
        .Static<&Orbit::ScrollLimit>("ScrollLimit");
}

}  // namespace

void DescribeControlCamera() {
    DescribeShowcaseCameras();
    using Flight = FbxCameraAnimation;
    // `Instance` is a static property: scripts fetch the one story camera through it and call the
    // methods below on the result.
    Describe<Flight>("FbxCameraAnimation")
        .StaticProperty<&Flight::Instance>("Instance")
        .Property<&Flight::State>("State")
        .Method<&Flight::Play>("Play")
        .Method<&Flight::GetFbxCameraAnimationName>("GetFbxCameraAnimationName")
        .Method<&Flight::BreakAnim>("BreakAnim")
        .Method<&Flight::IsAnimating>("IsAnimating")
        .Method<&Flight::IsCutscene>("IsCutscene")
        .Method<&Flight::SetOtherUIVisible>("SetOtherUIVisible");
    Describe<FbxCameraAnimationNode>("FbxCameraAnimationNode")
        .Field<&FbxCameraAnimationNode::m_CameraNode>("m_CameraNode");
    // The function belongs to `FbxCameraAnimation`, but scripts call it as a static of
    // `VeltExtend`. Moving it to the other description would break those calls.
    Describe<VeltExtend::Statics>("VeltExtend")
        .Static<&Flight::PlayFbxCameraAnimation>("PlayFbxCameraAnimation");
}

}  // namespace game
