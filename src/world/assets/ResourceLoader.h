#pragma once

#include <memory>

#include "world/assets/LoaderBase.h"

namespace game {

class ParserBase;

/// Loads from the game's bundles: over several frames, but inside the call without `IsAsync`, while
/// a map loads and for a specified view. A file is held only until its result is built; a damaged
/// one gives an error line.
class ResourceLoader final : public LoaderBase {
public:
    using LoaderBase::LoaderBase;

    bool loaded() const override { return isLoaded_; }
    void Load() override;
    void Release() override;

    engine::SceneObject* gameObject() override;
    engine::Texture* texture() override;
    GameScene* scene() override;
    std::shared_ptr<Region> region() override;
    LODTerrain* terrain() override;
    std::shared_ptr<const std::string> byteArray() override;
    /// The first call hands a parser to the main scene. Null until that is done; then the asset's
    /// listener is called once more.
    engine::SceneObject* model() override;

    void OnAssetLoaded(engine::Object* obj, int dataPacketIdx);
    void OnModelParseComplate(ParserBase& parser);
    void OnSkeletonModelParseComplate(ParserBase& parser) { OnModelParseComplate(parser); }

private:
    /// Gives `decode` the bytes of the file, logs what it throws after `failure`, and unloads the
    /// file. False when there is no file.
    template <class F>
    bool ConsumeFile(std::string_view failure, const F& decode);

    engine::Handle<engine::Object> source_;
    bool isLoaded_ = false;
    std::shared_ptr<ParserBase> parser_;
};

}  // namespace game
