#include "audio/SoundManager.h"

#include "audio/AudioClipManager.h"
#include "audio/AudioSourceTween.h"
#include "core/time/TimeMgr.h"
#include "resource/bundles/InternalResManager.h"
#include "script/queries/GameDataLoad.h"

namespace game {

using engine::SoundClip;
using engine::SoundSource;

namespace {

constexpr int kMusicPaths = 1;
constexpr float kChangeTime = 2;  // seconds, in which tracks come and go
constexpr float kBreak = 2;       // seconds, from a track's new start to the count for the next one

// The timers of the music; each fires once.
constexpr const char* kSwap = "WaitExChangeMusic";
constexpr const char* kNextPass = "SoundInterval";
constexpr const char* kCountPass = "AddSoundInterval";
constexpr const char* kFadeOut = "cutSoundInterval";
constexpr const char* kFadeIn = "recoverSound";

template <auto Method>
void Arm(SoundManager* sounds, const char* timer, float seconds) {
    TimeMgr::Instance().AddTimeInterval(
        timer, std::make_shared<TimerStruct>(seconds, false, TimeInterval::To<Method>(sounds), -1));
}

void Disarm(const char* timer) { TimeMgr::Instance().RmvTimeInterval(timer); }

void Fade(SoundSource* track, float value, float seconds, engine::Action end = nullptr) {
    if (track == nullptr) return;
    MyTween::Launch<AudioSourceTween>(&track->Owner(), seconds)
        ->AddInfo({"volume", value})
        ->AddAction(std::move(end));
}

}  // namespace

void SoundManager::AddBgm(int sundid) { AddBgm(sundid, true, BgmVolume, kChangeTime); }
void SoundManager::AddBgm(int sundid, bool loop, float value) {
    AddBgm(sundid, loop, value, kChangeTime);
}
void SoundManager::AddBgm(const std::string& resPath) {
    AddBgm(resPath, true, BgmVolume, kChangeTime);
}

void SoundManager::AddBgm(int sundid, bool loop, float value, float addTime) {
    value = CaculateVol(sundid, value, bgmrate);
    if (sundid == curSoundId_ && resPath_.empty() && CanKeepTrack()) {
        Disarm(kSwap);  // another one was perhaps about to take its place
        return KeepTrack();
    }
    resPath_.clear();
    ChangeTrack({sundid, loop, value, addTime});
}

void SoundManager::AddBgm(const std::string& resPath, bool loop, float value, float addTime) {
    bgmrate = 1;
    if (resPath.empty() || (resPath == resPath_ && CanKeepTrack())) return KeepTrack();
    resPath_ = resPath;
    ChangeTrack({0, loop, value, addTime});
}

void SoundManager::ChangeTrack(const NextTrack& next) {
    Fade(curSound_.get(), 0, fadeTime_);
    next_ = next;
    Arm<&SoundManager::WaitAddBgm>(this, kSwap, fadeTime_);
}

bool SoundManager::CanKeepTrack() const { return HasTrack() && !isUnloaded_; }

void SoundManager::KeepTrack() {
    if (CanPlayBGM) FadeTrack(curSoundVol_);
}

SoundClip* SoundManager::LoadTrack(const std::string& path) {
    if (path.empty()) return nullptr;
    if (resPath_.empty()) return GetAudioClip(path);
    return dynamic_cast<SoundClip*>(
        InternalResManager::Instance().LoadBundle(path, 1, false, false));
}

void SoundManager::WaitAddBgm(const std::string& /*name*/, float /*time*/) {
    isUnloaded_ = false;
    DelAllBGM(0);
    const std::string path =
        resPath_.empty() ? GetMapsSoundsPath(next_.sundid, kMusicPaths) : resPath_;
    SoundClip* clip = LoadTrack(path);
    if (clip == nullptr) return;
    SoundSource& track = MakeSource(path, 0);
    track.SetClip(clip);
    track.loop = next_.loop;
    track.mute = !CanPlayBGM;
    Fade(&track, next_.value, next_.addTime);
    tracks_.emplace_back(&track);
    curSound_ = &track;
    curSoundId_ = next_.sundid;
    curSoundVol_ = next_.value;
    if (!CanPlayBGM) return;
    track.Play();
    SetSoundInterVal();
}

void SoundManager::RemoveTrack(SoundSource& track, float time) {
    if (curSound_ == &track) curSound_ = nullptr;  // so nothing fades it in again
    engine::SceneObject& object = track.Owner();
    if (time <= 0) return engine::DestroyNow(&object);
    Fade(&track, 0, time, engine::Action::Closure([object = engine::Handle(&object)] {
        engine::DestroyNow(object.get());
    }));
}

void SoundManager::DelBgm(int sundid) { DelBgm(sundid, kChangeTime); }

void SoundManager::DelBgm(int sundid, float delTime) {
    const std::string& path = GetMapsSoundsPath(sundid, kMusicPaths);
    for (auto track = tracks_.begin(); track != tracks_.end(); ++track) {
        if (!*track || (*track)->GetClip() == nullptr || (*track)->Owner().Name() != path) continue;
        RemoveTrack(**track, delTime);
        tracks_.erase(track);
        return;
    }
}

void SoundManager::DelAllBGM(float time) {
    for (const auto& track : std::exchange(tracks_, {})) {
        if (track) RemoveTrack(*track, time);
    }
}

void SoundManager::RefBgmSet(bool islay) {
    CanPlayBGM = islay;
    for (const auto& track : tracks_) {
        if (!track) continue;
        track->mute = !islay;
        if (islay) {
            track->Play();
            SetSoundInterVal();
        } else {
            track->Stop();
        }
    }
}

void SoundManager::ChangeBgmValue(float value) {
    BgmVolume = value;
    ChangeBgmValue(value, kChangeTime);
}

void SoundManager::ChangeBgmValue(float value, float time) {
    if (value >= 0) BgmVolume = bgmrate * value;
    for (const auto& track : tracks_) {
        if (BgmVolume >= 0) Fade(track.get(), BgmVolume, time);
    }
    curSoundVol_ = value;
}

// ---- passes of one track ----

bool SoundManager::HasTrack() const { return curSound_ && curSound_->GetClip() != nullptr; }

float SoundManager::TrackLength() const { return curSound_->GetClip()->Length(); }

void SoundManager::ArmFadeOut() {
    Arm<&SoundManager::CutSound>(this, kFadeOut, TrackLength() - fadeTime_);
}

void SoundManager::FadeTrack(float value) { Fade(curSound_.get(), value, fadeTime_); }

void SoundManager::SetSoundInterVal() {
    DataPacket::Pointer answer;
    if (resPath_.empty()) {
        GameDataLoad::Data()->SetInt(curSoundId_);
        answer = GameDataLoad::Instance().GetDataForLua("gdSoundData");
    }
    const bool hasRests = HasTrack() && (answer || !resPath_.empty());
    if (hasRests) interval_ = fadeTime_ = answer ? answer->GetFloat(0) : 1;
    if (!hasRests || interval_ <= 0) {
        for (const char* timer : {kNextPass, kCountPass, kFadeOut}) Disarm(timer);
        return;
    }
    curSound_->loop = false;
    Arm<&SoundManager::BeginSoundTimer>(this, kNextPass, interval_ + TrackLength());
    ArmFadeOut();
}

void SoundManager::BeginSoundTimer(const std::string& /*name*/, float /*time*/) {
    Arm<&SoundManager::RefreshSoundTimer>(this, kCountPass, kBreak);
    if (!HasTrack()) return;
    curSound_->Play();
    FadeTrack(curSoundVol_);
    ArmFadeOut();
}

void SoundManager::RefreshSoundTimer(const std::string& /*name*/, float /*time*/) {
    if (!HasTrack()) return;
    Arm<&SoundManager::BeginSoundTimer>(this, kNextPass, interval_ - kBreak + TrackLength());
}

void SoundManager::CutSound(const std::string& /*name*/, float /*time*/) {
    if (!curSound_) return;
    FadeTrack(0);
    Arm<&SoundManager::RecoverSound>(this, kFadeIn, fadeTime_);
}

void SoundManager::RecoverSound(const std::string& /*name*/, float /*time*/) {
    if (!HasTrack()) return;
    FadeTrack(curSoundVol_);
    ArmFadeOut();
}

}  // namespace game
