#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Object.h"
#include "engine/base/SharedBytes.h"

namespace engine {

class BundleRequest;

/// A file that holds named assets. An asset is made when it is first asked for, and again when the
/// one that was handed out has been destroyed. docs/formats.md describes the container.
///
/// A bundle that is cut short or damaged gives one log line and null, and so does one that is open
/// already: whoever loads bundles keeps them in a registry of its own.
class Bundle final : public Object {
public:
    /// What was read out of the bytes of a bundle, by the names of its assets.
    using Ready = std::map<std::string, std::shared_ptr<void>, std::less<>>;

    static Bundle* OpenFile(const std::string& path);
    /// `name` stands for the path.
    static Bundle* OpenMemory(SharedBytes bytes, const std::string& name, Ready ready = {});
    /// Decompresses and reads all assets beforehand, on any thread, so that only making them is
    /// left.
    static Ready Prepare(const SharedBytes& bytes);
    static std::shared_ptr<BundleRequest> OpenMemoryAsync(SharedBytes bytes, std::string name);

    /// The asset of that name, whatever its kind; null when there is none or it cannot be made.
    Object* Load(std::string_view name);
    template <class T>
    T* Load(std::string_view name) {
        return dynamic_cast<T*>(Load(name));
    }
    /// In order, by their bytes.
    std::vector<std::string> Names() const;
    /// What was made of it and still lives, by name; also what only other assets asked for.
    std::vector<std::pair<std::string, Handle<Object>>> Made() const;

    /// Closes the bundle; `destroyLoaded` takes along what it handed out, else that stays usable.
    void Unload(bool destroyLoaded);

    const std::string& Name() const { return name_; }
    std::string Text() const override { return name_; }

    /// An asset by its resource path, "ResFile/UI/Icon/item_001", when its bundle is open: how
    /// templates refer to images, meshes and sounds.
    static Object* Find(std::string_view resourcePath);

    /// How the bytes of one kind of entry become an asset: "text", "template", "texture", ... Each
    /// part of the engine registers its own at start. `read` does what takes long, on any thread,
    /// and `make` the rest, on the main thread. What they throw is logged. `readAhead` stands in
    /// for `read` when the asset is read beforehand.
    template <class T>
    using Reader = T (*)(const SharedBytes& bytes);
    template <class T>
    static void RegisterKind(const std::string& kind, Reader<T> read,
                             Object* (*make)(const std::string& name, T&& content),
                             Reader<T> readAhead = nullptr) {
        const auto boxed = [](Reader<T> reader) {
            return [reader](const SharedBytes& bytes) -> std::shared_ptr<void> {
                return std::make_shared<T>(reader(bytes));
            };
        };
        AddKind(kind, {.read = boxed(read),
                       .readAhead = boxed(readAhead != nullptr ? readAhead : read),
                       .make = [make](const std::string& name, void* content) {
                           return make(name, std::move(*static_cast<T*>(content)));
                       }});
    }
    /// For a kind that is made in no time.
    using Maker = Object* (*)(const std::string& name, const SharedBytes& bytes);
    static void RegisterKind(const std::string& kind, Maker make);

private:
    struct Entry {
        std::string_view name;
        std::string_view kind;
        std::string_view bytes;  // in the file
        std::size_t size = 0;    // of the asset; above the above when that is compressed
        Handle<Object> made;
        bool isBeingMade = false;
    };

    struct Kind {
        using Read = std::function<std::shared_ptr<void>(const SharedBytes& bytes)>;
        Read read, readAhead;
        std::function<Object*(const std::string& name, void* content)> make;
    };

    struct Head {
        std::string_view path;
        std::vector<Entry> entries;
    };

    Bundle(SharedBytes bytes, const std::string& name, Ready ready);
    /// Throws `DataError` for a damaged bundle. Any thread.
    static Head ReadHead(std::string_view bytes);
    /// Reads an asset, which is decompressed if need be. Throws `DataError`. Any thread.
    static std::shared_ptr<void> Read(const Kind::Read& read, const SharedBytes& file,
                                      const Entry& entry);
    void Dispose() override { Unload(false); }
    static std::map<std::string, Kind, std::less<>>& Kinds();
    static void AddKind(const std::string& kind, Kind functions);
    Entry* FindEntry(std::string_view name);
    Object* Make(Entry& entry);

    std::string name_;
    SharedBytes bytes_;
    std::string_view path_;       // how templates name the bundle
    std::vector<Entry> entries_;  // by name
    Ready ready_;                 // each is used once
    bool isClosed_ = false;
};

/// A bundle that is being opened. Opening costs next to nothing, so all that a request does is to
/// wait for the next frame.
class BundleRequest {
public:
    BundleRequest(SharedBytes bytes, std::string name);

    bool IsDone() const;
    /// Asked early, it finishes the request at once. Null when the bytes are no bundle.
    Bundle* Get();

private:
    SharedBytes bytes_;
    std::string name_;
    int startFrame_;
    bool isOpened_ = false;
    Handle<Bundle> bundle_;
};

/// The kinds "text" and "template". `Engine::Start` calls it, and so do tests.
void RegisterAssetKinds();

}  // namespace engine
