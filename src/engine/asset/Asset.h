#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/Object.h"
#include "engine/base/SharedBytes.h"

namespace engine {

/// Something that was loaded or made as data: a text, a texture, a sound. The engine owns it until
/// somebody destroys it or its bundle goes; a handle to a destroyed asset is empty, so a cache that
/// holds one loads again.
class Asset : public Object {
public:
    template <class T, class... A>
    static T& Make(std::string name, A&&... arguments) {
        auto made = std::make_unique<T>(std::forward<A>(arguments)...);
        T& asset = *made;
        asset.name_ = std::move(name);
        Own(std::move(made));
        return asset;
    }

    /// How many assets live now.
    static std::size_t Count();
    /// The engine stops.
    static void DestroyAll();

    const std::string& Name() const { return name_; }
    std::string Text() const override { return name_; }

protected:
    Asset() = default;
    void Dispose() override;

private:
    static void Own(std::unique_ptr<Asset> asset);

    std::string name_;
    std::size_t place_ = 0;  // in the list of all
};

/// A file's bytes as they are.
class TextAsset final : public Asset {
public:
    explicit TextAsset(SharedBytes bytes) : bytes_(std::move(bytes)) {}

    std::string_view Bytes() const { return bytes_.View(); }

private:
    SharedBytes bytes_;
};

}  // namespace engine
