#pragma once

#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/Class.h"
#include "engine/base/Object.h"
#include "engine/scene/Routine.h"

namespace engine {

class Collider;
class SceneObject;
class Transform;

/// A part of a scene object. Override the hooks below; the frame calls only those that a class
/// overrides, so they must be public. An exception in a hook is logged; the other components go on.
class Component : public Object {
public:
    ~Component() override;

    SceneObject& Owner() const { return *owner_; }
    Transform& GetTransform() const { return *transform_; }

    /// The component's own switch; frame hooks run while it is on and the object is active.
    bool Enabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    bool IsActive() const { return active_; }
    /// The hooks that its class overrides, as flags.
    unsigned Hooks() const { return class_->hooks; }

    RoutineHandle StartRoutine(Routine routine);
    /// Starts a described method that returns a routine, so that it can be stopped by its name.
    RoutineHandle StartRoutine(std::string_view method, std::span<const Value> arguments = {});
    void StopRoutine(std::string_view method);
    void StopRoutines() {
        if (hasRoutines_) Routines::Stop(*this);
    }

    const Class& GetClass() const override;
    std::string Text() const override;

    /// Runs inside `Add` when the object is active, else at its first activation; also when the
    /// component is not enabled.
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    /// Once, at the start of the first frame in which the component is active.
    virtual void OnStarted() {}
    virtual void OnFixedStep() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnDisabled() {}
    /// The last call; the handles of the component still hold. Only for components that were
    /// created.
    virtual void OnDestroyed() {}
    /// The process ends.
    virtual void OnQuit() {}
    /// After the first frame that shows a renderer of the object, and after the first one that
    /// does not. These two reach components that are not enabled, too.
    virtual void OnBecameVisible() {}
    virtual void OnBecameInvisible() {}
    // A collider came into a trigger of the object, is still there after a frame, or has gone from
    // it, destroyed perhaps: then it is null.
    virtual void OnTriggerEnter(Collider&) {}
    virtual void OnTriggerStay(Collider&) {}
    virtual void OnTriggerExit(Collider*) {}
    /// The object hangs elsewhere now, and has kept its place in the world or below its parent.
    /// This one reaches components that were never created, too.
    virtual void OnParentChanged([[maybe_unused]] bool keptWorld) {}
    /// The object is on another layer now. Reaches all components, too.
    virtual void OnLayerChanged() {}

protected:
    Component() = default;

private:
    friend class SceneObject;
    friend class Transform;
    friend class World;

    void Dispose() override;

    /// Brings the created and active states in line with the switches and the object.
    void Refresh();
    /// Whether they are, on an object that is active or not.
    bool IsSettled(bool objectActive) const {
        return (created_ || dying_ || !objectActive) &&
               active_ == (created_ && enabled_ && objectActive);
    }

    // The object and its transform outlive the component.
    SceneObject* owner_ = nullptr;
    Transform* transform_ = nullptr;
    const Class* class_ = nullptr;
    std::uint64_t order_ = 0;  // of adding, over the whole world
    bool enabled_ = true;
    bool created_ = false;
    bool active_ = false;
    bool started_ = false;
    bool dying_ = false;
    bool hasRoutines_ = false;  // or once had
};

/// Which frame hooks a class overrides.
enum class Hook : unsigned { Frame = 1, LateFrame = 2, FixedStep = 4 };

/// The class record of a component kind, with what is needed to make and run one.
template <class T>
const Class& ComponentClass() {
    static_assert(std::is_base_of_v<Component, T>);
    static const Class& type = [&]() -> const Class& {
        using Base = void (Component::*)();
        Class& made = Class::Of<T>();
        if constexpr (!std::is_same_v<decltype(&T::OnFrame), Base>) {
            made.hooks |= static_cast<unsigned>(Hook::Frame);
        }
        if constexpr (!std::is_same_v<decltype(&T::OnLateFrame), Base>) {
            made.hooks |= static_cast<unsigned>(Hook::LateFrame);
        }
        if constexpr (!std::is_same_v<decltype(&T::OnFixedStep), Base>) {
            made.hooks |= static_cast<unsigned>(Hook::FixedStep);
        }
        // A second base may have hooks of its own, as `PointerHandler` has.
        if constexpr (requires { T::template Overridden<T>(); }) {
            made.hooks |= T::template Overridden<T>();
        }
        if constexpr (std::is_default_constructible_v<T>) {
            made.create = []() -> std::unique_ptr<Object> { return std::make_unique<T>(); };
        }
        return made;
    }();
    return type;
}

}  // namespace engine
