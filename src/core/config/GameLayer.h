/*
 * Gives the client's layers as constants that turn into engine numbers or ray masks when they are
 * used as an int. Each constant holds only a name: a Mask wraps a Number, a Number wraps a string,
 * and the engine's table is asked at conversion. GetMask and GetCombineMask do the same for
 * numbers and names known only at run time.
 */
#pragma once

#include <span>
#include <string>

#include "engine/scene/Layers.h"

namespace game {

/// The layers that the client draws on and casts rays against. Each reads as its number in the
/// engine's table, -1 when the table lacks it.
class GameLayer {
    // Being just a name, it can be constexpr although the table exists only at run time, and
    // static initialisation order does not matter. Each conversion is a fresh lookup, so code that
    // needs the number in a tight loop can keep it in an int. With `auto` the copy stays a Number
    // and goes on looking up.
    struct Number {
        const char* name;
        operator int() const { return engine::Layers::Number(name); }
    };
    struct Mask {
        Number layer;
        // Converts the Number to an int first, so using a mask costs a name lookup plus the step
        // from number to mask.
        operator int() const { return GetMask(layer); }
    };

public:
    static constexpr const char* Layer_Str_Ground = "Ground";
    static constexpr const char* Layer_Str_Builder = "Builder";
    static constexpr const char* Layer_Str_Builder_NO_Occlusion = "Builder_NO_Occlusion";
    static constexpr const char* Layer_Str_Plant = "Plant";
    static constexpr const char* Layer_Str_Water = "Water";
    // The engine is asked for exactly this text, which has no underscore, while "Occlusion_Object"
    // below has one. A changed spelling makes the layer read as -1.
    static constexpr const char* Layer_Str_Occlusion_Water = "OcclusionWater";
    static constexpr const char* Layer_Str_Player = "Player";
    static constexpr const char* Layer_Str_NPC = "NPC";
    static constexpr const char* Layer_Str_Occlusion_Object = "Occlusion_Object";
    static constexpr const char* Layer_Str_NO_Occlusion_Object = "NO_Occlusion_Object";
    static constexpr const char* Layer_Str_Light = "Light";
    static constexpr const char* Layer_Str_Camera = "Camera";
    static constexpr const char* Layer_Str_Effect = "Effect";
    static constexpr const char* Layer_Str_AmbienceSphere = "AmbienceSphere";
    static constexpr const char* Layer_Str_Invisible = "Invisible";

    // These take the strings above as constant initialisers and the masks below copy them in turn,
    // so the three groups have to stay in this order. A new layer needs a line in each.
    static constexpr Number Layer_Ground{Layer_Str_Ground};
    static constexpr Number Layer_Builder{Layer_Str_Builder};
    static constexpr Number Layer_Builder_NO_Occlusion{Layer_Str_Builder_NO_Occlusion};
    static constexpr Number Layer_Plant{Layer_Str_Plant};
    static constexpr Number Layer_Water{Layer_Str_Water};
    static constexpr Number Layer_Occlusion_Water{Layer_Str_Occlusion_Water};
    static constexpr Number Layer_Player{Layer_Str_Player};
    static constexpr Number Layer_NPC{Layer_Str_NPC};
    static constexpr Number Layer_Occlusion_Object{Layer_Str_Occlusion_Object};
    static constexpr Number Layer_NO_Occlusion_Object{Layer_Str_NO_Occlusion_Object};
    static constexpr Number Layer_Light{Layer_Str_Light};
    static constexpr Number Layer_Camera{Layer_Str_Camera};
    static constexpr Number Layer_Effect{Layer_Str_Effect};
    static constexpr Number Layer_AmbienceSphere{Layer_Str_AmbienceSphere};
    static constexpr Number Layer_Invisible{Layer_Str_Invisible};

    static constexpr Mask Mask_Ground{Layer_Ground};
    static constexpr Mask Mask_Builder{Layer_Builder};
    static constexpr Mask Mask_Builder_NO_Occlusion{Layer_Builder_NO_Occlusion};
    static constexpr Mask Mask_Plant{Layer_Plant};
    static constexpr Mask Mask_Water{Layer_Water};
    static constexpr Mask Mask_Occlusion_Water{Layer_Occlusion_Water};
    static constexpr Mask Mask_Player{Layer_Player};
    static constexpr Mask Mask_NPC{Layer_NPC};
    static constexpr Mask Mask_Occlusion_Object{Layer_Occlusion_Object};
    static constexpr Mask Mask_NO_Occlusion_Object{Layer_NO_Occlusion_Object};
    static constexpr Mask Mask_Light{Layer_Light};
    static constexpr Mask Mask_Camera{Layer_Camera};
    static constexpr Mask Mask_Effect{Layer_Effect};
    static constexpr Mask Mask_AmbienceSphere{Layer_AmbienceSphere};
    static constexpr Mask Mask_Invisible{Layer_Invisible};

    static int GetMask(int lay) { return static_cast<int>(engine::Layers::Mask(lay)); }
    // Joins the masks with a bitwise or, so order and repeated names make no difference, and an
    // empty list gives 0.
    static int GetCombineMask(std::span<const std::string> layers) {
        int mask = 0;
        for (const std::string& layer : layers) mask |= GetMask(engine::Layers::Number(layer));
        return mask;
    }
};

}  // namespace game
