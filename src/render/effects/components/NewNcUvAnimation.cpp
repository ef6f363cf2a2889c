#include "render/effects/components/NewNcUvAnimation.h"

#include <algorithm>
#include <glm/common.hpp>
#include <utility>

namespace game {

using engine::Vector2;

engine::Material* NewNcUvAnimation::TexturedMaterial() const {
    engine::Material* material = renderer_ ? renderer_->SharedMaterial() : nullptr;
    const bool isTextured =
        material != nullptr && material->Has("_MainTex") && material->MainTexture() != nullptr;
    return isTextured ? material : nullptr;
}

void NewNcUvAnimation::OnStarted() {
    RestartTimer();
    renderer_ = Owner().Get<engine::Renderer>();
    engine::Material* material = TexturedMaterial();
    if (material == nullptr) return SetEnabled(false);
    for (NcUvAnimData& track : animDatas) {
        track.error = track.propertyName.empty() || !material->Has(track.propertyName);
        if (track.error) continue;
        const Vector2 tiling(track.m_fTilingX, track.m_fTilingY);
        material->SetTextureScale(track.propertyName, tiling);
        track.b_fOffsetX = track.m_fOffsetX;
        track.b_fOffsetY = track.m_fOffsetY;
        track.m_RepeatOffset = glm::fract(Vector2(track.m_fOffsetX, track.m_fOffsetY) + tiling);
        track.m_EndOffset = 1.0f - glm::fract(tiling);
        track.m_timer_count = 0;
        track.bCallEndAni = false;
    }
}

void NewNcUvAnimation::OnFrame() {
    if (TexturedMaterial() == nullptr) return;
    const float seconds = IsPaused() ? 0 : engine::Time::Frame();
    for (NcUvAnimData& track : animDatas) {
        track.m_timer_count += seconds;
        if (track.error || track.m_timer_count < track.m_delay_timer / track.m_fSpeedRate) continue;
        if (m_bFixedTileSize) KeepTileSize(track);
        Scroll(track, seconds);
    }
    const auto isOver = [](const NcUvAnimData& track) { return track.bCallEndAni || track.error; };
    if (!std::ranges::all_of(animDatas, isOver)) return;
    NotifyEnd();
    if (!m_bAutoDestruct) return;
    hasHiddenItself_ = true;
    Owner().SetActive(false);
}

void NewNcUvAnimation::KeepTileSize(NcUvAnimData& track) const {
    const engine::Vector3 scale = GetTransform().WorldScale();
    if (track.m_fScrollSpeedX * track.m_fSpeedRate != 0 && track.m_OriginalScale.x != 0) {
        track.m_fTilingX = track.m_OriginalTiling.x * scale.x / track.m_OriginalScale.x;
    }
    if (track.m_fScrollSpeedY * track.m_fSpeedRate != 0 && track.m_OriginalScale.y != 0) {
        track.m_fTilingY = track.m_OriginalTiling.y * scale.y / track.m_OriginalScale.y;
    }
    renderer_->OwnMaterial()->SetTextureScale("_MainTex", {track.m_fTilingX, track.m_fTilingY});
}

void NewNcUvAnimation::Scroll(NcUvAnimData& track, float seconds) const {
    const Vector2 delta =
        Vector2(track.m_fScrollSpeedX, track.m_fScrollSpeedY) * (seconds * track.m_fSpeedRate);
    Vector2 offset = Vector2(track.b_fOffsetX, track.b_fOffsetY) + delta;
    if (!m_bRepeat && !track.bCallEndAni) {
        track.m_RepeatOffset += delta;
        for (int axis = 0; axis < 2; ++axis) {
            if (track.m_RepeatOffset[axis] >= 0 && track.m_RepeatOffset[axis] <= 1) continue;
            offset[axis] = track.m_EndOffset[axis];
            track.bCallEndAni = true;
        }
    }
    track.b_fOffsetX = offset.x;
    track.b_fOffsetY = offset.y;
    renderer_->OwnMaterial()->SetTextureOffset(track.propertyName, offset);
}

void NewNcUvAnimation::Reset() {
    if (std::exchange(hasHiddenItself_, false)) Owner().SetActive(true);
    SetEnabled(true);
    OnStarted();
    if (!Enabled()) return;
    // Else a track with a delay would show the end of its last play until then.
    for (NcUvAnimData& track : animDatas) {
        if (!track.error) Scroll(track, /*seconds=*/0);
    }
}

void NewNcUvAnimation::ResetAnimation() {
    OnUpdateEffectSpeed(1, /*bRuntime=*/true);
    Reset();
}

void NewNcUvAnimation::OnUpdateEffectSpeed(float fSpeedRate, bool /*bRuntime*/) {
    for (NcUvAnimData& track : animDatas) track.m_fSpeedRate = fSpeedRate;
}

void NewNcUvAnimation::OnUpdateToolData() {
    for (NcUvAnimData& track : animDatas) {
        track.m_OriginalScale = GetTransform().WorldScale();
        track.m_OriginalTiling = {track.m_fTilingX, track.m_fTilingY};
    }
}

}  // namespace game
