/*
 * Opens bundles, keeps the open ones in a table and makes their assets on demand. Opening parses
 * only the head; path, names, kinds and contents stay views into the bytes that the bundle holds.
 * `Load` finds an entry, reads its content with the functions of its kind, or takes what `Prepare`
 * read beforehand, and keeps a handle to what `make` returns. Templates come back through `Find`,
 * so one load may start another. Kinds must be registered first, because `Prepare` looks them up
 * from any thread without a lock.
 */
#include "engine/asset/Bundle.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <exception>
#include <map>
#include <optional>
#include <unordered_map>
#include <utility>

#include "engine/asset/Asset.h"
#include "engine/asset/Template.h"
#include "engine/base/ByteReader.h"
#include "engine/base/Compression.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

constexpr std::string_view kMagic = "VELT";
constexpr std::uint32_t kPlain = 1;  // versions
constexpr std::uint32_t kCompressed = 2;
// 2 + 2 + 4 bytes in a plain bundle. A compressed one adds 4 for the stored size, so 8 is a lower
// bound for both.
constexpr std::size_t kSmallestEntry = 8;            // two empty texts and a size
constexpr std::size_t kMaxDecompressed = 256 << 20;  // all assets of a bundle together

// Open bundles by the paths that templates call them by. Two files may have the same one.
std::unordered_multimap<std::string_view, std::unique_ptr<Bundle>>& Opened() {
    static auto& opened = *new std::unordered_multimap<std::string_view, std::unique_ptr<Bundle>>;
    return opened;
}

// Two bytes of length, then the text itself. The view lasts only as long as the bytes under the
// reader.
std::string_view ReadText(ByteReader& reader) { return reader.Take(reader.Read<std::uint16_t>()); }

}  // namespace

Bundle::Bundle(SharedBytes bytes, const std::string& name, Ready ready)
    : name_(name), bytes_(std::move(bytes)), ready_(std::move(ready)) {
    // Reads the member, since the parameter has been moved from and the views must point into
    // bytes that live as long as the bundle.
    Head head = ReadHead(bytes_.View());
    path_ = head.path;
    entries_ = std::move(head.entries);
}

// The order is magic, version, path, count, a table of all entries, and then their contents in the
// same order without gaps.
Bundle::Head Bundle::ReadHead(std::string_view bytes) {
    ByteReader reader(bytes);
    if (!bytes.starts_with(kMagic)) throw DataError("not a bundle");
    reader.Take(kMagic.size());
    const auto version = reader.Read<std::uint32_t>();
    if (version != kPlain && version != kCompressed) throw DataError("its version is not known");
    Head head;
    head.path = ReadText(reader);

    const auto count = reader.Read<std::uint32_t>();
    // Checked before the reserve, so that a damaged count cannot ask for huge memory: with 80
    // bytes left, a count of 11 is refused.
    if (count > reader.Left() / kSmallestEntry) throw DataError("it is cut short");
    head.entries.reserve(count);
    std::vector<std::uint32_t> stored(count);
    std::size_t decompressed = 0;
    for (std::uint32_t& storedSize : stored) {
        const std::string_view entryName = ReadText(reader);
        const std::string_view kind = ReadText(reader);
        const auto size = reader.Read<std::uint32_t>();
        storedSize = version == kCompressed ? reader.Read<std::uint32_t>() : size;
        if (storedSize > size) throw DataError("an asset grows by compression");
        // Equal sizes mean that the asset is stored as it is, even in a compressed bundle. Only
        // those to be decompressed count towards the limit.
        if (storedSize < size) decompressed += size;
        // Strictly rising names rule out duplicates and let `FindEntry` use a binary search.
        if (!head.entries.empty() && entryName <= head.entries.back().name) {
            throw DataError("its names are out of order");
        }
        head.entries.push_back({.name = entryName, .kind = kind, .size = size});
    }
    if (decompressed > kMaxDecompressed) throw DataError("its assets are too large");
    // The contents begin after the whole table, so they can be cut out only when all stored sizes
    // are known.
    for (std::size_t i = 0; i < count; ++i) head.entries[i].bytes = reader.Take(stored[i]);
    if (reader.Left() != 0) throw DataError("there is data after the last entry");
    return head;
}

