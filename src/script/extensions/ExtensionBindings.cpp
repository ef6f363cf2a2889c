/*
 * Describes the extension functions for scripts, in five groups by subject that DescribeExtensions
 * runs in turn. A free function entered with Method appears as a method of the type it takes
 * first; one entered with Static is called without a receiver. The same type is described in
 * several places, each adding to it: SceneObject has entries in all five groups. Values after a
 * name are defaults for the last parameters, so scripts may leave those out.
 */
#include "script/extensions/ExtensionBindings.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/anim/StateMachine.h"
#include "engine/lua/Describe.h"
#include "engine/text/Font.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/layout/GridGroup.h"
#include "script/extensions/BitOper.h"
#include "script/extensions/CheckPointerOverObject.h"
#include "script/extensions/StartDelayAction.h"
#include "script/extensions/VeltExtend.h"

namespace game {

using engine::Action;
using engine::Component;
using engine::Describe;
using engine::SceneObject;
using engine::Transform;
using engine::Vector2;
using engine::Vector3;
using VeltExtend::RoutinePointer;

namespace {

/// One of several functions of a name.
template <class F>
constexpr F* Form(F* function) {
    // F is spelled out by the caller as a function type, which makes the compiler pick the one
    // overload that matches. Form<void(SceneObject&, int)>(&VeltExtend::Ex_SetObjLayer) gives the
    // form that takes a number, not the one that takes a text. It is constexpr because the result
    // is used as a template argument.
    return function;
}

// The type is described without a constructor, so this is how a script gets one. Ownership is
// shared, so the switch lives as long as anyone holds it.
std::shared_ptr<VeltExtend::EX_StartInvokeSwitch> NewSwitch() {
    return std::make_shared<VeltExtend::EX_StartInvokeSwitch>();
}

// Covers layers, components, children and paths of scene objects.
void DescribeObjectExtensions() {
    Describe<engine::Object>("Object").Method<&VeltExtend::IsNull>("IsNull");
    // The layer functions come in pairs, taking the layer as a number or as a text. EX_SetLayer
    // receives a pointer, which can be null; Ex_SetObjLayer receives a reference, which cannot.
    // Ex_CreateGameObject defaults to an empty list of texts, and Ex_SetAsChildObj to true.
    Describe<SceneObject>("SceneObject")
        .Method<Form<void(SceneObject*, int, bool, bool)>(&VeltExtend::EX_SetLayer)>("EX_SetLayer")
        .Method<Form<void(SceneObject*, const std::string&, bool, bool)>(&VeltExtend::EX_SetLayer)>(
            "EX_SetLayer")
        .Method<Form<void(SceneObject&, int)>(&VeltExtend::Ex_SetObjLayer)>("Ex_SetObjLayer")
        .Method<Form<void(SceneObject&, const std::string&)>(&VeltExtend::Ex_SetObjLayer)>(
            "Ex_SetObjLayer")
        .Method<Form<Component&(SceneObject&, const std::string&)>(&VeltExtend::GetOrAddComponent)>(
            "GetOrAddComponent")
        .Method<&VeltExtend::Ex_AddComponent>("Ex_AddComponent")
        .Method<&VeltExtend::Ex_RmvComponent>("Ex_RmvComponent")
        .Method<&VeltExtend::Ex_CreateGameObject>("Ex_CreateGameObject", std::vector<std::string>())
        .Method<&VeltExtend::Ex_ChangeChildStateByComp>("Ex_ChangeChildStateByComp")
        .Method<&VeltExtend::SetGameObjectShowState>("SetGameObjectShowState")
        .Method<&VeltExtend::Ex_SetAsChildObj>("Ex_SetAsChildObj", true);
    Describe<Component>("Component")
        .Method<&VeltExtend::EX_GetGameObjectPath>("EX_GetGameObjectPath");
    Describe<Transform>("Transform")
        .Method<&VeltExtend::EX_ClearChild>("EX_ClearChild")
        .Method<&VeltExtend::EX_HideChild>("EX_HideChild");
}

// Covers texts, layout, buttons, sliders and the pointer. Transform and SceneObject are described
// a second time here, with other members than before.
void DescribeWidgetExtensions() {
    using engine::GridGroup;
    Describe<Transform>("Transform")
        .Method<&VeltExtend::EX_SetUIText>("EX_SetUIText")
        .Method<&VeltExtend::EX_ShowLeftFirst>("EX_ShowLeftFirst", nullptr)
        .Method<&VeltExtend::EX_GradualColorA>("EX_GradualColorA");
    Describe<engine::RectTransform>("RectTransform")
        .Method<&VeltExtend::Ex_SetItemInit>("Ex_SetItemInit")
        .Method<&VeltExtend::Ex_SetFullChild>("Ex_SetFullChild");
    // The two forms of EX_AdjustHight differ in their number of arguments. Besides the grid, the
    // first takes a float and four whole numbers, the last of them 0 by default, so it fits four
    // or five arguments; the second takes exactly three. Another default on the first would make
    // three arguments fit both.
    Describe<GridGroup>("GridGroup")
        .Method<Form<void(GridGroup*, float, int, int, int, int)>(&VeltExtend::EX_AdjustHight)>(
            "EX_AdjustHight", 0)
        .Method<Form<void(GridGroup&, float, int, int)>(&VeltExtend::EX_AdjustHight)>(
            "EX_AdjustHight")
        .Method<&VeltExtend::Ex_VericalAjustHight>("Ex_VericalAjustHight");
    Describe<engine::Image>("Image").Method<&VeltExtend::Ex_SetImageGray>("Ex_SetImageGray");
    // EX_CheckPointerUI is entered under two names, the second ending in X, and both lead to the
    // same function. The default Objects() is an empty list, so only hits on the object itself
    // count unless a script names others.
    Describe<SceneObject>("SceneObject")
        .Method<&VeltExtend::Ex_AddButton>("Ex_AddButton")
        .Method<&VeltExtend::Ex_AddButtonReplace>("Ex_AddButtonReplace")
        .Method<&VeltExtend::Ex_ChangeSliderState>("Ex_ChangeSliderState", nullptr)
        .Method<&VeltExtend::SetScorllRectStay>("SetScorllRectStay")
        .Method<&VeltExtend::Ex_GetTextLength>("Ex_GetTextLength")
        .Method<&VeltExtend::Ex_GetMousePosition>("Ex_GetMousePosition")
        .Method<&VeltExtend::EX_IsPointerOverUIObject>("EX_IsPointerOverUIObject",
                                                       VeltExtend::Objects())
        .Method<&VeltExtend::EX_CheckPointerUI>("EX_CheckPointerUI", VeltExtend::Objects())
        .Method<&VeltExtend::EX_CheckPointerUI>("EX_CheckPointerUIX", VeltExtend::Objects())
        .Method<&VeltExtend::EX_CheckPointObj>("EX_CheckPointObj");
    // Of the two forms of CheckPointUI only the one without arguments is given to scripts, which
    // tests the current pointer position; the one that takes a pixel stays on the C++ side.
    // SetUICheckData may be called with the two actions alone.
    Describe<CheckPointerOverObject>("CheckPointerOverObject")
        .Static<&CheckPointerOverObject::Get>("Get")
        .Static<static_cast<bool (*)()>(&CheckPointerOverObject::CheckPointUI)>("CheckPointUI")
        .Method<&CheckPointerOverObject::SetUICheckData>("SetUICheckData", VeltExtend::Objects())
        .Method<&CheckPointerOverObject::SetObjCheckData>("SetObjCheckData");
    // The position itself is the receiver, so a script calls this on a Vector2.
    Describe<Vector2>("Vector2").Method<&VeltExtend::Ex_GetPositionBaseCanvas>(
        "Ex_GetPositionBaseCanvas");
}

// Covers actions that run later: after a number of frames, after a delay or repeatedly.
void DescribeActionExtensions() {
    Describe<StartDelayAction>("StartDelayAction").Static<&StartDelayAction::Get>("Get");
    Describe<VeltExtend::EX_StartInvokeSwitch>("EX_StartInvokeSwitch")
        .Property<&VeltExtend::EX_StartInvokeSwitch::Switch>("Switch");
    // A namespace cannot be described as a type, so Statics stands for it, and scripts see it as
    // VeltExtend. Two later groups add to the same name. EX_StartInvokeSwitch is both a type
    // described above and, here, the function that makes one.
    Describe<VeltExtend::Statics>("VeltExtend")
        .Static<&NewSwitch>("EX_StartInvokeSwitch")
        .Static<Form<engine::Routine(Action, Action, int)>(&VeltExtend::EX_WaitFrame)>(
            "EX_WaitFrame")
        .Static<Form<engine::Routine(int, Action, Action, int)>(&VeltExtend::EX_WaitFrame)>(
            "EX_WaitFrame");
    // The first argument tells the two forms of EX_FrameAction apart: a number or an action. Only
    // the form that starts with an action returns a RoutinePointer; after the other a script has
    // nothing to hold on to.
    Describe<SceneObject>("SceneObject")
        .Method<Form<void(SceneObject&, int, Action, Action, int)>(&VeltExtend::EX_FrameAction)>(
            "EX_FrameAction")
        .Method<Form<RoutinePointer(SceneObject&, Action, Action, int)>(
            &VeltExtend::EX_FrameAction)>("EX_FrameAction")
        .Method<Form<RoutinePointer(SceneObject*, float, Action)>(
            &VeltExtend::EX_StartDelayAction)>("EX_StartDelayAction")
        .Method<&VeltExtend::EX_StopAllDelayAction>("EX_StopAllDelayAction");
    // EX_StartDelayAction is entered for components as well as for scene objects. Here it has a
    // second form, with a value between the delay and the action, so two arguments pick the plain
    // form and three the one with a value.
    Describe<Component>("Component")
        .Method<Form<RoutinePointer(Component*, float, Action)>(&VeltExtend::EX_StartDelayAction)>(
            "EX_StartDelayAction")
        .Method<Form<RoutinePointer(Component*, float, engine::Value, VeltExtend::ValueAction)>(
            &VeltExtend::EX_StartDelayAction)>("EX_StartDelayAction")
        .Method<&VeltExtend::EX_StartInvoke>("EX_StartInvoke");
    Describe<TimeMgr>("TimeMgr").Method<&VeltExtend::Ex_AddTimeInterval>("Ex_AddTimeInterval");
}

// Covers the two kinds of animation player, StateMachine and ClipPlayer, and the functions that
// start from the scene object instead.
void DescribeAnimationExtensions() {
    Describe<engine::StateMachine>("StateMachine")
        .Method<&VeltExtend::Ex_HasAnimClip>("Ex_HasAnimClip")
        .Method<&VeltExtend::Ex_HasAnimClipLength>("Ex_HasAnimClipLength")
        .Method<&VeltExtend::Ex_CullingType>("Ex_CullingType");
    Describe<engine::ClipPlayer>("ClipPlayer")
        .Method<&VeltExtend::EX_PlayAnimationClipByName>("EX_PlayAnimationClipByName")
        .Method<&VeltExtend::Ex_GetClipNames>("Ex_GetClipNames");
    Describe<SceneObject>("SceneObject")
        .Method<&VeltExtend::Ex_PlayAction>("Ex_PlayAction")
        .Method<&VeltExtend::Ex_StopAnim>("Ex_StopAnim")
        .Method<&VeltExtend::Ex_ContinueAnim>("Ex_ContinueAnim")
        .Method<&VeltExtend::EX_SetAnimatorHelper>("EX_SetAnimatorHelper")
        .Method<&VeltExtend::EX_PlayAnimationClip>("EX_PlayAnimationClip");
    // Entered as a static, so unlike Ex_HasAnimClipLength it is not called on a StateMachine.
    Describe<VeltExtend::Statics>("VeltExtend")
        .Static<&VeltExtend::Ex_HasAnimationClipLength>("Ex_HasAnimationClipLength");
}

/// Takes any number as the type: an unknown one gives an empty text.
std::string GetSplitName(const VeltExtend::Text& name, int type, int length) {
    // Scripts pass the type as a number, and the cast turns it into the enum that the C++ function
    // expects.
    return VeltExtend::Ex_GetSplitName(name, static_cast<VeltExtend::SplitType>(type), length);
}

// Covers texts, distances, comparisons and bits.
void DescribeTextExtensions() {
    using VeltExtend::SplitType;
    Describe<SplitType>("SplitType")
        .Enumerator("ASCII", SplitType::ASCII)
        .Enumerator("GB", SplitType::GB)
        .Enumerator("Unicode", SplitType::Unicode)
        .Enumerator("UTF8", SplitType::UTF8);
    // These work on texts but are entered as methods of SceneObject, so a script needs an object
    // to call them on. The text functions under VeltExtend below do not.
    Describe<SceneObject>("SceneObject")
        .Method<&VeltExtend::Ex_Trim>("Ex_Trim")
        .Method<&VeltExtend::Ex_StringMatch>("Ex_StringMatch")
        .Method<&VeltExtend::Ex_Split>("Ex_Split")
        .Method<&VeltExtend::Ex_GetByteCount>("Ex_GetByteCount")
        .Method<&VeltExtend::Ex_StringReplace>("Ex_StringReplace");
    // Each vector type gets only its own form of EX_Equals, so a Vector3 is never compared by the
    // form for two axes.
    Describe<Vector3>("Vector3")
        .Method<Form<bool(const Vector3&, const Vector3&)>(&VeltExtend::EX_Equals)>("EX_Equals");
    Describe<Vector2>("Vector2")
        .Method<Form<bool(const Vector2&, const Vector2&)>(&VeltExtend::EX_Equals)>("EX_Equals");
    // Ex_GetSplitName is bound to the wrapper above, not to the function of that name. The strings
    // are spelled as the functions are, and scripts have to use the same spelling.
    Describe<VeltExtend::Statics>("VeltExtend")
        .Static<&GetSplitName>("Ex_GetSplitName")
        .Static<&VeltExtend::Ex_GetByteLenght>("Ex_GetByteLenght")
        .Static<&VeltExtend::EX_StringEquial>("EX_StringEquial")
        .Static<&VeltExtend::EX_Substring>("EX_Substring")
        .Static<&VeltExtend::EX_RepSubstring>("EX_RepSubstring")
        .Static<&VeltExtend::EX_MattchStringValue>("EX_MattchStringValue")
        .Static<&VeltExtend::EX_Distance>("EX_Distance")
        .Static<&VeltExtend::EX_MinPoint>("EX_MinPoint");
    // All are statics on whole numbers. Make32Data(5, 2) gives 5 + 2 * 65536 = 131077, from which
    // Get32DataX reads 5 and Get32DataY reads 2. CheckBitState(5, 2) is true, as 5 is 101 in
    // binary, and CheckBitState(5, 1) is false. RShift(-8, 1) gives -4, and LShift(1, 64) gives 1,
    // because the count wraps to 0.
    Describe<BitOper>("BitOper")
        .Static<&BitOper::BNot>("BNot")
        .Static<&BitOper::BAnd>("BAnd")
        .Static<&BitOper::BOr>("BOr")
        .Static<&BitOper::BXor>("BXor")
        .Static<&BitOper::LShift>("LShift")
        .Static<&BitOper::RShift>("RShift")
        .Static<&BitOper::CheckBitState>("CheckBitState")
        .Static<&BitOper::Make32Data>("Make32Data")
        .Static<&BitOper::Get32DataX>("Get32DataX")
        .Static<&BitOper::Get32DataY>("Get32DataY");
}

}  // namespace

// A new group has to be called from here to reach scripts. The tween functions are not included:
// DescribeScript calls DescribeTweenExtensions separately, right after this.
void DescribeExtensions() {
    DescribeObjectExtensions();
    DescribeWidgetExtensions();
    DescribeActionExtensions();
    DescribeAnimationExtensions();
    DescribeTextExtensions();
}

}  // namespace game
