#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"

namespace game {

/// A bar that fills by itself within a given time.
class ProgressPanel : public engine::Component {
public:
    void OnCreated() override { Show(0); }
    void OnFrame() override;
    void OnDestroyed() override;

    float finaltime = 1;  // seconds until it is full
    engine::Handle<engine::RectTransform> mImageRectProgress;
    engine::Handle<engine::Label> ratetext;
    engine::Handle<engine::SceneObject> goTag;  // hidden when it is full

private:
    void Show(float part);

    float time_ = 0;
};

}  // namespace game
