#pragma once

#include <map>
#include <string_view>

namespace game {

// A state, the transition that leads to it and its `MovementType` share their number.
enum class StateID { NullStateID, IdleSearch, KeepStatic, FollowPath, ReactionManual };
enum class Transition { NullTransition, Idle, Static, Seeker, Manual };

std::string_view NameOf(StateID id);
std::string_view NameOf(Transition trans);

/// A state of `FSMSystem`, with the transitions that leave it.
class FSMState {
public:
    virtual ~FSMState() = default;

    StateID ID() const { return id_; }
    /// The null values, and a transition that it has already, are refused with an error.
    void AddTransition(Transition trans, StateID id);
    /// `NullStateID` when it has no such transition.
    StateID GetOutputState(Transition trans) const;

    virtual void DoBeforeEntering() {}
    virtual void DoBeforeLeaving() {}
    /// Performs a transition, when one is due.
    virtual void Reason() = 0;
    virtual void Act() = 0;

protected:
    explicit FSMState(StateID id) : id_(id) {}

private:
    StateID id_;
    std::map<Transition, StateID> transitions_;
};

}  // namespace game
