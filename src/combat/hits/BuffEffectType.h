#pragma once

#include "script/queries/FuncIdDefine.h"

namespace game {

/// The scripts' numbers for the ways in which a buff shows.
struct BuffEffectType {
    static inline FuncId PlayEffect{"BuffEffectType.BuffEffectType_PlayEffect"};
    static inline FuncId PlayClip{"BuffEffectType.BuffEffectType_PlayClip"};
    static inline FuncId Transform{"BuffEffectType.BuffEffectType_Transform"};
    static inline FuncId Sheep{"BuffEffectType.BuffEffectType_Sheep"};
    static inline FuncId Stone{"BuffEffectType.BuffEffectType_Stone"};
};

}  // namespace game
