#include "engine/scene/World.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace engine {

class World::HookList {
public:
    /// Takes part from the next run on.
    void Join(Component& component) { joining_.push_back({component.order_, &component}); }

    void Leave(const Component& component) {
        const auto is = [&](const Entry& entry) { return entry.component == &component; };
        const auto entry = std::lower_bound(
            entries_.begin(), entries_.end(), component.order_,
            [](const Entry& each, std::uint64_t order) { return each.order < order; });
        if (entry != entries_.end() && is(*entry)) entry->component = nullptr;
        std::erase_if(joining_, is);
    }

    void Run(void (Component::*call)()) {
        TakeIn();
        for (std::size_t i = 0; i < entries_.size(); ++i) {
            if (Component* component = entries_[i].component) Call(*component, call);
        }
    }

private:
    struct Entry {
        std::uint64_t order;
        Component* component;  // null once it has left
    };

    void TakeIn() {
        if (joining_.empty()) return;
        std::erase_if(entries_, [](const Entry& entry) { return entry.component == nullptr; });
        entries_.insert(entries_.end(), joining_.begin(), joining_.end());
        joining_.clear();
        std::sort(entries_.begin(), entries_.end(),
                  [](const Entry& a, const Entry& b) { return a.order < b.order; });
    }

    std::vector<Entry> entries_;
    std::vector<Entry> joining_;
};

namespace {

/// So often a step looks again for what its hooks have added. One that always adds the next object
/// goes on in the next frame.
constexpr int kMaxRounds = 1000;

struct Doomed {
    Handle<Object> object;
    float due;  // game time
};

// What waits for its step of the frame.
struct Waiting {
    std::vector<Handle<Component>> starts;
    std::vector<Handle<Component>> starting;
    std::vector<Doomed> destructions;
    std::vector<Doomed> walked;  // like `starting`, the list that a pass over them works on
};

Waiting& TheWaiting() {
    static Waiting& waiting = *new Waiting;
    return waiting;
}

}  // namespace

World::HookList& World::List(Hook hook) {
    static auto& lists = *new std::array<HookList, 3>;
    return lists[hook == Hook::Frame ? 0 : hook == Hook::LateFrame ? 1 : 2];
}

void World::Join(Component& component) {
    if (!component.started_) {
        TheWaiting().starts.emplace_back(&component);
        return;
    }
    for (const Hook hook : {Hook::Frame, Hook::LateFrame, Hook::FixedStep}) {
        if (component.class_->hooks & static_cast<unsigned>(hook)) List(hook).Join(component);
    }
}

void World::Leave(Component& component) {
    if (!component.started_) return;
    for (const Hook hook : {Hook::Frame, Hook::LateFrame, Hook::FixedStep}) {
        if (component.class_->hooks & static_cast<unsigned>(hook)) List(hook).Leave(component);
    }
}

void World::Call(Component& component, void (Component::*hook)()) {
    try {
        (component.*hook)();
    } catch (const std::exception& e) {
        Log::Error(e.what(), &component);
    }
}

void World::RunStarts() {
    auto& [starts, starting, destructions, walked] = TheWaiting();
    // A start may activate more, which then still start in this frame.
    for (int round = 0; !starts.empty() && round < kMaxRounds; ++round) {
        std::swap(starts, starting);
        for (std::size_t i = 0; i < starting.size(); ++i) {
            Component* component = starting[i].get();
            if (component == nullptr || component->started_ || !component->active_) continue;
            component->started_ = true;
            Join(*component);
            Call(*component, &Component::OnStarted);
        }
        starting.clear();
    }
}

void World::RunFixedStep() { List(Hook::FixedStep).Run(&Component::OnFixedStep); }
void World::RunFrame() { List(Hook::Frame).Run(&Component::OnFrame); }
void World::RunLateFrame() { List(Hook::LateFrame).Run(&Component::OnLateFrame); }

