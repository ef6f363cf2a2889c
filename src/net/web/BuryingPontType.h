#pragma once

#include <cstdint>

namespace game {

/// The ids of the analytics events. Scripts send most of them.
enum class BuryingPontType : std::int32_t {
    None = 0,
    IconTouch = 200,
    StartGameSuccess = 210,
    ZIPcompelte = 220,
    HotFixComp = 230,
    BeginSDKLogin = 233,
    SDKLoginSuccess = 234,
    SDKLoginFail = 235,
    RegPass = 240,
    ReqAnnoucement = 244,
    ShowAnnouncement = 245,
    SelectServer = 247,
    BeginLogin = 249,
    LoginSuccess = 250,
    LoginFail = 251,
    ShowCreateRole = 255,
    CreateRoleSuccess = 256,
    EnterGame = 260,
    CG_Complete = 265,
    BeginMustDownloadPack = 300,
    FinishMustDownloadPack = 301
};

}  // namespace game
