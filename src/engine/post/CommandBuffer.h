#pragma once

#include <utility>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/base/Math.h"
#include "engine/draw/shader/ShaderName.h"

namespace engine {

/// Recorded changes of global shader values. A camera runs the buffers that were added to it each
/// time it draws. Make one with `Asset::Make`, and release it with `DestroyNow`.
class CommandBuffer final : public Asset {
public:
    void SetGlobalColor(ShaderName property, const Color& value);
    void SetGlobalVector(ShaderName property, const Vector4& value);
    void Clear() { commands_.clear(); }

    /// Runs the commands now, and keeps them.
    void Execute() const;

private:
    std::vector<std::pair<ShaderName, Vector4>> commands_;
};

}  // namespace engine