std::shared_ptr<void> Bundle::Read(const Kind::Read& read, const SharedBytes& file,
                                   const Entry& entry) {
    const LogPlace place(fmt::format("asset {}", entry.name), {.asset = std::string(entry.name)});
    const bool isPlain = entry.bytes.size() == entry.size;
    return read(isPlain ? file.Part(entry.bytes) : Decompress(entry.bytes, entry.size));
}

Bundle::Ready Bundle::Prepare(const SharedBytes& bytes) {
    Ready ready;
    Head head;
    try {
        head = ReadHead(bytes.View());
    } catch (const DataError&) {  // opening it reports the error
    }
    // After a damaged head there are no entries and the result stays empty. An entry of unknown
    // kind or with a failed read is left out, and `Make` then goes back to the bytes.
    for (const Entry& entry : head.entries) {
        const auto kind = Kinds().find(entry.kind);
        if (kind == Kinds().end()) continue;
        try {
            ready.emplace(entry.name, Read(kind->second.readAhead, bytes, entry));
        } catch (const std::exception&) {  // making it reports the error
        }
    }
    return ready;
}

Bundle* Bundle::OpenFile(const std::string& path) {
    std::optional<SharedBytes> bytes = ReadFile(path);
    if (bytes) return OpenMemory(std::move(*bytes), path);
    Log::Error(fmt::format("cannot read the bundle {}", path));
    return nullptr;
}

Bundle* Bundle::OpenMemory(SharedBytes bytes, const std::string& name, Ready ready) {
    try {
        std::unique_ptr<Bundle> opened(new Bundle(std::move(bytes), name, std::move(ready)));
        // Bundles may share a path if their names differ; the same path and name together are
        // refused.
        const auto [first, last] = Opened().equal_range(opened->path_);
        if (std::any_of(first, last,
                        [&](const auto& each) { return each.second->name_ == name; })) {
            throw DataError("it is open already");
        }
        return Opened().emplace(opened->path_, std::move(opened))->second.get();
    } catch (const std::exception& e) {
        Log::Error(fmt::format("cannot open the bundle {}: {}", name, e.what()));
        return nullptr;
    }
}

std::shared_ptr<BundleRequest> Bundle::OpenMemoryAsync(SharedBytes bytes, std::string name) {
    return std::make_shared<BundleRequest>(std::move(bytes), std::move(name));
}

// The pointer stays good while the bundle lives, since `entries_` does not change its size after
// the constructor.
Bundle::Entry* Bundle::FindEntry(std::string_view name) {
    const auto found = std::lower_bound(
        entries_.begin(), entries_.end(), name,
        [](const Entry& entry, std::string_view wanted) { return entry.name < wanted; });
    return found != entries_.end() && found->name == name ? &*found : nullptr;
}

Object* Bundle::Load(std::string_view name) {
    Entry* entry = FindEntry(name);
    if (entry == nullptr) return nullptr;
    // The handle is empty before the first load and after the asset was destroyed; both lead to
    // `Make`.
    Object* made = entry->made.get();
    return made != nullptr ? made : Make(*entry);
}