void World::RunDestructions() {
    auto& [starts, starting, destructions, walked] = TheWaiting();
    // A destroy hook may doom more, which then go in the same frame.
    bool found = !destructions.empty();
    for (int round = 0; found && round < kMaxRounds; ++round) {
        found = false;
        std::swap(destructions, walked);
        for (const Doomed& doomed : walked) {
            if (!doomed.object) continue;
            if (doomed.due > Time::Game()) {
                destructions.push_back(doomed);
            } else {
                DestroyNow(doomed.object.get());
                found = true;
            }
        }
        walked.clear();
    }
    Routines::FreeEnded();
    DeletePending();
}

void World::TellVisibility(SceneObject& object, bool isVisible) {
    std::vector<Handle<Component>> all;
    for (const auto& component : object.components_) all.emplace_back(component.get());
    for (const Handle<Component>& component : all) {
        if (!component || !component->created_) continue;
        Call(*component, isVisible ? &Component::OnBecameVisible : &Component::OnBecameInvisible);
    }
}

void World::Quit() {
    for (const Handle<Component>& component : All<Component>()) {
        if (component && component->created_) Call(*component, &Component::OnQuit);
    }
    isQuitting_ = true;
    while (first_ != nullptr) DestroyNow(&first_->GetTransform().Root().Owner());
    isQuitting_ = false;
    TheWaiting() = Waiting();
    Routines::FreeEnded();
    DeletePending();
}

void World::Clear() {
    std::vector<Handle<SceneObject>> roots;
    for (SceneObject* object = first_; object != nullptr; object = object->next_) {
        const bool isRoot = object->transform_->Parent() == nullptr;
        if (isRoot && !object->template_ && !object->kept_) roots.emplace_back(object);
    }
    for (const auto& root : roots) DestroyNow(root.get());
}

void World::Add(SceneObject& object) {
    object.previous_ = last_;
    (last_ != nullptr ? last_->next_ : first_) = &object;
    last_ = &object;
    if (!object.template_) ++count_;
}

void World::Remove(SceneObject& object) {
    (object.previous_ != nullptr ? object.previous_->next_ : first_) = object.next_;
    (object.next_ != nullptr ? object.next_->previous_ : last_) = object.previous_;
    if (!object.template_) --count_;
}

void World::DestroyObject(SceneObject& object) {
    if (object.dying_) return;
    object.dying_ = object.transform_->dying_ = true;  // it can no longer get another parent
    object.activeSelf_ = false;
    object.RefreshActivity();
    object.Settle();  // a hook may have got here in the middle of its deactivation
    for (std::size_t i = 0; i < object.components_.size(); ++i) {
        Component& component = *object.components_[i];
        if (std::exchange(component.dying_, true)) continue;
        if (component.created_) Call(component, &Component::OnDestroyed);
    }
    Transform& transform = *object.transform_;
    // The first child goes first, and from the end of the list, or thousands would take minutes.
    auto& children = transform.children_;
    std::ranges::reverse(children);
    while (!children.empty()) {
        Transform* child = children.back();
        DestroyObject(child->Owner());
        // One whose own destruction is still under way further up only lets go of its parent.
        if (!children.empty() && children.back() == child) child->Unlink();
    }
    transform.Unlink();
    Remove(object);
    for (auto& component : std::exchange(object.components_, {})) DeleteLater(std::move(component));
    DeleteLater(std::unique_ptr<Object>(&object));
}

void World::DestroyComponent(Component& component) {
    SceneObject& owner = component.Owner();
    if (&component == owner.transform_) {
        Log::Error("a transform can only be destroyed together with its object", &component);
        return;
    }
    component.SetEnabled(false);
    if (std::exchange(component.dying_, true)) return;
    component.StopRoutines();
    if (component.created_) Call(component, &Component::OnDestroyed);
    auto& components = owner.components_;
    const auto place = std::find_if(components.begin(), components.end(),
                                    [&](const auto& each) { return each.get() == &component; });
    if (place == components.end()) return;  // the hook has destroyed the whole object
    std::unique_ptr<Component> dead = std::move(*place);
    components.erase(place);
    DeleteLater(std::move(dead));
}

void Destroy(Object* object, float delaySeconds) {
    if (object == nullptr) return;
    TheWaiting().destructions.push_back({object, Time::Game() + std::max(delaySeconds, 0.0f)});
}

}  // namespace engine
