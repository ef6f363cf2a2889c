#include "control/movement/states/FSMState.h"

#include <fmt/format.h>

#include <array>

#include "core/util/Debuger.h"

namespace game {

std::string_view NameOf(StateID id) {
    static constexpr std::array kNames{"NullStateID", "IdleSearch", "KeepStatic", "FollowPath",
                                       "ReactionManual"};
    return kNames.at(static_cast<std::size_t>(id));
}

std::string_view NameOf(Transition trans) {
    static constexpr std::array kNames{"NullTransition", "Idle", "Static", "Seeker", "Manual"};
    return kNames.at(static_cast<std::size_t>(trans));
}

void FSMState::AddTransition(Transition trans, StateID id) {
    if (trans == Transition::NullTransition) {
        Debuger::LogError("FSMState ERROR: NullTransition is not allowed for a real transition");
    } else if (id == StateID::NullStateID) {
        Debuger::LogError("FSMState ERROR: NullStateID is not allowed for a real ID");
    } else if (!transitions_.emplace(trans, id).second) {
        Debuger::LogError(fmt::format(
            "FSMState ERROR: State {} already has transition {}Impossible to assign to another "
            "state",
            NameOf(id_), NameOf(trans)));
    }
}

StateID FSMState::GetOutputState(Transition trans) const {
    const auto found = transitions_.find(trans);
    return found != transitions_.end() ? found->second : StateID::NullStateID;
}

}  // namespace game
