#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/Animated.h"
#include "engine/anim/Bones.h"

namespace engine {

/// Plays single clips by name, one at a time. What a clip does not move stays alone.
class ClipPlayer final : public Animated {
public:
    struct State {
        std::string name;
        Handle<Clip> clip;
        float time = 0;  // seconds; may be written
        float speed = 1;
    };

    std::vector<State> states;      // in the order of adding
    Handle<Clip> defaultClip;       // joins the states when it plays
    bool playAutomatically = true;  // each time when it is enabled

    /// In place of the one that has the name already.
    void Add(Clip* clip, std::string name);
    bool Has(std::string_view name) { return Find(name) != nullptr; }
    State* Find(std::string_view name);

    /// From the start; without a name, the default clip. False when there is none.
    bool Play(std::string_view name = {});
    void Stop() { isPlaying_ = false; }
    /// Shows the first moment of what plays, or played last.
    void Rewind();
    bool IsPlaying() const { return isPlaying_; }

    void OnEnabled() override;

protected:
    void Step(float seconds, ClipEvents& events) override;
    void ShowNow() override;

private:
    void Show(const Clip& clip, float time);

    std::size_t current_ = 0;  // among the states
    bool isPlaying_ = false;
    bool isFresh_ = true;  // no time has passed yet
    // Of the clip that was shown last.
    Handle<Clip> bound_;
    std::vector<std::uint16_t> places_;
    Bones bones_;
};

}  // namespace engine
