/*
 * Keeps assets in one list that owns them; each asset knows its own index, so it can leave without
 * a search.
 */
#include "engine/asset/Asset.h"

#include <vector>

namespace engine {

namespace {

std::vector<std::unique_ptr<Asset>>& All() {
    static auto& all = *new std::vector<std::unique_ptr<Asset>>;
    return all;
}

}  // namespace

std::size_t Asset::Count() { return All().size(); }

void Asset::DestroyAll() {
    while (!All().empty()) DestroyNow(All().back().get());
    DeletePending();
}

void Asset::Own(std::unique_ptr<Asset> asset) {
    asset->place_ = All().size();
    All().push_back(std::move(asset));
}

void Asset::Dispose() {
    auto& all = All();
    // The last asset takes over this index before the swap; for the last one itself nothing
    // changes.
    all.back()->place_ = place_;
    std::swap(all[place_], all.back());
    DeleteLater(std::move(all.back()));
    all.pop_back();
}

}  // namespace engine
