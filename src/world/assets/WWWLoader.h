#pragma once

#include <memory>

#include "engine/scene/Routine.h"
#include "world/assets/LoaderBase.h"

namespace engine {
class WebRequest;
}

namespace game {

/// Fetches a bundle or an image from the asset's path, which is an address or a file. A request
/// that failed also counts as loaded; it has no results.
class WWWLoader final : public LoaderBase {
public:
    using LoaderBase::LoaderBase;

    bool loaded() const override;
    void Load() override;
    /// Unloads the bundle with all that came out of it.
    void Release() override;

    engine::Bundle* assetBundle() override;
    /// The caller owns it.
    engine::Texture* texture() override;

private:
    static engine::Routine wwwLoad(engine::Handle<WWWLoader> loader);
    bool HasAnswer() const;

    std::shared_ptr<engine::WebRequest> source_;
};

}  // namespace game
