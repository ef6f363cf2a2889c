#include "ui/screens/login/ProgressPanel.h"

#include <algorithm>
#include <string>

#include "engine/base/Time.h"

namespace game {

void ProgressPanel::Show(float part) {
    if (ratetext) ratetext->SetContent(std::to_string(static_cast<int>(part * 100)) + "%");
    if (mImageRectProgress) mImageRectProgress->GetTransform().SetLocalScale({part, 1, 1});
}

void ProgressPanel::OnFrame() {
    const float part = std::min(time_ / finaltime, 1.0f);
    time_ += engine::Time::Frame();
    Show(part);
    if (part >= 1 && goTag) goTag->SetActive(false);
}

void ProgressPanel::OnDestroyed() {
    time_ = 0;
    if (ratetext) ratetext->SetContent("0%");
    if (mImageRectProgress) mImageRectProgress->GetTransform().SetLocalScale({1, 1, 1});
}

}  // namespace game
