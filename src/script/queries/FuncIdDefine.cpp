/*
 * Looks an id up on demand and stores it only on success, so after a failure the next call tries
 * again.
 */
#include "script/queries/FuncIdDefine.h"

#include <exception>
#include <utility>

#include "core/util/Debuger.h"
#include "script/queries/FuncIDMgr.h"

namespace game {

std::int16_t FuncId::Get() const {
    if (id_) return *id_;
    try {
        id_ = FuncIDMgr::Instance().GetFuncID(path_);
        return *id_;
    } catch (const std::exception& e) {
        if (!std::exchange(isReported_, true)) Debuger::LogError(e);
        return -1;
    }
}

}  // namespace game
