#include "ui/framework/motion/UIProgress.h"

#include "ui/framework/GlobalTools.h"

namespace game {

using engine::RectTransform;

void UIProgress::OnCreated() {
    bar_ = ComponentAt<RectTransform>(GetTransform(), "Bar");
    image_ = ComponentAt<RectTransform>(GetTransform(), "Bar/Image");
    caption_ = ComponentAt<engine::Label>(GetTransform(), "txtData");
    fullWidth_ = image_->SizeDelta().x;
}

void UIProgress::SetValue(float value) {
    if (maxData <= 0) return;
    value_ = value;
    const float width = fullWidth_ * value / maxData;
    bar_->SetSizeDelta({IsMaskType ? width : fullWidth_, bar_->SizeDelta().y});
    if (!IsMaskType) image_->SetSizeDelta({width, image_->SizeDelta().y});
    SetText(engine::NumberText(value) + "/" + engine::NumberText(maxData));
}

void UIProgress::ShowPercent() {
    SetText(std::to_string(engine::ToInt(value_ / maxData * 100)) + "%");
}

}  // namespace game
