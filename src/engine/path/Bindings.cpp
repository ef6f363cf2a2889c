/*
 * Makes a path's `error` and `vectorPath`, the seeker's `StartPath` and two members of the finder
 * reachable from Lua under their C++ names.
 */
#include "engine/path/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/path/PathFinder.h"

namespace engine {

void DescribePaths() {
    Describe<Path>("Path").Property<&Path::error>("error").Property<&Path::vectorPath>(
        "vectorPath");
    Describe<Seeker>("Seeker").Method<&Seeker::StartPath>("StartPath");
    Describe<PathFinder>("PathFinder")
        .Static<&PathFinder::IsActive>("IsActive")
        .Property<&PathFinder::AstarDataLoadComp>("AstarDataLoadComp");
}

}  // namespace engine
