#include "engine/asset/Bundle.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <exception>
#include <map>
#include <optional>
#include <utility>

#include "engine/asset/Asset.h"
#include "engine/asset/Template.h"
#include "engine/base/ByteReader.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

constexpr std::string_view kMagic = "VELT";
constexpr std::uint32_t kVersion = 1;
constexpr std::size_t kSmallestEntry = 8;  // two empty texts and a size

// Open bundles by their names.
std::map<std::string, std::unique_ptr<Bundle>, std::less<>>& Opened() {
    static auto& opened = *new std::map<std::string, std::unique_ptr<Bundle>, std::less<>>;
    return opened;
}

// The same ones by the paths that templates call them by. Two may have one.
std::multimap<std::string_view, Bundle*>& ByPath() {
    static auto& byPath = *new std::multimap<std::string_view, Bundle*>;
    return byPath;
}

std::map<std::string, Bundle::Maker, std::less<>>& Makers() {
    static auto& makers = *new std::map<std::string, Bundle::Maker, std::less<>>;
    return makers;
}

std::string_view ReadText(ByteReader& reader) { return reader.Take(reader.Read<std::uint16_t>()); }

}  // namespace

Bundle::Bundle(SharedBytes bytes, const std::string& name) : name_(name), bytes_(std::move(bytes)) {
    ByteReader reader(bytes_.View());
    if (!bytes_.View().starts_with(kMagic)) throw DataError("it is no bundle");
    reader.Take(kMagic.size());
    if (reader.Read<std::uint32_t>() != kVersion) throw DataError("its version is not known");
    path_ = ReadText(reader);

    const auto count = reader.Read<std::uint32_t>();
    if (count > reader.Left() / kSmallestEntry) throw DataError("it is cut short");
    entries_.reserve(count);
    std::vector<std::uint32_t> sizes(count);
    for (std::uint32_t& size : sizes) {
        const std::string_view entryName = ReadText(reader);
        const std::string_view kind = ReadText(reader);
        size = reader.Read<std::uint32_t>();
        if (!entries_.empty() && entryName <= entries_.back().name) {
            throw DataError("its names are out of order");
        }
        entries_.push_back({.name = entryName, .kind = kind});
    }
    for (std::size_t i = 0; i < count; ++i) entries_[i].bytes = reader.Take(sizes[i]);
    if (reader.Left() != 0) throw DataError("there is more in it than its entries");
}

Bundle* Bundle::OpenFile(const std::string& path) {
    std::optional<SharedBytes> bytes = ReadFile(path);
    if (bytes) return OpenMemory(std::move(*bytes), path);
    Log::Error(fmt::format("cannot read the bundle {}", path));
    return nullptr;
}

Bundle* Bundle::OpenMemory(SharedBytes bytes, const std::string& name) {
    if (Opened().contains(name)) {
        Log::Error(fmt::format("the bundle {} is open already", name));
        return nullptr;
    }
    try {
        std::unique_ptr<Bundle> opened(new Bundle(std::move(bytes), name));
        ByPath().emplace(opened->path_, opened.get());
        return (Opened()[name] = std::move(opened)).get();
    } catch (const std::exception& e) {
        Log::Error(fmt::format("cannot open the bundle {}: {}", name, e.what()));
        return nullptr;
    }
}

std::shared_ptr<BundleRequest> Bundle::OpenMemoryAsync(SharedBytes bytes, std::string name) {
    return std::make_shared<BundleRequest>(std::move(bytes), std::move(name));
}

Bundle::Entry* Bundle::FindEntry(std::string_view name) {
    const auto found = std::lower_bound(
        entries_.begin(), entries_.end(), name,
        [](const Entry& entry, std::string_view wanted) { return entry.name < wanted; });
    return found != entries_.end() && found->name == name ? &*found : nullptr;
}

Object* Bundle::Load(std::string_view name) {
    Entry* entry = FindEntry(name);
    if (entry == nullptr) return nullptr;
    Object* made = entry->made.get();
    return made != nullptr ? made : Make(*entry);
}

Object* Bundle::Make(Entry& entry) {
    std::string failure;
    const auto maker = Makers().find(entry.kind);
    if (maker == Makers().end()) {
        failure = fmt::format("nobody makes assets of the kind {}", entry.kind);
    } else if (entry.isBeingMade) {
        failure = "it needs itself";
    } else {
        entry.isBeingMade = true;
        try {
            entry.made = maker->second(std::string(entry.name), bytes_.Part(entry.bytes));
        } catch (const std::exception& e) {
            failure = e.what();
        }
        entry.isBeingMade = false;
    }
    if (!failure.empty()) Log::Error(fmt::format("{} in {}: {}", entry.name, name_, failure));
    return entry.made.get();
}

std::vector<std::string> Bundle::Names() const {
    std::vector<std::string> names;
    names.reserve(entries_.size());
    for (const Entry& entry : entries_) names.emplace_back(entry.name);
    return names;
}

std::vector<std::pair<std::string, Handle<Object>>> Bundle::Made() const {
    std::vector<std::pair<std::string, Handle<Object>>> made;
    for (const Entry& entry : entries_) {
        if (entry.made) made.emplace_back(entry.name, entry.made);
    }
    return made;
}

void Bundle::Unload(bool destroyLoaded) {
    const auto place = Opened().find(name_);
    if (place == Opened().end() || place->second.get() != this) return;  // closed already
    if (destroyLoaded) {
        for (const Entry& entry : entries_) DestroyNow(entry.made.get());
    }
    const auto [first, last] = ByPath().equal_range(path_);
    ByPath().erase(
        std::find_if(first, last, [&](const auto& each) { return each.second == this; }));
    std::unique_ptr<Bundle> closed = std::move(place->second);
    Opened().erase(place);
    Bury(std::move(closed));
}

Object* Bundle::Find(std::string_view resourcePath) {
    const std::string_view name = resourcePath.substr(resourcePath.rfind('/') + 1);
    // Its namesake, or the bundle of the nearest folder above it.
    for (std::string_view path = resourcePath;; path = path.substr(0, path.rfind('/'))) {
        const auto [first, last] = ByPath().equal_range(path);
        for (auto each = first; each != last; ++each) {
            if (each->second->FindEntry(name) != nullptr) return each->second->Load(name);
        }
        if (path.find('/') == std::string_view::npos) return nullptr;
    }
}

void Bundle::RegisterKind(const std::string& kind, Maker maker) { Makers()[kind] = maker; }

BundleRequest::BundleRequest(SharedBytes bytes, std::string name)
    : bytes_(std::move(bytes)), name_(std::move(name)), startFrame_(Time::FrameCount()) {}

bool BundleRequest::IsDone() const { return isOpened_ || Time::FrameCount() != startFrame_; }

Bundle* BundleRequest::Get() {
    if (!std::exchange(isOpened_, true)) {
        bundle_ = Bundle::OpenMemory(std::exchange(bytes_, {}), name_);
    }
    return bundle_.get();
}

void RegisterAssetKinds() {
    Bundle::RegisterKind("text", [](const std::string& name, const SharedBytes& bytes) -> Object* {
        return &Asset::Make<TextAsset>(name, bytes);
    });
    Bundle::RegisterKind("template",
                         [](const std::string& name, const SharedBytes& bytes) -> Object* {
                             return ParseTemplate(bytes.View(), name);
                         });
}

}  // namespace engine
