#pragma once

#include <cstdint>
#include <memory>

#include "engine/system/WebRequest.h"

namespace game {

/// What a call to the web services was about.
enum class HttpEventType : std::int32_t {
    HET_Login = 1,
    HET_Update = 2,
    HET_Svrlist = 3,
    HET_HistroySvrList = 4,
    HET_SugestBack = 5,
    HET_CheckVer = 6,
    HET_CheckApkVer = 7,
    HET_HuryingPoint = 8,
    HET_CheckApkReward = 9,
    HET_CpSwitching = 10,
    HET_FCM = 11
};

/// A finished call. It has failed if its answer has an error text.
struct HttpEvent {
    const HttpEventType m_type;
    const std::shared_ptr<engine::WebRequest> m_www;
};

}  // namespace game
