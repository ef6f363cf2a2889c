#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/draw/assets/Texture.h"
#include "engine/draw/frame/DrawList.h"
#include "engine/ui/WidgetBatches.h"

namespace engine {

class Canvas;
class CanvasGroup;
class Graphic;
class Mask;
class RectTransform;
class Transform;

/// Draws the widgets of one canvas as one mesh, in the space of the root canvas. The mesh is put
/// together anew when any of them has moved or changed. A nested canvas has a drawer of its own, so
/// changes on one side leave the mesh of the other alone.
class CanvasDrawer {
public:
    /// Made at the first call.
    static CanvasDrawer& Of(Canvas& canvas);
    explicit CanvasDrawer(Canvas& canvas) : canvas_(canvas) {}

    /// A widget, canvas, group or mask came or went.
    static void MarkStructure() { ++structure_; }
    /// Counts how often any canvas has put its mesh together.
    static unsigned MeshesBuilt() { return meshesBuilt_; }

    // For a root canvas; they include the nested ones.
    /// Makes the meshes of changed widgets anew.
    void Update();
    /// Adds what the list's view shows of the canvas.
    void Draw(DrawList& list);

private:
    /// What the root canvas means to all meshes below it.
    struct Screen {
        const Canvas* root = nullptr;
        WidgetBatches::Box area;
        float pixelsPerUnit = 1;
        bool endsAtArea = false;  // nothing outside can be seen

        bool operator==(const Screen&) const = default;
    };
    /// One drawing of a root canvas.
    struct Pass {
        DrawList& list;
        Screen screen;
        Matrix4 toWorld, toRoot;
        float distance;
    };
    /// What a part of the tree does to all below it.
    struct Context {
        std::size_t above = 0;  // itself for the first one
        const CanvasGroup* group = nullptr;
        const Mask* mask = nullptr;
        // What follows from them and from the one above.
        float alpha = 1;
        bool showsMask = true;
        /// Lines in the space of the root; a point (x, y, 1) inside has positive products.
        std::vector<Vector3> edges{};
        bool isHidden = false;  // by its scale, when it was last looked at
    };
    /// A graphic or a nested canvas.
    struct Entry {
        Graphic* graphic;
        Canvas* nested;
        const Transform* place;
        std::size_t context;
        bool isMask;            // the graphic of the context's own mask
        unsigned version = 0;   // of its place when it was last looked at
        bool isHidden = false;  // by its scale, then
    };
    /// What stands below one child of the canvas's object.
    struct Branch {
        const Transform* top;
        unsigned treeVersion;
        std::size_t firstContext, firstEntry;
        std::size_t endOfContexts = 0, endOfEntries = 0;
    };
    struct Tree {
        std::vector<Context> contexts;
        std::vector<Entry> entries;  // from the back to the front
        std::vector<Branch> branches;
    };
    /// Where a nested canvas is drawn.
    struct Insert {
        std::size_t entry;
        std::size_t batchesBefore;
    };
    /// Where a widget lies on the canvas.
    struct Flat {
        Vector3 right, up, forward, corner;

        Vector3 operator()(const Vector3& point) const {
            return right * point.x + up * point.y + forward * point.z + corner;
        }
    };

    /// Walks the objects again if any came, went or changed places.
    void RefreshTree();
    void Collect(const Transform& at, std::size_t context, Tree& tree) const;
    /// Takes over what is known of a branch. False when it has to be walked.
    bool CopyBranch(const Branch& branch, Tree& tree) const;
    /// Returns whether any widget was made anew, here or in a nested canvas.
    bool RebuildWidgets();
    /// Both return whether anything is different from what was put together last. What was hidden
    /// by its scale and still is, as in a closed window, does not count.
    bool RefreshContexts(const Context& outer, const Matrix4& toRoot);
    bool RefreshEntries();
    void Draw(const Pass& pass, const Context& outer, int sortingOrder);
    void PutTogether(const Matrix4& toRoot);
    void Add(const Entry& entry, const Matrix4& toRoot);
    void AddCut(const Graphic& graphic, const Flat& flat, const Context& context,
                std::vector<std::uint32_t>& triangles);

    static inline unsigned structure_ = 1;
    static inline unsigned meshesBuilt_ = 0;

    Canvas& canvas_;
    unsigned seenStructure_ = 0;
    unsigned seenTree_ = 0;
    Tree tree_;

    Screen screen_;
    Mesh mesh_;
    WidgetBatches batches_;
    std::vector<Insert> inserts_;
    bool isStale_ = true;
};

}  // namespace engine
