#pragma once

#include "engine/ui/RectTransform.h"
#include "ui/framework/notice/NoticeChannel.h"

namespace game {

/// Counts up by how much a number has grown, such as the player's power. The parameters are a name,
/// the number before and the number now; a second notice starts the one display anew.
class NoticeRollNum final : public NoticeChannel {
public:
    void Initialize() override;
    void AddNotify(const engine::Args& param) override;
    void RmvNotify(const engine::SceneObject* go) override;
    void RmvAllNotify() override;

private:
    void MakeItem();

    engine::Handle<engine::RectTransform> container_;
    engine::Handle<engine::SceneObject> template_, item_;
};

}  // namespace game
