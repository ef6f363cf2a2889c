#pragma once

#include "core/frame/Singleton.h"

namespace game {

/// Whether the logo scene may give way to the login.
class SenceManager : public Singleton<SenceManager> {
public:
    bool IsCompLogoSence = true;
};

}  // namespace game
