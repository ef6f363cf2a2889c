#include "render/effects/ParamPool.h"

#include <algorithm>
#include <utility>

#include "core/util/Debuger.h"

namespace game {

int ParamPool::PopParam(ParamInfo request) {
    auto record = std::ranges::find(params_, false, &ParamInfo::m_bIsUsed);
    if (record == params_.end()) record = params_.emplace(record);
    *record = std::move(request);
    record->m_bIsUsed = true;
    return static_cast<int>(record - params_.begin());
}

ParamPool::ParamInfo* ParamPool::GetParam(int idx) {
    if (idx >= 0 && idx < std::ssize(params_)) return &params_[static_cast<std::size_t>(idx)];
    Debuger::LogErrorFormat("参数索引值={0}，超过了参数列表的上限{1}！", idx, params_.size());
    return nullptr;
}

void ParamPool::PushParam(int idx) {
    if (ParamInfo* record = GetParam(idx)) record->m_bIsUsed = false;
}

}  // namespace game
