#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Value.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace engine {

/// A thing in the scene: a name, a place and the components that make it something.
///
/// A template is a scene object that stands outside the scene: nothing of it runs, `Find` does not
/// see it, and `Instantiate` makes living copies of it.
class SceneObject final : public Object {
public:
    /// A new, active object at the origin (of the parent).
    static SceneObject& Create(std::string name = {}, Transform* parent = nullptr);
    static SceneObject& CreateTemplate(std::string name = {});
    /// A deep copy that is still a template, placed as the source is below its parent.
    static SceneObject& Copy(const SceneObject& source);

    /// The first object of that name in the scene, active ones before inactive ones; or, for
    /// "a/b/c", what stands at that path below the first "a" that leads there.
    static SceneObject* Find(std::string_view path);

    ~SceneObject() override;

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    const std::string& Tag() const { return tag_; }
    void SetTag(std::string tag) { tag_ = std::move(tag); }
    int Layer() const { return layer_; }
    /// Outside 0..31 it is refused.
    void SetLayer(int layer);
    bool IsStatic() const { return static_; }
    void SetStatic(bool isStatic) { static_ = isStatic; }
    bool IsTemplate() const { return template_; }

    bool ActiveSelf() const { return activeSelf_; }
    /// Active itself, and all above it too.
    bool ActiveInHierarchy() const { return activeInHierarchy_; }
    void SetActive(bool active);

    Transform& GetTransform() const { return *transform_; }

    template <class T>
    T& Add() {
        return static_cast<T&>(Attach(std::make_unique<T>(), ComponentClass<T>()));
    }
    /// Null, with a log line, for a name that no component kind was described by.
    Component* Add(std::string_view className);

    /// The first component of that kind or of one derived from it, in the order of adding.
    template <class T>
    T* Get() const {
        if constexpr (std::is_base_of_v<Component, T> && std::is_final_v<T>) {
            const Class& type = ComponentClass<T>();
            for (const auto& component : components_) {
                if (component->class_ == &type) return static_cast<T*>(component.get());
            }
            return nullptr;
        }
        for (const auto& component : components_) {
            if (T* found = dynamic_cast<T*>(component.get())) return found;
        }
        return nullptr;
    }
    Component* Get(std::string_view className) const;

    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found != nullptr ? *found : Add<T>();
    }

    /// This object first, then all below it, parents before children.
    template <class T>
    T* GetInChildren(bool includeInactive = false) const {
        const auto all = AllInChildren<T>(includeInactive);
        return all.empty() ? nullptr : all.front().get();
    }
    template <class T>
    std::vector<Handle<T>> AllInChildren(bool includeInactive = false) const {
        std::vector<Handle<T>> found;
        Visit(includeInactive, [&](const SceneObject& object) {
            for (const auto& component : object.components_) {
                if (T* match = dynamic_cast<T*>(component.get())) found.emplace_back(match);
            }
        });
        return found;
    }
    /// This object first, then upwards.
    template <class T>
    T* GetInParents() const {
        for (const Transform* at = transform_; at != nullptr; at = at->Parent()) {
            if (T* found = at->Owner().Get<T>()) return found;
        }
        return nullptr;
    }

    /// In the order of adding; the transform is the first.
    std::span<const std::unique_ptr<Component>> Components() const { return components_; }

    /// Calls a method by name on every component that describes it. Failures are logged one by one.
    /// Returns how many have it; with `needed`, none at all is an error entry.
    int SendMessage(std::string_view method, std::span<const Value> arguments = {},
                    bool needed = true);

    /// The object survives `World::Clear`.
    void KeepAcrossScenes() { kept_ = true; }

    std::string Text() const override { return name_; }

private:
    friend class Component;
    friend class Transform;
    friend class World;
    friend SceneObject& Instantiate(const SceneObject& source, Transform* parent, bool keepWorld);
    friend SceneObject& Instantiate(const SceneObject& source, Vector3 position,
                                    const Quaternion& rotation);

    class Copies;

    SceneObject(std::string name, bool isTemplate);

    void Dispose() override;
    Component& Attach(std::unique_ptr<Component> component, const Class& type);

    /// Brings this object, its components and all below it in line with the active switches. Hooks
    /// that run meanwhile may change anything.
    void RefreshActivity();
    /// The second half of it: components and children follow `activeInHierarchy_`.
    void Settle();
    bool ShouldBeActive() const;

    /// A copy comes to life.
    void Awaken();
    template <class F>
    void Visit(bool includeInactive, const F& visit) const {
        if (!includeInactive && !activeInHierarchy_ && !(template_ && activeSelf_)) return;
        visit(*this);
        for (std::size_t i = 0; i < transform_->ChildCount(); ++i) {
            transform_->Child(i)->Owner().Visit(includeInactive, visit);
        }
    }

    std::string name_;
    std::string tag_ = "Untagged";
    int layer_ = 0;
    bool static_ = false;
    bool template_ = false;
    bool kept_ = false;
    bool dying_ = false;
    bool activeSelf_ = true;
    bool activeInHierarchy_ = true;
    std::vector<std::unique_ptr<Component>> components_;
    Transform* transform_ = nullptr;
    // The world's list of all objects, in the order of their making.
    SceneObject* previous_ = nullptr;
    SceneObject* next_ = nullptr;
};

/// A deep copy: the authored fields of all components, with references inside the tree leading to
/// the copy's own parts. It is called "X(Clone)". Without a parent it stands where the source
/// stands in the world; with one, the source's local placement is kept unless `keepWorld`. Creation
/// and enable hooks of active objects have run when this returns.
SceneObject& Instantiate(const SceneObject& source, Transform* parent = nullptr,
                         bool keepWorld = false);
SceneObject& Instantiate(const SceneObject& source, Vector3 position, const Quaternion& rotation);

/// As `DestroyNow`, but at the end of the frame, or of the one in which a delay in game time is
/// over. Until then the object lives, and is found.
void Destroy(Object* object, float delaySeconds = 0);

}  // namespace engine
