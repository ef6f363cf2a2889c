#pragma once

#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "core/frame/Singleton.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/SoundSource.h"

namespace game {

/// The channels of sound effects; scripts know the numbers.
enum class eSoundType {
    None = 0,
    UI = 1,
    Skill = 2,
    Hit = 3,
    Bellow = 4,
    Die = 5,
    Talk = 6,
    Dialog = 7,
};

/// All that the game lets hear: sound effects on their channels, sounds that have a place in the
/// scene, and the music. The scripts know which clip belongs to a sound's number, how loud it is
/// and how soon it may sound again.
class SoundManager : public Singleton<SoundManager> {
public:
    /// Reads the player's settings.
    void Init();

    // ---- sound effects ----

    /// A mutual sound cuts off what its channel plays; others sound beside each other, but the same
    /// clip only once in its cool-down.
    void PlaySound(int sundid, bool isMutual, int type);
    void PlaySound_WithCd(int sundid, float Cd, bool isMutual, int type);
    void PlaySound(int sundid, float value, float Cd, bool isMutual, int mtype);

    void StopMutualSound(eSoundType type);
    void StopSound(eSoundType type);
    void StopAudio();

    /// Sound effects allowed, those of the scene too.
    void RefSoundSet(bool isPlay) { CanPlayScene = isPlay; }
    /// A new volume, by the rate of the sound that was played last.
    void changeSoundValue(float value) { volume = volrate * value; }

    /// The path below "ResFile/" of a sound's clip; empty when it has none.
    const std::string& GetMapsSoundsPath(int sid, int pathType);
    engine::SoundClip* GetAudioClip(const std::string& clipName);
    /// A new source that nobody keeps.
    engine::SoundSource& GetAudioSource(eSoundType type, float value);
    /// `val` times the sound's own rate, which also goes into `rate`.
    float CaculateVol(int soundId, float val, float& rate);

    // The cool-down list: drops what has expired, asks whether a clip may sound, adds a clip.
    void OnCDBreath();
    bool CanCDRelease(const std::string& soundName) const;
    void OnReleaseSound(const std::string& soundName, float Cd);

    // ---- sounds that have a place in the scene ----

    /// The object's own sound follows the player's volume from now on.
    void AddSceneSound(engine::SceneObject* go);
    /// Plays a sound from the object's place.
    void AddSceneSound(engine::SceneObject* go, int sundid, bool loop, float minDistance,
                       float maxDistance);
    void DelSceneSound(engine::SceneObject* go);
    void ForceMuteSceneSound(bool isMute);
    /// Timer callback: moves the listener and applies the volume.
    void UpdateSceneSound(const std::string& name, float time);

    /// Carries the ear, which follows the local player, and all sources that are made here. Made
    /// anew when it is gone.
    engine::SceneObject& SoundRoot();

    // ---- music ----
    // One track at a time. The next one comes when the old one has faded out, and the last request
    // counts. The forms without a volume and times take those of the settings. Each track is played
    // at its volume times its own rate, which the scripts know.

    void AddBgm(int sundid);
    void AddBgm(int sundid, bool loop, float value);
    void AddBgm(int sundid, bool loop, float value, float addTime);
    /// A track of the internal bundles, by the path of its clip.
    void AddBgm(const std::string& resPath);
    void AddBgm(const std::string& resPath, bool loop, float value, float addTime);

    void DelBgm(int sundid);
    void DelBgm(int sundid, float delTime);
    void DelAllBGM(float time);
    /// 0 for a track of the internal bundles.
    int GetCurBgm() const { return track_.sundid; }

    void RefBgmSet(bool islay);
    /// The player's volume, for this track and those that follow.
    void ChangeBgmValue(float value);
    void ChangeBgmValue(float value, float time);

    /// Timer callback: swaps in the track that was asked for last.
    void WaitAddBgm(const std::string& name, float time);
    /// Starts the ambient cycle, in which a track fades out, rests and plays again. The other four
    /// are its timer callbacks.
    void SetSoundInterVal();
    void BeginSoundTimer(const std::string& name, float time);
    void RefreshSoundTimer(const std::string& name, float time);
    void CutSound(const std::string& name, float time);
    void RecoverSound(const std::string& name, float time);

    /// Ends the music and lets go of the clips, for the end of a session.
    void UnloadRuntimeClips();

    // Scripts read and write these.
    int SoundPathType = 0;
    float volume = 1;        // of sound effects
    float volrate = 1;       // of the last one
    float BgmVolume = 0.8f;  // the player's
    float bgmrate = 1;       // of the track that was asked for last
    bool CanPlayBGM = true;
    bool CanPlayScene = true;

private:
    friend class Singleton<SoundManager>;
    SoundManager() = default;

    struct SoundCDInfo {
        std::string Name;  // of the clip
        float time;        // seconds left
    };
    struct SceneSound {
        engine::Handle<engine::SceneObject> object;
        float volume;  // before the player's
    };
    /// As it was asked for.
    struct Track {
        int sundid = 0;
        std::string resPath;  // of a track of the internal bundles, which has no number
        bool loop = false;
        float value = 0;  // its volume without its rate
        float addTime = 0;
    };

    /// One that is known keeps its volume.
    SceneSound& RegisterSceneSound(engine::SceneObject& go, float value);

    engine::SoundSource& MakeSource(const std::string& name, float value);
    void Request(const Track& track);
    bool HasTrack() const;
    bool IsTrackHeard() const;
    void StartTrack(const std::string& path, engine::SoundClip* clip);
    void RemoveTrack(float time);

    bool HasRests() const { return HasTrack() && interval_ > 0; }
    float TrackLength() const;
    void ArmFadeOut();
    void FadeTrack(float time);

    engine::Handle<engine::SceneObject> soundRoot_;
    std::map<eSoundType, engine::Handle<engine::SoundSource>> channels_;
    std::map<std::pair<int, int>, std::string> clipPaths_;  // by path type and sound
    std::vector<SoundCDInfo> coolDowns_;
    float lastBreathTime_ = 0;  // real time
    std::vector<SceneSound> sceneSounds_;
    bool isSceneMuted_ = false;

    engine::Handle<engine::SoundSource> curSound_;
    Track track_;                // what `curSound_` plays, or will once it is read
    unsigned trackLoad_ = 0;     // tells a track that was removed or replaced before it was read
    std::optional<Track> next_;  // while `curSound_` fades out for it
    bool isPassEnding_ = false;  // fades out, too
    float interval_ = 0;         // seconds between two passes; 0 without rests
    float fadeTime_ = 0;         // seconds; 0 until a first track has set it
};

}  // namespace game
