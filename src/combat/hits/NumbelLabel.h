#pragma once

#include <vector>

#include "engine/draw/Camera.h"
#include "engine/ui/RawImage.h"

namespace game {

/// A number made of digit images that rises from a point of the world and then destroys itself.
/// The images show cells of a sheet with the ten digits and a symbol in each of two rows.
class NumbelLabel final : public engine::Component {
public:
    /// A critical number grows, and stays a moment before it goes.
    void setNum(int num, bool red, bool crit);
    void setCamera(engine::Camera* camera, engine::Vector3 pos);

    void OnFrame() override;

    std::vector<engine::Handle<engine::RawImage>> arrNum;  // the ones digit first
    int mWidth = 32;                                       // from digit to digit
    float movespeed = 300;                                 // UI units per second

private:
    int number_ = 0;
    engine::Handle<engine::Camera> camera_;
    engine::Vector3 start_{0};
    float risen_ = 0;
    bool isCritical_ = false;
    float scale_ = 1;
};

}  // namespace game
