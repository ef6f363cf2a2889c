#include "engine/draw/frame/Drawing.h"

#include <utility>

#include "engine/draw/Camera.h"
#include "engine/draw/GlCheck.h"
#include "engine/draw/Quality.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/assets/ImageFile.h"
#include "engine/draw/assets/RenderTexture.h"
#include "engine/play/PlayScript.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

DrawList::Counts lastCounts;

/// What lies on the window itself.
void DrawFront() {
    static DrawList& list = *new DrawList;
    const auto width = static_cast<float>(Window::Width());
    const auto height = static_cast<float>(Window::Height());
    Matrix4 pixelsToClip(1);
    pixelsToClip[0][0] = 2 / width;
    pixelsToClip[1][1] = 2 / height;
    pixelsToClip[2][2] = 0;  // nothing that the cameras drew is nearer
    pixelsToClip[3] = {-1, -1, -1, 1};
    list.Start({.worldToClip = pixelsToClip});
    list.AddSources();
    Window::BindTarget();
    list.Draw();
}

}  // namespace

const DrawList::Counts& Drawing::LastCounts() { return lastCounts; }

void Drawing::WarmUp() { DrawList::SetWarmingUp(true); }

void Drawing::RunFrame() {
    DrawList::TakeCounts();
    static int context = 0;
    if (std::exchange(context, Window::Context()) != Window::Context()) ImageFile::DecodeLost();
    const bool isWatched = PlayScript::NeedsFrame();
    Camera::RenderAll(isWatched);
    DrawList::SetWarmingUp(false);
    if (isWatched) DrawFront();
    GlCheck::Errors();
    lastCounts = DrawList::TakeCounts();
    Quality::Follow(lastCounts.triangles);
    RenderTexture::TrimPool();
    ImageFile::DropIdle();
    Renderer::TellVisibility();
}

}  // namespace engine
