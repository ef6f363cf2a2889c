#pragma once

#include <map>
#include <string>

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"
#include "engine/sound/SoundClip.h"

namespace game {

/// The loaded sounds, by their paths below "ResFile/".
class AudioClipManager : public Singleton<AudioClipManager> {
public:
    /// Null when it cannot be loaded; the next call tries again.
    engine::SoundClip* GetClip(const std::string& name);
    /// The same over several frames, for music. `done` may be called at once.
    void LoadClip(const std::string& name, engine::Delegate<void(engine::SoundClip*)> done);
    /// Unloads all but those that the scripts want to keep.
    void ClearAll();

private:
    friend class Singleton<AudioClipManager>;
    AudioClipManager() = default;

    std::map<std::string, engine::Handle<engine::SoundClip>> clips_;
};

}  // namespace game
