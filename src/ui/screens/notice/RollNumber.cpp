#include "ui/screens/notice/RollNumber.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Time.h"

namespace game {

void RollNumber::SetData(const std::string& strName, std::int64_t frontValue, std::int64_t curValue,
                         float fDurTime) {
    if (frontValue == curValue) return;
    txtName->SetContent(strName);
    const double difference = static_cast<double>(curValue) - static_cast<double>(frontValue);
    speed_ = std::copysign(
        std::max(std::trunc(std::abs(difference / fDurTime)), static_cast<double>(minNumSpeed)),
        difference);
    from_ = frontValue;
    to_ = curValue;
    counted_ = 0;
    countSeconds_ = fDurTime;
    holdSeconds_ = fShowTime;
    AdaptComponent();
}

void RollNumber::AdaptComponent() const {
    txtContent->SetValue(std::to_string(std::max(from_, to_)));
    const float x = to_ <= 1000 ? 86 : 70;
    txtContent->GetTransform().SetLocalPosition({x, -10.5f, 0});
    txtTitle->SetLocalPosition({x - 120, -11.5f, 0});

    engine::RectTransform& name = txtName->Rectangle();
    const auto& number = txtContent->Owner().GetOrAdd<engine::RectTransform>();
    const float nameWidth = txtName->PreferredWidth() + 5;
    name.SetSize({nameWidth, name.Size().y});
    name.SetAnchoredPosition({number.AnchoredPosition().x - (txtContent->width() + nameWidth) / 2,
                              name.AnchoredPosition().y});
}

void RollNumber::OnFrame() {
    const float frameSeconds = engine::Time::Frame();
    if (countSeconds_ > 0) {
        counted_ += speed_ * frameSeconds;
        countSeconds_ -= frameSeconds;
        const double value = static_cast<double>(from_) + std::trunc(counted_);
        if (countSeconds_ <= 0) return Show(to_);
        if (value < static_cast<double>(to_) && speed_ > 0) Show(static_cast<std::int64_t>(value));
    } else if (holdSeconds_ > 0) {
        holdSeconds_ -= frameSeconds;
        if (holdSeconds_ <= 0) Owner().SetActive(false);
    }
}

void RollNumber::Show(std::int64_t value) const {
    txtContent->SetValue("+" + std::to_string(value));
}

}  // namespace game
