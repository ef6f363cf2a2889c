/*
 * Keeps the enabled layout parts and a queue of rectangles to be laid out, which RunFrame works
 * off. MarkLayout climbs from a change through the unbroken run of rectangles that have layout
 * parts and queues the topmost. RunFrame first asks the parts for changed fields, then rebuilds
 * what is queued. A rebuild finishes the width before the height, and in each direction it fits
 * sizes from the leaves upward, then places children from the root downward.
 */
#include "engine/ui/layout/LayoutPart.h"

#include <algorithm>
#include <exception>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/layout/ContentFitter.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace engine {

namespace {

struct State {
    std::vector<LayoutPart*> active;
    std::vector<Handle<RectTransform>> changed;  // the topmost ones that are to be laid out
    bool isRunning = false;
};

State& TheState() {
    // The state stays on the heap for good, so a part disabled while the program ends still finds
    // it.
    static State& state = *new State;
    return state;
}

/// While one exists, what the layout itself changes marks nothing.
class Running {
public:
    // The old value is kept so that a rebuild inside another one does not end the outer one's
    // protection early.
    Running() : wasRunning_(std::exchange(TheState().isRunning, true)) {}
    ~Running() { TheState().isRunning = wasRunning_; }
    Running(const Running&) = delete;
    Running& operator=(const Running&) = delete;

private:
    bool wasRunning_;
};

template <class T>
T* ActivePart(const RectTransform& rect) {
    T* part = rect.Owner().Get<T>();
    return part != nullptr && part->Enabled() ? part : nullptr;
}

}  // namespace

void RectTransform::MarkLayout() {
    State& state = TheState();
    if (state.isRunning || state.active.empty()) return;
    const RectTransform* top = layoutParts_ > 0 ? this : nullptr;
    for (const RectTransform* above = Above(); above != nullptr && above->layoutParts_ > 0;
         above = above->Above()) {
        top = above;
    }
    if (top == nullptr) return;
    const Handle<RectTransform> handle = top;
    if (std::ranges::find(state.changed, handle) == state.changed.end()) {
        state.changed.push_back(handle);
    }
}

void LayoutPart::OnEnabled() {
    TheState().active.push_back(this);
    auto& rect = Owner().GetOrAdd<RectTransform>();
    // Counted before marking, since MarkLayout starts with nothing to queue if the rectangle has
    // no parts. OnDisabled marks before it counts down for the same reason.
    ++rect.layoutParts_;
    rect.MarkLayout();
}

void LayoutPart::OnDisabled() {
    std::erase(TheState().active, this);
    auto* rect = Owner().Get<RectTransform>();
    if (rect == nullptr) return;
    rect->MarkLayout();
    --rect->layoutParts_;
}

LayoutWish LayoutPart::WishOf(const RectTransform& rect, int direction) {
    LayoutWish wish;
    // A group's wish goes before a graphic's, and an enabled LayoutElement then overrides single
    // values of either.
    if (const auto* group = ActivePart<LayoutGroup>(rect)) {
        wish = group->Wish(direction);
    } else if (const auto* graphic = ActivePart<Graphic>(rect)) {
        wish.preferred = graphic->NativeSize(direction);
    }
    if (const auto* element = ActivePart<LayoutElement>(rect)) element->Apply(wish, direction);
    return wish;
}

template <class F>
void LayoutPart::ForEachChild(const RectTransform& rect, const F& call) {
    const Transform& transform = rect.GetTransform();
    for (std::size_t i = 0; i < transform.ChildCount(); ++i) {
        const SceneObject& child = transform.Child(i)->Owner();
        auto* below = child.ActiveSelf() ? child.Get<RectTransform>() : nullptr;
        if (below != nullptr) call(*below);
    }
}

void LayoutPart::Fit(RectTransform& rect, int direction) {
    // Children come first, because the size that this one prefers may depend on theirs.
    ForEachChild(rect, [&](RectTransform& child) { Fit(child, direction); });
    if (const auto* fitter = ActivePart<ContentFitter>(rect)) fitter->Fit(direction);
}

void LayoutPart::Arrange(RectTransform& rect, int direction) {
    // The parent goes first, since it may set the size within which its children place their own.
    if (auto* group = ActivePart<LayoutGroup>(rect)) group->Arrange(direction);
    ForEachChild(rect, [&](RectTransform& child) { Arrange(child, direction); });
}

void LayoutPart::RebuildNow(RectTransform& root) {
    const Running running;
    for (const int direction : {0, 1}) {
        // What fits its content has its size before others are placed beside it.
        Fit(root, direction);
        Arrange(root, direction);
    }
}

void LayoutPart::RunFrame() {
    State& state = TheState();
    for (LayoutPart* part : state.active) {
        if (part->TakeChanges()) part->Owner().Get<RectTransform>()->MarkLayout();
    }
    if (state.changed.empty()) return;
    // The queue is emptied before the work, so a rectangle that is gone, hidden or failing is
    // dropped until it is marked again.
    for (const Handle<RectTransform>& rect : std::exchange(state.changed, {})) {
        if (!rect || !rect->Owner().ActiveInHierarchy()) continue;
        try {
            RebuildNow(*rect);
        } catch (const std::exception& e) {
            Log::Error(std::string("a layout group failed: ") + e.what(), rect.get());
        }
    }
}

}  // namespace engine
