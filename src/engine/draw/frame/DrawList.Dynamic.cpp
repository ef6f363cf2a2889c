#include "engine/draw/frame/DrawList.h"

#include "engine/draw/assets/Material.h"
#include "engine/draw/frame/RenderQueue.h"
#include "engine/draw/shader/ShaderProgram.h"

namespace engine {

std::optional<DynamicGeometry::Writer> DrawList::AddDynamic(Material* material) {
    const ShaderProgram* program = material != nullptr ? material->Program(/*variant=*/0) : nullptr;
    if (program == nullptr) return std::nullopt;
    const bool isShared = program->State().blend == DrawState::Blend::Add ||
                          material->Queue() == RenderQueue::kEffectBody;
    const auto [part, isNew] =
        dynamic_.FindOrAdd({isShared ? material : nullptr, place_.sortingOrder});
    if (isNew) Add(dynamic_.GetMesh(), part, material, Matrix4(1));
    return dynamic_.Write(part);
}

}  // namespace engine
