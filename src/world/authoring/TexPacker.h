#pragma once

#include <array>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/base/Math.h"

namespace game {

class GameObjectUnit;

namespace SceneCore {

struct PixRect {
    int x = 0, y = 0, width = 0, height = 0;
};

/// One rectangle of an atlas. Its size and place include the padding.
struct Image {
    Image(int imageId, int imageWidth, int imageHeight, int padding)
        : id(imageId), width(imageWidth + 2 * padding), height(imageHeight + 2 * padding) {}

    int id, width, height;
    int x = 0, y = 0;
    int atlasIndex = -1;
    int index = -1;  // in the input
};

/// A cell of an atlas: free, filled by one image, or split in two.
struct Node {
    bool isLeaf() const { return !child[0]; }
    /// Returns the cell that the image now fills, or null when there is no room. With `handed` the
    /// first child is tried first.
    Node* Insert(const Image& image, bool handed);

    PixRect pixRect;
    std::array<std::unique_ptr<Node>, 2> child{};
    std::optional<Image> img{};
};

/// The outcome of one attempt to pack an atlas.
struct ProbeResult {
    float GetScore() const { return (fitsInMaxSize ? 1.0f : 0.0f) + squareness + 2 * efficiency; }

    int width = 0, height = 0;  // that is used
    Node root;
    bool fitsInMaxSize = false;
    float efficiency = 0;
    float squareness = 0;
};

/// Arranges the lightmap images of a scene in square atlases. An atlas is full when the next image
/// has no room, or when the meshes of its units exceed a budget of vertices.
class TexPacker {
public:
    /// Returns the images in the order of the input, without those that are larger than an atlas.
    /// When the main scene has terrain, the first image is its own and the units' follow.
    std::vector<Image> Pack(std::span<const GameObjectUnit* const> units,
                            std::span<const engine::Vector2> imgWidthHeights, int maxDimension,
                            int padding);
    /// Packs one atlas. Returns the images by their ids, or nothing when they do not fit.
    static std::optional<std::vector<Image>> GetRects(std::span<const Image> imgsToAdd,
                                                      int maxDimension, int& outW, int& outH);
    /// False when the images do not fit, and for none.
    static bool Probe(std::span<const Image> imgsToAdd, int idealAtlasW, int idealAtlasH,
                      float imgArea, int maxAtlasDimension, ProbeResult& pr);
    /// Raises `x` and `y` to the far edges of the images below the node.
    static void GetExtent(const Node& r, int& x, int& y);
    /// Appends the images below the node, with their places.
    static void flattenTree(const Node& r, std::vector<Image>& putHere);
    /// Of its instance's first mesh, and those of the children from the second one on.
    static int computeUnitVertexCount(const GameObjectUnit& unit);

    int atlasCount = 0;  // of the last `Pack`
};

}  // namespace SceneCore

}  // namespace game
