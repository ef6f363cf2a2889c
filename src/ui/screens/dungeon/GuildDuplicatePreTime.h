#pragma once

#include <string>

#include "core/events/EventContainerOld.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "render/effects/EffectPlay.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// The countdown before a dungeon's fight. `EVENT_MSG_GUILD_LEAGUE_PRE_TIME` starts it with the
/// seconds and whether the player may move meanwhile; at zero it tells the server and closes. It
/// goes on counting while it is hidden, until the player leaves the scene.
class GuildDuplicatePreTime final : public BaseUI {
public:
    static constexpr float BeginScale = 7;
    static constexpr float EndScale = 1.5f;
    static constexpr float ImageAlpha = 0;  // at which a number begins
    // In seconds.
    static constexpr float Duration = 0.3f;
    static constexpr float EffectDelayTime = 0.15f;
    static constexpr float NumStayTime = 0.3f;

    void OnShow(const engine::Args& param) override;
    void OnHide() override;
    void OnDestroy() override;

    void FadeImageNumber(int num);
    static void SetPlayerCanMove(bool state);
    void OnCountDownCompelte();
    static void CountDownCompelteRequest();

    // Of the template.
    engine::Handle<engine::Image> imageBg, timeImage;
    engine::Handle<engine::SceneObject> effectRoot;

private:
    void OnDuplicateReadyCountdown(const DataPacket::Pointer& packet);
    void OnSceneLeft(const DataPacket::Pointer& packet);
    /// Frees the player without a word to the server.
    void StopCounting();
    void OnGuildCountDownFrame(const std::string& name, float time);
    void PlayCountDownEffect(const std::string& name, float time);
    void OnEffectLoaded(engine::SceneObject* effect, int);
    void DestroyEffect();

    EventContainerOld events_{"GuildDuplicatePreTime"};       // while it is shown
    EventContainerOld sceneEvents_{"GuildDuplicatePreTime"};  // while it counts
    EffectPlay effect_;
    int shownSeconds_ = 0;
    bool isCounting_ = false;
};

}  // namespace game
