#pragma once

#include <cstdint>
#include <string>

#include "engine/ui/Label.h"
#include "ui/framework/motion/ImageNum.h"

namespace game {

/// "+" and a number that counts up, with a name in front. It holds the last number for a moment and
/// then deactivates its object.
class RollNumber final : public engine::Component {
public:
    engine::Handle<engine::Label> txtName;
    engine::Handle<ImageNum> txtContent;
    engine::Handle<engine::Transform> txtTitle;
    std::int64_t minNumSpeed = 0;  // per second
    float fShowTime = 0.5f;        // seconds that the last number stays

    void SetData(const std::string& strName, std::int64_t frontValue, std::int64_t curValue,
                 float fDurTime);

    void OnEnabled() override { countSeconds_ = 0; }
    void OnFrame() override;

private:
    /// Lays the parts out for the widest number.
    void AdaptComponent() const;
    void Show(std::int64_t value) const;

    std::int64_t from_ = 0;
    std::int64_t to_ = 0;
    double speed_ = 0;
    double counted_ = 0;
    float countSeconds_ = 0;  // that are left of counting, and of holding
    float holdSeconds_ = 0;
};

}  // namespace game
