#pragma once

#include <memory>
#include <span>
#include <string_view>

#include "engine/asset/Asset.h"
#include "engine/scene/Component.h"

namespace engine {

enum class SoundState { Unloaded = 0, Loading = 1, Loaded = 2, Failed = 3 };

/// A sound or a piece of music, from an OGG or WAV file. Long ones are decoded while they play.
class SoundClip final : public Asset {
public:
    static SoundClip* FromFile(std::string_view name, std::span<const char> bytes);
    ~SoundClip() override;

    float Length() const;  // seconds
    SoundState State() const;

private:
    friend class SoundSource;
    friend class SoundDevice;
    SoundClip() = default;
    friend class Asset;
    struct Data;
    std::shared_ptr<Data> data_;
};

/// Plays one clip, and any number of short ones beside it.
class SoundSource final : public Component {
public:
    SoundClip* GetClip() const;
    /// Stops what plays; none stops it too.
    void SetClip(SoundClip* clip);

    float Volume() const;
    void SetVolume(float volume);
    float Pitch() const;
    void SetPitch(float pitch);
    bool Loop() const;
    void SetLoop(bool loop);
    bool Mute() const;
    void SetMute(bool mute);
    /// 0 is heard everywhere, 1 from its place.
    float SpatialBlend() const;
    void SetSpatialBlend(float blend);
    float minDistance = 1;
    float maxDistance = 500;
    bool playOnStart = true;

    void Play();  // from the start
    void Stop();
    void Pause();
    void Resume();
    bool IsPlaying() const;
    float Position() const;  // seconds
    void SetPosition(float seconds);
    /// Beside the clip and over others; keeps this scale and follows the source's volume.
    void PlayOneShot(SoundClip* clip, float volumeScale = 1);

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    friend class SoundDevice;
    struct Voice;
    std::shared_ptr<Voice> voice_;
};

/// The ear; the last one that was enabled counts.
class SoundListener final : public Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;
};

/// The machine's output, or a silent one on which positions and volumes are still true.
class SoundDevice {
public:
    static void Open();
    static void Close();
    static void RunFrame();
    static bool IsSilent();
};

}  // namespace engine
