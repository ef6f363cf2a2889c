#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Delegate.h"
#include "world/assets/BinaryReader.h"

namespace engine {
class Material;
class Mesh;
class SceneObject;
}  // namespace engine

namespace game {

/// Builds a model from a stream, one section in each step, so that a large one does not stall a
/// frame. The main scene makes the steps. Owned by a shared pointer.
class ParserBase : public std::enable_shared_from_this<ParserBase> {
public:
    using ParseCompleteListener = engine::Delegate<void(ParserBase& parser)>;

    virtual ~ParserBase() = default;

    void ParseAsync(std::string data, int frameLimit);
    /// Joins the main scene's parsers; without one the caller makes the steps. Every step is one
    /// section, whatever the limit.
    void StartParsing(int frameLimit);
    /// One step. A damaged stream gives an error line and `parsingFailure`, and what was built of
    /// the model is destroyed.
    void Update();
    void FinishParsing();
    /// Returns true when the model is done. Throws `engine::DataError`.
    virtual bool ProceedParsing() { return true; }

    bool parsingComplete() const { return isComplete_; }
    bool parsingFailure() const { return hasFailed_; }
    void SetParsingFailure(bool hasFailed) { hasFailed_ = hasFailed; }
    /// Gives up, and destroys what was built.
    void Abandon();

    ParseCompleteListener parseCompleteListener;
    std::string name;  // of the stream, for the log
    /// The model's root, for the listener to take. Its meshes and materials go with it.
    engine::Handle<engine::SceneObject> go;
    std::map<std::string, engine::Handle<engine::SceneObject>> gos;  // its nodes by key

protected:
    /// In the first step reads the header; when it is not `header`, makes an empty model and ends
    /// the stream. Returns false only then.
    bool BeginStream(std::string_view header);
    /// The first node becomes the root.
    engine::SceneObject& CreateNode(std::string nodeName, engine::SceneObject* parent);
    /// Reads a node's local position, rotation and scale.
    void ReadPlacement(engine::SceneObject& node);
    // These belong to the node that they are made for.
    static engine::Mesh& AddMesh(engine::SceneObject& node);
    static engine::Material& MakeMaterial(engine::SceneObject& node,
                                          const std::string& materialName,
                                          std::string_view shaderName);
    /// The texture may arrive some frames later.
    static void LoadMainTexture(engine::Material& material, const std::string& path);
    /// Throws unless they are whole triangles of those vertices.
    static void CheckTriangles(const std::vector<std::uint32_t>& indices, std::size_t vertexCount);

    BinaryReader reader_{{}};
    bool hasEnded_ = false;  // no section follows

private:
    std::string data_;
    std::vector<engine::Handle<engine::SceneObject>> roots_;
    bool hasBegun_ = false;
    bool isComplete_ = false;
    bool hasFailed_ = false;
};

}  // namespace game
