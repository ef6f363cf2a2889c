#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/base/Object.h"

namespace engine {

/// A file that holds named assets. An asset is made when it is first asked for, and again when the
/// one that was handed out has been destroyed. docs/formats.md describes the container.
///
/// A bundle that is cut short or damaged gives one log line and null. Opening a file that is open
/// already gives null too: whoever loads bundles keeps them in a registry of its own.
class Bundle final : public Object {
public:
    static Bundle* OpenFile(const std::string& path);
    static Bundle* OpenMemory(std::string bytes, const std::string& name);

    ~Bundle() override;

    /// The asset of that name, whatever its kind; null when there is none or it cannot be made.
    Object* Load(std::string_view name);
    template <class T>
    T* Load(std::string_view name) {
        return dynamic_cast<T*>(Load(name));
    }
    std::vector<Handle<Object>> LoadAll();
    std::vector<std::string> Names() const;

    /// Closes the bundle; `destroyLoaded` takes along what it handed out, else that stays usable.
    void Unload(bool destroyLoaded);

    const std::string& Name() const { return name_; }
    std::string Text() const override { return name_; }

    /// How the bytes of one kind of entry become an asset: "text", "template", "texture", ... Each
    /// part of the engine registers its own at start.
    using Maker = std::function<Object*(const std::string& name, std::span<const char> bytes)>;
    static void RegisterKind(const std::string& kind, Maker maker);

    /// An asset of that name in any open bundle: how templates refer to pictures, meshes and
    /// sounds.
    static Object* Find(std::string_view assetName);

private:
    struct Entry {
        std::string kind;
        std::span<const char> bytes;
        Handle<Object> made;
    };

    Bundle() = default;
    void Dispose() override;

    std::string name_;
    std::string bytes_;
    std::vector<std::pair<std::string, Entry>> entries_;  // in the file's order
    std::unordered_map<std::string_view, std::size_t> byName_;
};

}  // namespace engine
