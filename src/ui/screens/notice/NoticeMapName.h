#pragma once

#include <string>

#include "core/events/DataPacket.h"
#include "engine/ui/Image.h"
#include "ui/framework/notice/NoticeChannel.h"

namespace game {

/// Shows a sprite, by its name, in its own size.
class ShowNotifiText final : public engine::Component {
public:
    engine::Handle<engine::Image> text;

    void SetData(const std::string& strText) const;
};

/// The name of the map as an image, which fades in and out after a scene has loaded. The parameter
/// is the name of its sprite.
class NoticeMapName final : public NoticeChannel {
public:
    ~NoticeMapName() override;
    void Initialize() override;
    void AddNotify(const engine::Args& param) override;
    void RmvNotify(const engine::SceneObject* go) override;
    void RmvAllNotify() override;

private:
    void OnUpdate();
    void ListenToSceneType();
    void ChangeSceneTypeHandle(const DataPacket::Pointer& /*data*/) { RmvAllNotify(); }

    engine::Handle<engine::SceneObject> item_;
    float elapse_ = 0;
    float untilListening_ = 2;  // seconds; the scene of the start is none to react to
};

}  // namespace game
