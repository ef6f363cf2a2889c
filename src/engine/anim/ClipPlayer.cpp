/*
 * Plays one clip at a time out of a list of named states. Play chooses a state, Step moves its
 * time on and collects the events passed, and Show writes the pose and the fields. The transforms
 * are looked up when a clip is first shown and kept until another one is.
 */
#include "engine/anim/ClipPlayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/anim/ClipEvents.h"
#include "engine/scene/Transform.h"

namespace engine {

void ClipPlayer::Add(Clip* clip, std::string name) {
    if (State* state = Find(name)) {
        // The state keeps its time and speed, so a clip swapped while playing goes on from the
        // same moment.
        state->clip = clip;
    } else {
        states.push_back({std::move(name), clip});
    }
}

ClipPlayer::State* ClipPlayer::Find(std::string_view name) {
    const auto found = std::ranges::find(states, name, &State::name);
    return found != states.end() ? &*found : nullptr;
}

bool ClipPlayer::Play(std::string_view name) {
    const auto find = [&] {
        return name.empty() ? std::ranges::find(states, defaultClip, &State::clip)
                            : std::ranges::find(states, name, &State::name);
    };
    auto found = find();
    if (found == states.end() && name.empty() && defaultClip) {
        // Adding may move the states in memory, so the search is done again.
        Add(defaultClip.get(), defaultClip->Name());
        found = find();
    }
    // On failure, whatever played before goes on.
    if (found == states.end() || !found->clip) return false;
    found->time = 0;
    current_ = static_cast<std::size_t>(found - states.begin());
    isPlaying_ = isFresh_ = true;
    return true;
}

void ClipPlayer::Rewind() {
    if (current_ >= states.size()) return;
    State& state = states[current_];
    state.time = 0;
    isFresh_ = true;
    if (const Clip* clip = state.clip.get()) Show(*clip, 0);
}

void ClipPlayer::OnEnabled() {
    Animated::OnEnabled();
    if (playAutomatically) Play();
}

void ClipPlayer::Step(float seconds, ClipEvents& events) {
    if (!isPlaying_ || current_ >= states.size()) return;
    State& state = states[current_];
    const Clip* clip = state.clip.get();
    if (clip == nullptr) {
        isPlaying_ = false;
        return;
    }
    const float from = state.time;
    state.time += seconds * std::max(state.speed, 0.0f);
    // A step of no time leaves isFresh_ set, so events at 0 still fire with the first real step.
    if (seconds > 0) {
        events.Collect(*this, *clip, from, state.time, std::exchange(isFresh_, false));
    }
    // Events were collected before this, as they need the time beyond the end. With length 2, a
    // time of 2.3 becomes 0.3 in a loop; otherwise it stops at 2 and shows the last pose.
    if (state.time >= clip->length) {
        isPlaying_ = clip->loop;
        state.time =
            clip->loop && clip->length > 0 ? std::fmod(state.time, clip->length) : clip->length;
    }
    // Comes last, since a setter run by SampleFields may change the states or destroy this player.
    Show(*clip, state.time);
}

void ClipPlayer::ShowNow() {
    if (!isPlaying_ || current_ >= states.size()) return;
    if (const Clip* clip = states[current_].clip.get()) Show(*clip, states[current_].time);
}

void ClipPlayer::Show(const Clip& clip, float time) {
    if (bound_.get() != &clip) {
        std::vector<Bones::Joint> joints;
        places_ = Bones::AddJoints(clip, joints);
        bones_ = Bones(GetTransform(), joints, clip.Name());
        bound_ = &clip;
    }
    static auto& pose = *new Pose;
    // The pose is shared by all players, so it first takes this figure's size and placements.
    bones_.Read(pose);
    clip.Sample(time, places_, pose);
    bones_.Write(pose);
    clip.SampleFields(time, GetTransform());
}

}  // namespace engine
