#pragma once

namespace engine {

/// The kinds "clip" and "graph"; docs/formats.md describes their bytes. Whoever starts the engine
/// calls it.
void RegisterAnimKinds();

}  // namespace engine
