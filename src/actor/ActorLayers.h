#pragma once

namespace game {

/// The layers between which an actor's model moves. No camera draws the second.
inline constexpr const char* kActorLayer = "CharacterModle";
inline constexpr const char* kHiddenActorLayer = "DisRender";

}  // namespace game
