/*
 * Builds a tree of scene objects from JSON in two passes. `Read` makes the root and works through
 * a queue of objects: each applies its keys, adds its children to the queue and its components to
 * a list. Once the whole tree stands, the components' fields are filled, with references replaced
 * by the objects, components, assets or shaders they lead to. An object with `like` starts as a
 * copy of another template, which the JSON then changes. Errors are caught per key, list element
 * or reference so that the rest goes on; a `BadValue` that gets past these ends in `MadeBy` as
 * null.
 */
#include "engine/asset/Template.h"

#include <fmt/format.h>

#include <cstddef>
#include <deque>
#include <exception>
#include <string>
#include <utility>
#include <vector>

#include "engine/asset/Bundle.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/draw/shader/Shader.h"
#include "engine/lua/LuaStack.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

using Map = std::shared_ptr<const ValueMap>;

// The result points into the value's shared map, so the value has to outlive it.
const ValueMap& MapOf(const Value& value) {
    if (const Map* map = value.If<Map>()) return **map;
    throw BadValue(fmt::format("expected map, got {}", value.KindName()));
}

// Goes through the pairs in order, so the first of two equal keys wins.
const Value* Find(const ValueMap& map, std::string_view key) {
    for (const auto& [name, value] : map) {
        if (name == key) return &value;
    }
    return nullptr;
}

// A missing key gives an empty text and no error; callers that need the key find out when the
// lookup fails.
std::string TextOf(const ValueMap& map, std::string_view key) {
    const Value* value = Find(map, key);
    return value != nullptr ? Bind<std::string>::From(*value) : std::string();
}

// A layer may be given by name or by number. A negative answer from `Layers` means that the name
// is unknown.
int LayerOf(const Value& value) {
    const auto* name = value.If<std::string>();
    if (name == nullptr) return value.Number<std::int32_t>();
    const int layer = Layers::Number(*name);
    if (layer < 0) throw BadValue("there is no layer " + *name);
    return layer;
}

class TemplateReader {
public:
    explicit TemplateReader(std::string_view name) : name_(name) {}

    SceneObject& Read(const ValueMap& json) {
        // Outside any `try` of this class: when the root's own `like` leads nowhere, there is no
        // template at all.
        root_ = &Make(json);
        // The name of the asset comes first, so a "name" key in the JSON can still replace it.
        root_->SetName(name_);
        objects_.push_back({json, *root_, "", Find(json, "like") != nullptr});
        // By index and with the size asked anew each time, since `ReadObject` appends the
        // children. Parents are thus read before their children, level by level.
        for (std::size_t i = 0; i < objects_.size(); ++i) ReadObject(objects_[i]);
        // Only now, since fields may refer to any part of the tree.
        for (const Part<Component>& part : components_) {
            const LogPlace place = PlaceOf(part.path);
            part.made.GetClass().Fill(static_cast<Object*>(&part.made), Fields(part.json));
        }
        return *root_;
    }

private:
    /// An object or a component with its text, and the path of the object.
    template <class T>
    struct Part {
        // A reference into the JSON that was passed to `Read`, which must stay alive until the
        // fields are filled.
        const ValueMap& json;
        T& made;
        std::string path;
        bool isCopy = false;  // of a part of another template
    };

    LogPlace PlaceOf(const std::string& path) const {
        return LogPlace(fmt::format("template {}{}{}", name_, path.empty() ? "" : ", ", path),
                        {.asset = name_, .object = path});
    }

    /// A new object, or a copy of the template that it is like.
    static SceneObject& Make(const ValueMap& json) {
        const Value* like = Find(json, "like");
        if (like == nullptr) return SceneObject::CreateTemplate();
        const std::string path = TextOf(MapOf(*like), "$asset");
        // `Find` may load the other template first. It gives null for a template that is still
        // being made, so a circle of `like` ends in the error below.
        if (const auto* source = dynamic_cast<const SceneObject*>(Bundle::Find(path))) {
            SceneObject& copy = SceneObject::Copy(*source);
            // A copy goes by its source's name until the JSON gives it another.
            copy.SetName(source->Name());
            return copy;
        }
        throw BadValue("there is no template " + path);
    }

