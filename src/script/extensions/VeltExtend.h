#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/Upcall.h"
#include "core/time/TimeMgr.h"
#include "engine/base/Delegate.h"
#include "engine/base/Math.h"
#include "engine/base/Text.h"
#include "engine/base/Value.h"
#include "engine/lua/Lua.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/TextSettings.h"

namespace engine {
class ClipPlayer;
class Font;
class GridGroup;
class Image;
class Material;
class RectTransform;
class StateMachine;
}  // namespace engine

/// Small operations on engine objects that the whole client and the scripts share; to scripts they
/// are methods of the object that comes first. One that takes a pointer there bears an object that
/// is gone, and then does nothing or gives a neutral value. What makes no sense, like a grid
/// without columns, throws.
///
/// Higher layers add operations on what stands there.
namespace game::VeltExtend {

/// The class as which scripts see what belongs to no object.
struct Statics {};

using Objects = std::vector<engine::Handle<engine::SceneObject>>;
using Text = std::optional<std::string>;  // nothing is not the same as an empty text

// ---- scene objects (VeltExtend.Objects.cpp) ----

/// The names from the root down, "Root/A/B".
std::string EX_GetGameObjectPath(const engine::Component* conp);
bool IsNull(const engine::Object* o);

/// Destroys children at once, the last first, until `count` are left. 1001 at most.
void EX_ClearChild(engine::Transform& trans, int count);
/// Switches off the children from index `count` on.
void EX_HideChild(engine::Transform& trans, int count);
void Ex_SetObjsActive(const Objects& items, bool state);
/// Of the object and all that is active below it, whatever has such a component and a name that
/// does not begin with `fillter`.
void Ex_ChangeChildStateByComp(engine::SceneObject& obj, const std::string& type, bool state,
                               engine::GivenText fillter);
/// Lets the renderers be seen, or not. Those of inactive objects stay as they are.
void SetGameObjectShowState(engine::SceneObject& obj, bool state);

/// Puts it to the parent's place, unscaled. Without `isKeep` its rotation becomes one below the
/// parent; with it, the world's stays.
void Ex_SetAsChildObj(engine::SceneObject& go, engine::Transform* root, bool isKeep = true);

/// All of the tree.
void SetLayer(engine::Transform* root, int layer);
/// An object that is on the layer already is left alone with all below it, unless `bComplete`.
void EX_SetLayer(engine::SceneObject* obj, int layer, bool bSetAllChild, bool bComplete);
void EX_SetLayer(engine::SceneObject* obj, const std::string& layerName, bool bSetAllChild,
                 bool bComplete);
void Ex_SetObjLayer(engine::SceneObject& obj, int layer);
void Ex_SetObjLayer(engine::SceneObject& obj, const std::string& layer);

template <class T>
T& GetOrAddComponent(engine::SceneObject& obj) {
    return obj.GetOrAdd<T>();
}
engine::Component& GetOrAddComponent(engine::SceneObject& obj, const std::string& comp);
template <class T>
T* EX_GAComponent(engine::SceneObject* obj) {
    return obj != nullptr ? &obj->GetOrAdd<T>() : nullptr;
}
/// The nearest one, upwards.
template <class T>
T* EX_GetComponentInParent(const engine::SceneObject* obj, bool containSelf) {
    if (obj == nullptr) return nullptr;
    const engine::Transform* from = &obj->GetTransform();
    if (!containSelf) from = from->Parent();
    return from != nullptr ? from->Owner().GetInParents<T>() : nullptr;
}
engine::Component& Ex_AddComponent(engine::SceneObject& obj, const std::string& comp);
void Ex_RmvComponent(engine::SceneObject& obj, const std::string& comp);
/// A new object with the widgets "RectTransform", "Image" and "Text"; other names are skipped.
engine::SceneObject& Ex_CreateGameObject(const engine::SceneObject* obj, const std::string& strName,
                                         const std::vector<std::string>& types);

// ---- widgets (VeltExtend.Widgets.cpp) ----

/// Of the label at a path of children, where there is one.
void EX_SetUIText(engine::Transform* tran, const Text& path, const Text& text);
/// Of all images, raw images and labels that are active there. With a time they fade to it; the
/// last call counts.
void EX_GradualColorA(engine::Transform& trans, float value, float time);
void Ex_SetImageGray(engine::Image& img, bool state, engine::Material* mat);

using ClickHandler = engine::Delegate<void(engine::SceneObject*)>;
/// With `force` it takes the place of all that code has added.
void Ex_AddButton_Handle(engine::SceneObject& obj, ClickHandler func, bool force);
void Ex_AddButton(engine::SceneObject& obj, ClickHandler func);
void Ex_AddButtonReplace(engine::SceneObject& obj, ClickHandler func);

/// Makes a grid as long as `curCount` items need and moves it until the item `Index` is in view.
/// `x` and `y` are how many fit into the view, `height` is its length in the scrolling direction.
void EX_AdjustHight(engine::GridGroup* group, float height, int x, int y, int curCount,
                    int Index = 0);
/// For all its children.
void EX_AdjustHight(engine::GridGroup& group, float height, int mainCount_x, int mainCount_y);
/// Makes a grid with a number of columns as large as `Count` items need. `eGroupRelativeParent` is
/// an `engine::TextAnchor` or any other number.
void Ex_VericalAjustHight(engine::GridGroup& group, int Count, int eGroupRelativeParent);
/// Scrolls a row until that item is the first in view, or the end is reached.
void EX_ShowLeftFirst(engine::Transform* tran, int nSelectIndex, const engine::Action& action);
/// Scrolls until the item's row is in view, in a list with `colnum` items per row.
void SetScorllRectStay(engine::SceneObject& item, bool forward, int colnum);
/// Lets a list scroll only when it is longer than its view. The arrow says that there is more.
void Ex_ChangeSliderState(engine::SceneObject& go, engine::SceneObject* arrow);

/// Into the middle of `root`, as a square unless `side` is 0.
void Ex_SetItemInit(engine::RectTransform& rt, engine::Transform* root, int side);
void Ex_SetFullChild(engine::RectTransform& rt, engine::Transform* root);

float Ex_GetTextLength(const engine::SceneObject* gameObject, const Text& msg, engine::Font* mFont,
                       int mFontSize);
inline Upcall<float()> uiScale{"VeltExtend::uiScale"};
/// A point of the screen from its middle.
engine::Vector2 Ex_GetPositionBaseCanvas(engine::Vector2 pos);
engine::Vector2 Ex_GetMousePosition(const engine::SceneObject* obj, bool center);

// ---- delayed calls (VeltExtend.Actions.cpp) ----

/// Ends a repetition.
struct EX_StartInvokeSwitch {
    bool Switch = true;
};

/// As scripts hold one. `Coroutine_Runner::YieldAndCallback` starts it, or waits for it: of a
/// routine that runs already they get another, which ends with it.
using RoutinePointer = std::shared_ptr<engine::Routine>;

/// Calls `action` now and `endBackCall` after so many frames.
engine::Routine EX_WaitFrame(engine::Action action, engine::Action endBackCall, int nFrameNum);
/// Calls `action` again and again, every `nFrameNum` frames, and then `endBackCall`.
engine::Routine EX_WaitFrame(int nCirNum, engine::Action action, engine::Action endBackCall,
                             int nFrameNum);
using ValueAction = engine::Delegate<void(const engine::Value&)>;
engine::Routine EX_DelayAction(float time, engine::Action action);
engine::Routine EX_DelayAction(float time, engine::Value obj, ValueAction action);

// These start them on the object's `StartDelayAction`, or on the given component.
void EX_FrameAction(engine::SceneObject& obj, int nCirNum, engine::Action actionCirFunc,
                    engine::Action endBackCall, int nFrameNum);
/// On an inactive object it does not start.
RoutinePointer EX_FrameAction(engine::SceneObject& obj, engine::Action action,
                              engine::Action endBackCall, int nFrameNum);
/// Null, and no call, when the object is inactive or gone. This holds for the other two, too.
RoutinePointer EX_StartDelayAction(engine::SceneObject* obj, float time, engine::Action action);
RoutinePointer EX_StartDelayAction(engine::Component* host, float time, engine::Action action);
RoutinePointer EX_StartDelayAction(engine::Component* host, float time, engine::Value obj,
                                   ValueAction action);
void EX_StopAllDelayAction(engine::SceneObject& obj);
/// Calls every `time` seconds until the switch is off.
void EX_StartInvoke(engine::Component& host, float time, engine::Action action,
                    std::shared_ptr<EX_StartInvokeSwitch> Swich);

void Ex_AddTimeInterval(TimeMgr& timer, const Text& name, float time, TimeInterval call_func,
                        bool frame, float sec);

// ---- animation (VeltExtend.Animation.cpp) ----

bool Ex_HasAnimClip(const engine::StateMachine* anim, const std::string& clipName);
float Ex_HasAnimClipLength(const engine::StateMachine* anim, const std::string& clipName);
void Ex_CullingType(engine::StateMachine* anim, int val);
void Ex_PlayAction(engine::SceneObject& obj, const std::string& clipName);
void Ex_StopAnim(engine::SceneObject& obj);
void Ex_ContinueAnim(engine::SceneObject& obj);
/// Plays "idle2" once and then "idle". The name is that of the timer between them.
void EX_SetAnimatorHelper(engine::SceneObject* gameObject, const std::string& mAnimIdleCountTime,
                          engine::StateMachine* mModelAnim);

/// Loads the clip from below "ResFile/" when the object's player does not have it.
void EX_PlayAnimationClip(engine::SceneObject* obj, const Text& anim);
void EX_PlayAnimationClipByName(engine::ClipPlayer* animComp, const std::string& anim);
float Ex_HasAnimationClipLength(engine::ClipPlayer* animComp, const std::string& clipName);
/// Each followed by a comma.
std::string Ex_GetClipNames(const engine::ClipPlayer* anim);

// ---- texts and numbers (VeltExtend.Texts.cpp) ----
// Lengths and positions count UTF-16 units. What cuts a character in two leaves it out. Where
// `gameObject` comes first, it says only whether anything is done at all.

/// What weighs 2 in a name; all else weighs 1.
enum class SplitType {
    ASCII = 1,    // all but ASCII, and "?"
    GB = 2,       // what takes more than one byte in the text encoding, which is UTF-8
    Unicode = 3,  // units from 256 on
    UTF8 = 4      // what takes more than one byte in UTF-8
};
/// As much of the beginning as weighs no more than the limit.
std::string Ex_GetSplitName(const Text& inputfielt, SplitType checkType, int CHARACTER_LIMIT);
/// Its weight as `ASCII`.
int Ex_GetByteLenght(engine::GivenText str);

std::string Ex_Trim(const engine::SceneObject* gameObject, const Text& str, const Text& trimStr);
/// The first match of a pattern.
std::string Ex_StringMatch(const engine::SceneObject* gameObject, const Text& str,
                           const Text& negex);
/// At the first character of `splitChar`.
std::optional<std::vector<std::string>> Ex_Split(const engine::SceneObject* gameObject,
                                                 const Text& str, const Text& splitChar);
int Ex_GetByteCount(const engine::SceneObject* gameObject, const Text& str);
/// Empty when `newValue` is: it does not take parts away.
std::string Ex_StringReplace(const engine::SceneObject* gameObject, const Text& targetStr,
                             const Text& oldValue, const Text& newValue);

/// Whether `str` contains `pat`.
bool EX_StringEquial(const Text& str, const Text& pat);
/// From the position `leng` to the end.
std::string EX_Substring(const Text& str, int leng);
/// Without as many units at its beginning as `lengStr` has.
std::string EX_RepSubstring(const Text& str, const std::string& lengStr);
/// What follows the pattern on its line.
std::string EX_MattchStringValue(const Text& str, const std::string& pat);
/// Whether one begins with the other; but nothing begins with an empty `a`.
bool Ex_StartsWith(const std::string& a, const std::string& b);
bool Ex_Equals(const std::string& a, const std::string& b);
std::string Ex_ChangeTextColor(const std::string& str, int c);

bool EX_Equals(const engine::Vector3& vec1, const engine::Vector3& vec2);
bool EX_Equals(const engine::Vector2& vec1, const engine::Vector2& vec2);
float EX_Distance(float x1, float y1, float x2, float y2);
engine::Vector2 EX_MinPoint(float x1, float y1, float x2, float y2);

/// Runs a file with the table as its globals.
void Ex_DoLuaContext(std::shared_ptr<engine::LuaTable> tbl, const std::string& path);

// ---- the pointer (CheckPointerOverObject.cpp) ----

/// Whether the pointer is over the widget of this object, or of one of the others; hidden below
/// others it counts, too.
bool EX_IsPointerOverUIObject(engine::SceneObject& obj, const Objects& include = {});
/// Calls at each press, `actionOver` on those and `actionSide` beside them.
void EX_CheckPointerUI(engine::SceneObject& obj, engine::Action actionOver,
                       engine::Action actionSide, const Objects& include = {});
/// Calls at each press on the object in the world; with `bNoPointUI` not through an image.
void EX_CheckPointObj(engine::SceneObject& obj, engine::Action actionOver, bool bNoPointUI);

}  // namespace game::VeltExtend
