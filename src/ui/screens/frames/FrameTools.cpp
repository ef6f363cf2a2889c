#include "ui/screens/frames/FrameTools.h"

#include <string>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "script/queries/LanguageMnager.h"
#include "ui/framework/windows/BaseUI.h"
#include "ui/framework/windows/PopWindowType.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UINameEnum.h"

namespace game {

namespace {

constexpr std::int32_t kUnit = 10000;
constexpr int kUnitText = 90020;
constexpr int kNotOpenYetText = 89857;

}  // namespace

BaseUI* WindowOn(const engine::Handle<engine::SceneObject>& panel) {
    return panel ? panel->Get<BaseUI>() : nullptr;
}

void ShowAmount(engine::Label* label, std::int32_t amount) {
    if (label == nullptr) return;
    label->SetContent(amount > kUnit
                          ? std::to_string(amount / kUnit) + LanguageMnager::Get(kUnitText)
                          : std::to_string(amount));
}

void TellNotOpenYet() {
    UIMgr::Instance().Open(UINameEnum::NorPopPanel, UIWindowShowMode::NoNeedBack,
                           {LanguageMnager::Get(kNotOpenYetText), PopWindowType::OK});
}

}  // namespace game
