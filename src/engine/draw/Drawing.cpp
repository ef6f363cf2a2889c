#include "engine/draw/Drawing.h"

#include "engine/draw/Camera.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Renderer.h"
#include "engine/play/PlayScript.h"
#include "engine/system/Engine.h"

namespace engine {

namespace {

DrawList::Counts lastCounts;

}  // namespace

void Drawing::Start() { Engine::AddStep(Engine::Step::Draw, Action::To<&Drawing::RunFrame>()); }

const DrawList::Counts& Drawing::LastCounts() { return lastCounts; }

void Drawing::RunFrame() {
    DrawList::TakeCounts();
    Camera::RenderAll(PlayScript::NeedsPicture());
    lastCounts = DrawList::TakeCounts();
    RenderTexture::TrimPool();
    Renderer::TellVisibility();
}

}  // namespace engine
