#pragma once

namespace game {

/// The layers between which an actor's model moves. No camera draws the second.
inline constexpr const char* kActorLayer = "CharacterModle";
/// The template of the game camera leaves this layer, 24, out of its `cullingMask`.
inline constexpr const char* kHiddenActorLayer = "DisRender";

}  // namespace game
