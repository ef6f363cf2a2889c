#pragma once

namespace engine {

/// The kinds "texture", "mesh" and "material"; docs/formats.md describes their bytes. Whoever
/// starts the engine calls it.
void RegisterDrawKinds();

}  // namespace engine