    /// `read` is called for each map in a list. What fails is reported, and the rest lives.
    template <class F>
    static void ForEach(const Value& list, const F& read) {
        // Holds the list while its maps are read, as `read` keeps references into them.
        const Args maps = Bind<Args>::From(list);
        if (!maps) return;
        for (const Value& each : *maps) {
            try {
                read(MapOf(each));
            } catch (const std::exception& e) {
                Log::Error(e.what());
            }
        }
    }

    void ReadObject(const Part<SceneObject>& part) {
        const LogPlace place = PlaceOf(part.path);
        for (const auto& [key, value] : part.json) {
            // One `try` for each key: a bad "position" is logged, and "components" and "children"
            // are still read.
            try {
                if (!ReadKey(key, value, part)) Log::Error("an object has no " + key);
            } catch (const std::exception& e) {
                Log::Error(key + ": " + e.what());
            }
        }
    }

    bool ReadKey(std::string_view key, const Value& value, const Part<SceneObject>& part) {
        SceneObject& object = part.made;
        Transform& transform = object.GetTransform();
        if (key == "name") {
            object.SetName(Bind<std::string>::From(value));
        } else if (key == "tag") {
            object.SetTag(Bind<std::string>::From(value));
        } else if (key == "layer") {
            object.SetLayer(LayerOf(value));
        } else if (key == "active") {
            object.SetActive(Bind<bool>::From(value));
        } else if (key == "static") {
            object.SetStatic(Bind<bool>::From(value));
        } else if (key == "position") {
            transform.SetLocalPosition(Bind<Vector3>::From(value));
        } else if (key == "euler") {
            transform.SetLocalEulerDegrees(Bind<Vector3>::From(value));
        } else if (key == "rotation") {
            transform.SetLocalRotation(Bind<Quaternion>::From(value));
        } else if (key == "scale") {
            transform.SetLocalScale(Bind<Vector3>::From(value));
        } else if (key == "components") {
            ForEach(value, [&](const ValueMap& json) { ReadComponent(json, part); });
        } else if (key == "children") {
            // Paths leave out the root: its child "A" has the path "A", and the child "B" of that
            // one "A/B".
            const std::string above = part.path.empty() ? "" : part.path + "/";
            // Counted before any child is added, so that only children from the copied template
            // can be matched by name. Two new children may therefore share a name and are both
            // made.
            const std::size_t known = transform.ChildCount();
            ForEach(value, [&](const ValueMap& json) {
                const std::string name = TextOf(json, "name");
                SceneObject* child = FindKnown(transform, known, name);
                // For a known child too, its components came with the copy and should be changed,
                // not added a second time.
                const bool isCopy = child != nullptr || Find(json, "like") != nullptr;
                if (child == nullptr) {
                    child = &Make(json);
                    child->GetTransform().SetParent(&transform, false);
                }
                // Only queued here; its keys are read after this object is finished.
                objects_.push_back({json, *child, above + name, isCopy});
            });
        } else {
            // `Make` has dealt with "like" already, so it is accepted without effect; other keys
            // are reported as unknown.
            return key == "like";
        }
        return true;
    }

    /// One of the first children, which came with the template that the parent is like.
    static SceneObject* FindKnown(const Transform& parent, std::size_t count,
                                  const std::string& name) {
        for (std::size_t i = 0; i < count; ++i) {
            if (parent.Child(i)->Owner().Name() == name) return &parent.Child(i)->Owner();
        }
        return nullptr;
    }

    void ReadComponent(const ValueMap& json, const Part<SceneObject>& part) {
        const std::string className = TextOf(json, "class");
        // What a copy has already only gets other fields.
        Component* component = part.isCopy ? part.made.Get(className) : nullptr;
        // A new object adds one component per entry, even twice of the same class. In a copy, an
        // entry whose class is there already changes that component.
        if (component == nullptr) component = part.made.Add(className);
        if (component == nullptr) return;
        // Listed before "enabled" is read, so that a bad value there does not cost the component
        // its fields.
        components_.push_back({json, *component, part.path});
        if (const Value* enabled = Find(json, "enabled")) {
            component->SetEnabled(Bind<bool>::From(*enabled));
        }
    }

