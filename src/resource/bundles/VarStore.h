#pragma once

#include <deque>
#include <memory>

#include "engine/base/Value.h"

namespace game {

/// Values that travel with a load to its callback. Whoever has made one gives it back with
/// `Destroy`.
class VarStore : public std::enable_shared_from_this<VarStore> {
public:
    /// Returns an idle store from the free list, or a new one.
    static std::shared_ptr<VarStore> CreateVarStore();
    /// Puts a store on the free list, once.
    static void CollectStore(const std::shared_ptr<VarStore>& varStore);

    int GetParamsCount() const { return static_cast<int>(params_.size()); }
    /// Null outside the list.
    engine::Value GetParams(int iIndex) const;
    void PushParams(engine::Value oData) { params_.push_back(std::move(oData)); }
    /// Removes and returns the last value; null when there is none.
    engine::Value PopParams();
    void Clear() { params_.clear(); }
    void Destroy();

private:
    engine::ValueList params_;

    static inline std::deque<std::shared_ptr<VarStore>> idle_;
};

}  // namespace game
