#include "engine/sound/Bindings.h"

#include "engine/asset/Bundle.h"
#include "engine/lua/Describe.h"
#include "engine/sound/SoundListener.h"
#include "engine/sound/SoundSource.h"

namespace engine {

void DescribeSound() {
    Describe<SoundState>("SoundState")
        .Enumerator("Unloaded", SoundState::Unloaded)
        .Enumerator("Loading", SoundState::Loading)
        .Enumerator("Loaded", SoundState::Loaded)
        .Enumerator("Failed", SoundState::Failed);
    Describe<SoundClip>("SoundClip")
        .Extends<Asset>()
        .Property<&SoundClip::Length>("length")
        .Property<&SoundClip::State>("state");
    Describe<SoundSource>("SoundSource")
        .Field<&SoundSource::GetClip, &SoundSource::SetClip>("clip")
        .Field<&SoundSource::Volume, &SoundSource::SetVolume>("volume")
        .Field<&SoundSource::Pitch, &SoundSource::SetPitch>("pitch")
        .Field<&SoundSource::loop>("loop")
        .Field<&SoundSource::mute>("mute")
        .Field<&SoundSource::is3D>("is3D")
        .Field<&SoundSource::minDistance>("minDistance")
        .Field<&SoundSource::maxDistance>("maxDistance")
        .Field<&SoundSource::playOnStart>("playOnStart")
        .Property<&SoundSource::IsPlaying>("isPlaying")
        .Property<&SoundSource::Position, &SoundSource::SetPosition>("time")
        .Method<&SoundSource::Play>("Play")
        .Method<&SoundSource::Stop>("Stop")
        .Method<&SoundSource::Pause>("Pause")
        .Method<&SoundSource::Resume>("Resume")
        .Method<&SoundSource::PlayOnce>("PlayOnce", 1.0f);
    Describe<SoundListener>("SoundListener");
}

void RegisterSoundKind() {
    Bundle::RegisterKind("sound", [](const std::string& name, const SharedBytes& bytes) -> Object* {
        return &Asset::Make<SoundClip>(name, bytes);
    });
}

}  // namespace engine
