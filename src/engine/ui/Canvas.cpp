/*
 * Keeps the list of enabled canvases and brings them up to date in each frame: fitting to the
 * screen or camera, then layout, then meshes. Canvases, groups and masks enter themselves in the
 * RectTransform of their object while enabled, which is how Root finds canvases above without
 * searching components by type. Only roots are fitted, updated and drawn from here; nested
 * canvases take camera and scale from their root.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>
#include <utility>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/system/Window.h"
#include "engine/ui/CanvasDrawer.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/controls/Control.h"
#include "engine/ui/layout/LayoutPart.h"

namespace engine {

namespace {

std::vector<Canvas*>& Active() {
    // Never deleted, so canvases destroyed late at exit can still remove themselves.
    static auto& active = *new std::vector<Canvas*>;
    return active;
}

/// Calls it for every root; it may change anything.
template <class F>
void ForEachRoot(const F& call) {
    const auto& active = Active();
    // Goes by index and reads the size anew each time, since the call may enable or disable
    // canvases and so move the vector's memory, which would break iterators.
    for (std::size_t i = 0; i < active.size(); ++i) {
        if (&active[i]->Root() == active[i]) call(*active[i]);
    }
}

}  // namespace

Canvas::Canvas() = default;
Canvas::~Canvas() = default;

void Canvas::OnEnabled() {
    Active().push_back(this);
    Owner().GetOrAdd<RectTransform>().canvas_ = this;
    CanvasDrawer::MarkStructure();
}

void Canvas::OnDisabled() {
    std::erase(Active(), this);
    // The rectangle may be gone already, so it is looked up and not added again.
    if (auto* rect = Owner().Get<RectTransform>()) rect->canvas_ = nullptr;
    CanvasDrawer::MarkStructure();
}

const Canvas& Canvas::Root() const {
    const Canvas* root = this;
    for (const Transform* at = GetTransform().Parent(); at != nullptr; at = at->Parent()) {
        const auto* rect = at->Owner().Get<RectTransform>();
        // Goes on to the top instead of stopping at the first hit: the last one found is the root.
        // Disabled canvases have cleared their entry and do not count.
        if (rect != nullptr && rect->canvas_ != nullptr) root = rect->canvas_;
    }
    return *root;
}

Camera* Canvas::EventCamera() const {
    const Canvas& root = Root();
    if (root.mode == Mode::Screen) return nullptr;
    Camera* camera = root.worldCamera.get();
    // Only a world canvas falls back to the main camera; in Camera mode null means that it lies on
    // the screen.
    return camera == nullptr && root.mode == Mode::World ? Camera::Main() : camera;
}

int Canvas::PointerOrder() const {
    // Those on the screen are before those of cameras, and of these the last to draw is in front.
    constexpr int kOrders = DrawList::kHighestOrder - DrawList::kLowestOrder + 1;
    const Camera* camera = EventCamera();
    const int pass =
        camera != nullptr ? std::clamp(ToInt(camera->depth), -1000, 1000) : kOrders / 4;
    // Sorting orders differ by at most kOrders - 1, so one step of camera depth outweighs any of
    // them.
    return pass * kOrders +
           std::clamp(sortingOrder, DrawList::kLowestOrder, DrawList::kHighestOrder);
}

float Canvas::Distance() const {
    const Camera* camera = EventCamera();
    if (camera == nullptr) return 0;
    const Transform& eye = camera->GetTransform();
    // The depth along the view, not the straight distance; it is negative behind the camera.
    return glm::dot(Root().GetTransform().Position() - eye.Position(), eye.Forward());
}

bool Canvas::FillsScreen() const {
    // One that is sorted on its own may only wait for its place below another.
    return mode != Mode::World && !overrideSorting && &Root() == this;
}

void Canvas::Fit() {
    if (!FillsScreen()) return;
    const engine::Camera* camera = EventCamera();
    const Vector2 pixels = camera != nullptr
                               ? Vector2(camera->PixelRect().width, camera->PixelRect().height)
                               : Vector2(Window::Width(), Window::Height());
    const float lastFactor = std::exchange(scaleFactor_, 1.0f);
    if (referenceSize.x > 0 && referenceSize.y > 0) {
        const Vector2 scale = pixels / referenceSize;
        // The smaller ratio makes the whole reference size fit: 2560x1080 pixels with 1280x720
        // give 2 and 1.5, so the factor is 1.5 and the canvas about 1707x720 units.
        scaleFactor_ = std::min(scale.x, scale.y);
    }
    // Written this way it catches NaN as well as zero. The bad factor stays stored, so the labels
    // are remade once a screen is back.
    if (!(scaleFactor_ > 0)) return;  // there is no screen
    if (scaleFactor_ != lastFactor) Label::RemakeAll(nullptr);

    Transform& place = GetTransform();
    const Vector2 size = pixels / scaleFactor_;
    auto& rect = Owner().GetOrAdd<RectTransform>();
    rect.SetPivot(Vector2(0.5f));
    rect.SetSize(size);
    if (camera == nullptr) {
        place.SetPosition(Vector3(pixels / 2.0f, 0));
        place.SetRotation(kNoRotation);
        // Size times scale gives the pixels again, and with the pivot in the middle the canvas
        // covers the window from corner to corner.
        place.SetLocalScale(Vector3(scaleFactor_));
        return;
    }
    const Transform& eye = camera->GetTransform();
    const float half = camera->orthographic
                           ? camera->orthographicSize
                           : planeDistance * std::tan(glm::radians(camera->fieldOfView / 2));
    place.SetPosition(eye.Position() + eye.Forward() * planeDistance);
    place.SetRotation(eye.Rotation());
    // `half` is half the height of the view at the plane. With a field of view of 60 degrees and a
    // distance of 100 it is about 57.7, so 720 units get a scale of about 0.16.
    place.SetLocalScale(Vector3(2 * half / size.y));
}

void Canvas::Start() {
    const auto remake = Delegate<void(Font*)>::To<&Label::RemakeAll>();
    // Removed first, so that the event holds it once even if Start runs again.
    Font::textureRebuilt.Remove(remake);
    Font::textureRebuilt.Add(remake);
    DrawList::AddSource([](DrawList& list) {
        ForEachRoot([&](Canvas& canvas) {
            if (canvas.drawer_ != nullptr) canvas.drawer_->Draw(list);
        });
    });
}

void Canvas::UpdateAll() {
    // The order matters: layout needs the fitted sizes, and the meshes need the finished layout of
    // all canvases.
    ForEachRoot([](Canvas& canvas) { canvas.Fit(); });
    LayoutPart::RunFrame();
    ForEachRoot([](Canvas& canvas) { CanvasDrawer::Of(canvas).Update(); });
}

bool PointerToLocal(const RectTransform& rect, Vector2 screen, Vector2& local) {
    const Canvas* canvas = rect.Owner().GetInParents<Canvas>();
    // A rectangle without a canvas is treated as one on the screen.
    return ScreenToLocal(rect, screen, canvas != nullptr ? canvas->EventCamera() : nullptr, local);
}

void CanvasGroup::OnEnabled() {
    // The drawing finds the group through the rectangle, so the object gets one if it has none.
    Owner().GetOrAdd<RectTransform>().group_ = this;
    CanvasDrawer::MarkStructure();
}

void CanvasGroup::OnDisabled() {
    if (auto* rect = Owner().Get<RectTransform>()) rect->group_ = nullptr;
    CanvasDrawer::MarkStructure();
}

void Mask::OnEnabled() {
    Owner().GetOrAdd<RectTransform>().mask_ = this;
    CanvasDrawer::MarkStructure();
}

void Mask::OnDisabled() {
    // Without this the rectangle would keep pointing to a mask that is disabled or destroyed.
    if (auto* rect = Owner().Get<RectTransform>()) rect->mask_ = nullptr;
    CanvasDrawer::MarkStructure();
}

}  // namespace engine