Object* Bundle::Make(Entry& entry) {
    std::string failure;
    const auto kind = Kinds().find(entry.kind);
    if (kind == Kinds().end()) {
        failure = fmt::format("there is no loader for assets of the kind {}", entry.kind);
    } else if (entry.isBeingMade) {
        // Happens when a template is like itself, directly or through others: `MakeTemplate` calls
        // `Find`, which arrives at this entry again.
        failure = "it needs itself";
    } else {
        entry.isBeingMade = true;
        try {
            const auto place = ready_.find(entry.name);
            // Taken out of the map because `make` may move from the content. If the asset is
            // destroyed later, the next load reads the bytes again.
            const auto ready = place != ready_.end() ? ready_.extract(place) : Ready::node_type();
            const std::shared_ptr<void> content =
                ready.empty() ? Read(kind->second.read, bytes_, entry) : ready.mapped();
            entry.made = kind->second.make(std::string(entry.name), content.get());
        } catch (const std::exception& e) {
            failure = e.what();
        }
        // Reached after a failure too, so that a later load may try again.
        entry.isBeingMade = false;
    }
    if (!failure.empty()) {
        const LogPlace place(fmt::format("{} in {}", entry.name, name_),
                             {.file = name_, .asset = std::string(entry.name)});
        Log::Error(failure);
    }
    // Also null, without a log line from here, when `make` returns null instead of throwing, as
    // `MakeTemplate` does.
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
    // `Dispose` comes here as well, so a second call must find nothing left to do.
    if (std::exchange(isClosed_, true)) return;
    if (destroyLoaded) {
        for (const Entry& entry : entries_) DestroyNow(entry.made.get());
    }
    const auto [first, last] = Opened().equal_range(path_);
    const auto place =
        std::find_if(first, last, [&](const auto& each) { return each.second.get() == this; });
    // Moved out before the erase, because the key in the table is a view into this bundle's bytes.
    // The deletion waits since this method still runs on the object.
    std::unique_ptr<Bundle> closed = std::move(place->second);
    Opened().erase(place);
    DeleteLater(std::move(closed));
}

// For "ResFile/UI/Icon/item_001" the name is "item_001", and the paths tried are the whole one,
// "ResFile/UI/Icon", "ResFile/UI" and "ResFile". Without a slash, name and path are the same and
// there is one try.
Object* Bundle::Find(std::string_view resourcePath) {
    const std::string_view name = resourcePath.substr(resourcePath.rfind('/') + 1);
    // Its namesake, or the bundle of the nearest folder above it.
    for (std::string_view path = resourcePath;; path = path.substr(0, path.rfind('/'))) {
        const auto [first, last] = Opened().equal_range(path);
        for (auto each = first; each != last; ++each) {
            // The first bundle that lists the name decides, even if making the asset fails and
            // gives null.
            if (each->second->FindEntry(name) != nullptr) return each->second->Load(name);
        }
        if (path.find('/') == std::string_view::npos) return nullptr;
    }
}

// Complete before the first bundle is read.
std::map<std::string, Bundle::Kind, std::less<>>& Bundle::Kinds() {
    static auto& kinds = *new std::map<std::string, Kind, std::less<>>;
    return kinds;
}

void Bundle::AddKind(const std::string& kind, Kind functions) {
    Kinds()[kind] = std::move(functions);
}

void Bundle::RegisterKind(const std::string& kind, Maker make) {
    // Boxes the bytes unchanged, so that such a kind takes the same way through `Read` and `make`
    // as the others.
    const auto read = [](const SharedBytes& bytes) { return std::make_shared<SharedBytes>(bytes); };
    AddKind(
        kind,
        {.read = read, .readAhead = read, .make = [make](const std::string& name, void* content) {
             return make(name, *static_cast<SharedBytes*>(content));
         }});
}

BundleRequest::BundleRequest(SharedBytes bytes, std::string name)
    : bytes_(std::move(bytes)), name_(std::move(name)), startFrame_(Time::FrameCount()) {}

bool BundleRequest::IsDone() const { return isOpened_ || Time::FrameCount() != startFrame_; }

Bundle* BundleRequest::Get() {
    if (!std::exchange(isOpened_, true)) {
        // The bytes are given away, as a request opens only once. Later calls return the handle,
        // which is empty after a failure.
        bundle_ = Bundle::OpenMemory(std::exchange(bytes_, {}), name_);
    }
    return bundle_.get();
}

void RegisterAssetKinds() {
    Bundle::RegisterKind("text", [](const std::string& name, const SharedBytes& bytes) -> Object* {
        return &Asset::Make<TextAsset>(name, bytes);
    });
    // Parsing the JSON is the part that `Prepare` can do ahead on another thread; the scene
    // objects are made in the second function.
    Bundle::RegisterKind<Value>(
        "template", &ReadJson,
        [](const std::string& name, Value&& json) -> Object* { return MakeTemplate(json, name); });
}

}  // namespace engine
