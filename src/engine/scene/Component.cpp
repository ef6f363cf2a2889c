/*
 * Keeps a component's created and active states in line with its own switch and its object's, and
 * starts and stops its routines. SetEnabled only records the switch and leaves the consequences to
 * Refresh, which runs the hooks and joins or leaves the world. Routines are started with the
 * component as their host.
 */
#include "engine/scene/Component.h"

#include "engine/base/Log.h"
#include "engine/input/Pointers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine {

Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
    if (dying_ || enabled_ == enabled) return;
    enabled_ = enabled;
    if (created_) Refresh();  // else its object's activation has not come to it yet
}

// On an active object, an enabled component gets OnCreated and then OnEnabled; a disabled one gets
// OnCreated alone.
void Component::Refresh() {
    if (owner_->ActiveInHierarchy() && !created_ && !dying_) {
        // Set before the hook, so that a SetEnabled inside OnCreated, which comes back here, does
        // not create it twice.
        created_ = true;
        World::Call(*this, &Component::OnCreated);
    }
    // The hook may have changed any of the switches.
    const bool active = created_ && enabled_ && owner_->ActiveInHierarchy();
    if (active == active_) return;
    // Also set before the hooks, so a nested call compares against the new state.
    active_ = active;
    if (active) {
        World::Join(*this);
        World::Call(*this, &Component::OnEnabled);
    } else {
        World::Leave(*this);
        World::Call(*this, &Component::OnDisabled);
        Pointers::Leave(*this);
    }
}

RoutineHandle Component::StartRoutine(Routine routine) {
    // StopRoutines does nothing while this is false, so both overloads set it before starting.
    hasRoutines_ = true;
    return Routines::Start(*this, std::move(routine));
}

RoutineHandle Component::StartRoutine(std::string_view method, std::span<const Value> arguments) {
    const Value result = GetClass().Call(static_cast<Object*>(this), method, arguments);
    const auto* record = result.If<SharedRecord>();
    // The method may return anything; only a record holding a Routine is accepted.
    if (record == nullptr || record->type != &Class::Of<Routine>()) {
        throw BadValue(std::string(method) + " is not a routine");
    }
    hasRoutines_ = true;
    // Moves the steps out of the record and passes the method's name along, by which StopRoutine
    // can find the routine.
    return Routines::Start(*this, std::move(*static_cast<Routine*>(record->data.get())),
                           std::string(method));
}

void Component::StopRoutine(std::string_view method) { Routines::Stop(*this, method); }

// Falls back to Object's class while the component's own is unset or not described.
const Class& Component::GetClass() const {
    return class_ != nullptr && class_->IsDescribed() ? *class_ : Object::GetClass();
}

// For an owner named "Lamp" and a class "Light" this gives "Lamp.Light"; without an owner, just
// "Light".
std::string Component::Text() const {
    return (owner_ != nullptr ? owner_->Name() + "." : std::string()) + GetClass().Name();
}

void Component::Dispose() { World::DestroyComponent(*this); }

}  // namespace engine
