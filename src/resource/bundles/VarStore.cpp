#include "resource/bundles/VarStore.h"

#include <algorithm>
#include <utility>

namespace game {

namespace {

constexpr std::size_t kMaxIdle = 21;

}  // namespace

std::shared_ptr<VarStore> VarStore::CreateVarStore() {
    if (idle_.empty()) return std::make_shared<VarStore>();
    std::shared_ptr<VarStore> store = std::move(idle_.front());
    idle_.pop_front();
    return store;
}

void VarStore::CollectStore(const std::shared_ptr<VarStore>& varStore) {
    if (!varStore || std::ranges::find(idle_, varStore) != idle_.end()) return;
    if (idle_.size() == kMaxIdle) idle_.pop_front();
    idle_.push_back(varStore);
}

engine::Value VarStore::GetParams(int iIndex) const {
    if (iIndex < 0 || iIndex >= GetParamsCount()) return {};
    return params_[static_cast<std::size_t>(iIndex)];
}

engine::Value VarStore::PopParams() {
    if (params_.empty()) return {};
    engine::Value last = std::move(params_.back());
    params_.pop_back();
    return last;
}

void VarStore::Destroy() {
    Clear();
    CollectStore(weak_from_this().lock());
}

}  // namespace game
