#pragma once

#include <cstdint>

namespace game {

/// The edition of the game that a package belongs to. Numbers without a case of their own go the
/// way of the maker's own services.
enum class PlatformExt : std::int32_t {
    Local = 0,  // without any services
    Wuk = 1,
    Dask = 2,
    Pyx = 3,  // the one with the framework proxy
    Morv = 4,
    Ulva = 5,
    Rosk = 6,
    Borux = 7,
    Tesmik = 8
};

/// What the client last asked the platform's account service for.
enum class AccountState : std::int32_t { Init = 0, Login = 1, Logout = 2, Switch = 3, Exit = 4 };

}  // namespace game
