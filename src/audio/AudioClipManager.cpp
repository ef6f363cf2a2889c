#include "audio/AudioClipManager.h"

#include <vector>

#include "resource/bundles/ResLoadDataManager.h"
#include "resource/bundles/ResourceManager.h"
#include "script/queries/Query.h"

namespace game {

namespace {

bool MayGo(const std::string& name, const engine::SoundClip* clip) {
    if (clip == nullptr) return true;
    const auto answer = Query("CheckSoundState", name, static_cast<int>(clip->State()));
    return !answer || answer->GetBool(0);
}

}  // namespace

engine::SoundClip* AudioClipManager::GetClip(const std::string& name) {
    engine::Handle<engine::SoundClip>& clip = clips_[name];
    if (!clip) {
        clip = ResourceManager::Instance().LoadBundle<engine::SoundClip>("ResFile/" + name, true,
                                                                         false);
    }
    return clip.get();
}

void AudioClipManager::LoadClip(const std::string& name,
                                engine::Delegate<void(engine::SoundClip*)> done) {
    if (engine::SoundClip* clip = clips_[name].get()) return done(clip);
    const auto loaded = ResourceManager::LoadComp::Closure([=, this](engine::Object* asset, int) {
        auto* clip = dynamic_cast<engine::SoundClip*>(asset);
        clips_[name] = clip;
        done(clip);
    });
    if (!ResourceManager::Instance().StepLoadBundle("ResFile/" + name, loaded, 0, /*isHotRes=*/true,
                                                    /*isCompUnload=*/false)) {
        done(nullptr);
    }
}

void AudioClipManager::ClearAll() {
    std::vector<std::string> cleared;
    for (const auto& [name, clip] : clips_) {
        if (MayGo(name, clip.get())) cleared.push_back(name);
    }
    for (const std::string& name : cleared) {
        clips_.erase(name);
        const std::string bundle =
            ResourceManager::Instance().GetBundlePath("ResFile/" + name + ".velt3d");
        ResLoadDataManager::Instance().Unload(BundlePath(bundle), true);
    }
}

}  // namespace game