    /// What a component's class describes.
    ValueMap Fields(const ValueMap& json) const {
        ValueMap fields = Resolved(json);
        // These two were used by `ReadComponent` and are not fields of the class.
        std::erase_if(fields, [](const auto& field) {
            return field.first == "class" || field.first == "enabled";
        });
        return fields;
    }

    /// The same with what references lead to in their places.
    ValueMap Resolved(const ValueMap& map) const {
        ValueMap resolved;
        for (const auto& [key, value] : map) resolved.emplace_back(key, Resolved(value));
        return resolved;
    }
    Value Resolved(const Value& value) const {
        // Lists and maps are rebuilt at every depth, so a reference may stand inside a list of
        // maps; the JSON itself stays unchanged.
        if (const Args* list = value.If<Args>()) {
            ValueList resolved;
            for (const Value& each : **list) resolved.push_back(Resolved(each));
            return Value::List(std::move(resolved));
        }
        if (!value.Is<Map>()) return value;
        const ValueMap& map = MapOf(value);
        // The first key alone decides: {"$object": "A/B"} is a reference, while a map whose first
        // key has no dollar sign is taken as plain data.
        if (map.empty() || !map.front().first.starts_with('$')) {
            return std::make_shared<const ValueMap>(Resolved(map));
        }
        try {
            return Referred(map);
        } catch (const std::exception& e) {
            Log::Error(e.what());
            // The field gets an empty value, and its siblings are still resolved.
            return {};
        }
    }

    Value Referred(const ValueMap& reference) const {
        // Asked in the order asset, shader, object; when a map has several of these keys, the
        // earlier kind wins.
        if (Find(reference, "$asset") != nullptr) {
            const std::string path = TextOf(reference, "$asset");
            if (Object* asset = Bundle::Find(path)) return asset;
            throw BadValue("there is no asset " + path);
        }
        if (Find(reference, "$shader") != nullptr)
            return Shader::Find(TextOf(reference, "$shader"));
        if (Find(reference, "$object") == nullptr) {
            throw BadValue("expected $object, $asset or $shader, got " + reference.front().first);
        }
        const std::string path = TextOf(reference, "$object");
        // Searched from the root of this template, not from the object whose component holds the
        // reference.
        const Transform* found = root_->GetTransform().FindChild(path);
        if (found == nullptr) throw BadValue("there is no object " + path);
        // Without "$component" the reference means the object itself.
        if (Find(reference, "$component") == nullptr) return &found->Owner();
        const std::string className = TextOf(reference, "$component");
        if (Component* component = found->Owner().Get(className)) return component;
        throw BadValue(fmt::format("there is no {} on {}", className, found->Owner().Name()));
    }

    std::string name_;
    SceneObject* root_ = nullptr;
    // A deque keeps references to its elements valid when it grows at the end. `ReadObject` holds
    // one while children are added, which a vector would break.
    std::deque<Part<SceneObject>> objects_;  // grows while it is read
    std::vector<Part<Component>> components_;
};

/// The template that `make` gives; null, with a log line, for what it refuses.
template <class F>
SceneObject* MadeBy(const F& make, std::string_view name) {
    try {
        // Only `BadValue` becomes null here; other exceptions go on to the caller, such as
        // `Bundle::Make`, which logs them.
        return make();
    } catch (const BadValue& e) {
        const LogPlace place(fmt::format("template {}", name), {.asset = std::string(name)});
        Log::Error(e.what());
        return nullptr;
    }
}

}  // namespace

SceneObject* MakeTemplate(const Value& json, std::string_view name) {
    return MadeBy([&] { return &TemplateReader(name).Read(MapOf(json)); }, name);
}

SceneObject* ParseTemplate(std::string_view json, std::string_view name) {
    // `MakeTemplate` reports its own refusals and returns null, so the outer `MadeBy` only has to
    // deal with the parsing and nothing is logged twice.
    return MadeBy([&] { return MakeTemplate(ParseJson(json), name); }, name);
}

}  // namespace engine
