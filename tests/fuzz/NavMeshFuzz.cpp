#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <vector>

#include "engine/base/ByteReader.h"
#include "engine/path/NavMesh.h"

// Any bytes as a navigation file: it is refused, or paths can be searched on it.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    engine::NavMesh mesh;
    try {
        mesh.Read({reinterpret_cast<const char*>(data), size});
    } catch (const engine::DataError&) {
        return 0;
    }
    const engine::Vector3 places[] = {{2, 0, 2}, {10, 3, 2}, {6, 0, 10}, {-1, 125, 5}};
    std::vector<engine::Vector3> path;
    for (const engine::Vector3 start : places) {
        for (const engine::Vector3 end : places) {
            if (mesh.FindPath(start, end, path) == path.empty()) std::abort();
        }
    }
    return 0;
}
