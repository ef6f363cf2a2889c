#pragma once

namespace engine {

/// Describes clips, sources and the listener, for templates and scripts.
void DescribeSound();
/// The kind "sound" of assets. Whoever starts the engine calls it.
void RegisterSoundKind();

}  // namespace engine
