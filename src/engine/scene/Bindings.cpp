/*
 * Registers value types, scene objects, components, transforms and routines under the names that
 * templates and scripts use. DescribeScene is the entry point and ends by calling
 * DescribeRoutines. Local functions stand in where an operator, an overloaded method or a returned
 * reference needs one plain signature to bind. The strings are the outward names and may differ
 * from the C++ ones, so changing one breaks the templates and scripts that use it.
 */
#include "engine/scene/Bindings.h"

#include <glm/geometric.hpp>

#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

float Distance(const Vector3& a, const Vector3& b) { return glm::distance(a, b); }
Vector3 Add(const Vector3& a, const Vector3& b) { return a + b; }
Vector3 Subtract(const Vector3& a, const Vector3& b) { return a - b; }
// Takes the vector first, so it fits a script's `v * 2`.
Vector3 Scale(const Vector3& a, float factor) { return a * factor; }

Component* AddByName(SceneObject& object, const std::string& className) {
    return object.Add(className);
}
// Get also has a template form, used as `Get<Camera>()`, so the method's bare address would not
// settle on one function. This wrapper picks the form that takes a class name.
Component* GetByName(SceneObject& object, const std::string& className) {
    return object.Get(className);
}
// Instantiate yields a reference; the binding hands out a pointer instead, as Add and Get do.
SceneObject* Copy(SceneObject& source, Transform* parent) { return &Instantiate(source, parent); }

/// The routine's steps go to the host; starting it a second time does nothing.
RoutineHandle StartRoutine(Component& host, Routine& routine) {
    // The parameter is a reference, so the move takes the steps out of the caller's own routine.
    // The wrapper also settles which of Component's two StartRoutine overloads scripts get.
    return host.StartRoutine(std::move(routine));
}
Wait WaitUntil(const Delegate<bool()>& condition) { return Wait::Until(condition); }

void DescribeRoutines() {
    Describe<Routine>("Routine");
    Describe<RoutineHandle>("RoutineHandle")
        .Property<&RoutineHandle::IsRunning>("isRunning")
        .Method<&RoutineHandle::Stop>("Stop");
    // The callback gets an untyped pointer, so it must only be called with a RoutineHandle. It
    // answers the reverse of `isRunning`: true once the routine has finished or been stopped.
    Class::Of<RoutineHandle>().isOver = [](void* self) {
        return !static_cast<RoutineHandle*>(self)->IsRunning();
    };
    Describe<Wait>("Wait")
        .Static<&Wait::NextFrame>("NextFrame")
        .Static<&Wait::EndOfFrame>("EndOfFrame")
        .Static<&Wait::Seconds>("Seconds")
        .Static<&WaitUntil>("Until");
    // Component's description is in two parts: the routine calls are here beside their types, the
    // rest is in DescribeScene. Both must use the same name.
    Describe<Component>("Component")
        .Method<&StartRoutine>("StartRoutine")
        .Method<&Component::StopRoutines>("StopRoutines");
}

}  // namespace

void DescribeScene() {
    Describe<Vector2>("Vector2")
        .Constructor<float, float>()
        .Property<&Vector2::x>("x")
        .Property<&Vector2::y>("y");
    // `__add`, `__sub` and `__mul` are Lua's metamethod names for +, - and *, so scripts can write
    // `a + b` with vectors.
    Describe<Vector3>("Vector3")
        .Constructor<float, float, float>()
        .Property<&Vector3::x>("x")
        .Property<&Vector3::y>("y")
        .Property<&Vector3::z>("z")
        .Static<&Distance>("Distance")
        .Static<&Add>("__add")
        .Static<&Subtract>("__sub")
        .Static<&Scale>("__mul");
    Describe<Vector4>("Vector4")
        .Constructor<float, float, float, float>()
        .Property<&Vector4::x>("x")
        .Property<&Vector4::y>("y")
        .Property<&Vector4::z>("z")
        .Property<&Vector4::w>("w");
    // No constructor is described here; `Euler` builds a rotation from angles.
    Describe<Quaternion>("Quaternion")
        .Property<&Quaternion::x>("x")
        .Property<&Quaternion::y>("y")
        .Property<&Quaternion::z>("z")
        .Property<&Quaternion::w>("w")
        .Static<&EulerRotation>("Euler");
    Describe<Color>("Color")
        .Constructor<float, float, float, float>()
        .Property<&Color::r>("r")
        .Property<&Color::g>("g")
        .Property<&Color::b>("b")
        .Property<&Color::a>("a");
    Describe<Rect>("Rect")
        .Constructor<float, float, float, float>()
        .Field<&Rect::x>("x")
        .Field<&Rect::y>("y")
        .Field<&Rect::width>("width")
        .Field<&Rect::height>("height");

    Describe<Object>("Object").Property<&Object::InstanceId>("instanceId");
    // A property with a second accessor is written through that setter. `activeSelf` and
    // `activeInHierarchy` have a getter only, so a script switches an object with `SetActive`. The
    // nullptr beside `Instantiate` belongs to the last parameter of Copy, the parent.
    Describe<SceneObject>("SceneObject")
        .Property<&SceneObject::Name, &SceneObject::SetName>("name")
        .Property<&SceneObject::Tag, &SceneObject::SetTag>("tag")
        .Property<&SceneObject::Layer, &SceneObject::SetLayer>("layer")
        .Property<&SceneObject::ActiveSelf>("activeSelf")
        .Property<&SceneObject::ActiveInHierarchy>("activeInHierarchy")
        .Property<&SceneObject::GetTransform>("transform")
        .Method<&SceneObject::SetActive>("SetActive")
        .Method<&AddByName>("Add")
        .Method<&GetByName>("Get")
        .Static<&SceneObject::Find>("Find")
        .Static<&Copy>("Instantiate", nullptr)
        .Static<&Destroy>("Destroy", 0.0f)
        .Static<&DestroyNow>("DestroyNow");
    // Writing `enabled` goes through SetEnabled, so a script's assignment runs the same hooks as a
    // call from C++. The owner appears as `gameObject`.
    Describe<Component>("Component")
        .Property<&Component::Owner>("gameObject")
        .Property<&Component::GetTransform>("transform")
        .Property<&Component::Enabled, &Component::SetEnabled>("enabled");
    // `parent` and `childCount` are given getters only; a script moves a transform in the
    // hierarchy with `SetParent` and `SetSiblingIndex`.
    Describe<Transform>("Transform")
        .Property<&Transform::Parent>("parent")
        .Property<&Transform::ChildCount>("childCount")
        .Property<&Transform::Position, &Transform::SetPosition>("position")
        .Property<&Transform::LocalPosition, &Transform::SetLocalPosition>("localPosition")
        .Property<&Transform::Rotation, &Transform::SetRotation>("rotation")
        .Property<&Transform::EulerDegrees, &Transform::SetEulerDegrees>("euler")
        .Property<&Transform::LocalEulerDegrees, &Transform::SetLocalEulerDegrees>("localEuler")
        .Property<&Transform::LocalScale, &Transform::SetLocalScale>("localScale")
        .Property<&Transform::Forward, &Transform::SetForward>("forward")
        .Method<&Transform::SetParent>("SetParent", true)
        .Method<&Transform::Child>("Child")
        .Method<&Transform::FindChild>("FindChild")
        .Method<&Transform::SetSiblingIndex>("SetSiblingIndex")
        .Method<&Transform::LookAt>("LookAt", kUp);

    DescribeRoutines();
}

}  // namespace engine
