#include "debug/stats/TestComponents.h"

#include <utility>

#include "engine/base/Time.h"
#include "engine/draw/shader/Shader.h"
#include "engine/gui/Gui.h"
#include "session/Global.h"
#include "ui/framework/GlobalTools.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

using engine::Shader;

void FPSView::OnCreated() { intervalStart_ = engine::Time::Game(); }

void FPSView::OnFrame() {
    ++frames_;
    if (const float now = engine::Time::Game(); now > intervalStart_ + updateInterval) {
        fps = static_cast<float>(std::exchange(frames_, 0)) / (now - intervalStart_);
        intervalStart_ = now;
    }
    engine::Gui::TextField({10, 10, 300, 35}, "fps->" + engine::NumberText(fps));
}

void testMemory::OnFrame() { engine::Gui::Button({20, 20, 200, 50}, "path find"); }

void TestLightPos::OnFrame() {
    Shader::SetGlobalVector("_worldSpaceLightPosition", {GetTransform().Position(), 1});
    if (const engine::Camera* camera = Global::Instance().MainCamera()) {
        Shader::SetGlobalVector("_worldSpaceViewPos", {camera->GetTransform().Position(), 0});
    }
    Shader::SetGlobalColor("_lightColor", {0.471f, 0.441f, 0.412f, 1});
    Shader::SetGlobalFloat("_lightRange", fRange);
    Shader::SetGlobalFloat("_lightIntensity", fIntensity * 100);
}

void Test::Print(const std::string& str) {
    if (!text_) {
        text_ = ComponentAt<engine::Label>(UIRootManager::Instance().mUIRoot().GetTransform(),
                                           "Text/Text");
        if (!text_) return;
    }
    text_->SetContent(text_->Content() + "\n" + str);
    engine::RectTransform& rect = text_->Rectangle();
    rect.SetSize({rect.Size().x, text_->PreferredHeight()});
}

}  // namespace game
