/*
 * Toggles full screen on F5, outside developer mode.
 */
#include "control/input/FullScreenOption.h"

#include "core/config/SystemDefine.h"
#include "engine/system/Input.h"
#include "engine/system/Window.h"

namespace game {

void FullScreenOption::OnFrame() {
    if (SystemDefine::isDeveloper || !engine::Input::KeyDown("F5")) return;
    const bool wasFullScreen = engine::Window::IsFullScreen();
    engine::Window::SetFullScreen(!wasFullScreen);
    // Leaving full screen sets a fixed window size; entering it sets none.
    if (wasFullScreen) engine::Window::SetSize(1280, 720);
}

}  // namespace game
