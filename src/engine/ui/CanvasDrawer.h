#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "engine/draw/DrawList.h"
#include "engine/draw/Material.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Texture.h"
#include "engine/ui/WidgetBatches.h"

namespace engine {

class Canvas;
class CanvasGroup;
class Graphic;
class Mask;
class RectTransform;
class Transform;

/// Draws all widgets of a root canvas as one mesh. It is put together anew when anything has moved
/// or changed, which is cheap next to finding out what could stay.
class CanvasDrawer {
public:
    explicit CanvasDrawer(Canvas& root) : root_(root) {}

    /// A widget, canvas, group or mask came or went.
    static void MarkStructure() { ++structure_; }

    /// Makes the meshes of changed widgets anew.
    void Update();
    /// Adds what the list's picture shows of the canvas.
    void Draw(DrawList& list);

private:
    /// What a part of the tree does to all below it.
    struct Context {
        std::size_t above;  // itself for the first one
        const Canvas* canvas;
        const CanvasGroup* group;
        const Mask* mask;
        // What follows from them and from the one above.
        int order = 0;
        float alpha = 1;
        bool showsMask = true;
        /// Lines in the space of the canvas; a point (x, y, 1) inside has positive products.
        std::vector<Vector3> edges{};
    };
    struct Entry {
        Graphic* graphic;
        const Transform* place;
        std::size_t context;
        bool isMask;           // the graphic of the context's own mask
        unsigned version = 0;  // of its place when it was put together
    };
    /// Where a widget lies on the canvas.
    struct Flat {
        Vector3 right, up, forward, corner;

        Vector3 operator()(const Vector3& point) const {
            return right * point.x + up * point.y + forward * point.z + corner;
        }
    };

    void Collect();
    void Collect(const Transform& at, std::size_t context);
    /// Whether anything is different from what was put together last.
    bool RefreshContexts();
    bool RefreshEntries();
    void PutTogether();
    void Add(const Entry& entry, const Matrix4& toCanvas);
    void AddCut(const Graphic& graphic, const Flat& flat, const Context& context,
                std::vector<std::uint32_t>& triangles);

    static inline unsigned structure_ = 1;

    Canvas& root_;
    unsigned seenStructure_ = 0;
    unsigned seenTree_ = 0;
    std::vector<Context> contexts_;
    std::vector<Entry> entries_;
    std::vector<std::size_t> order_;  // of entries, from the back to the front

    Mesh mesh_;
    WidgetBatches batches_;
    bool isStale_ = true;
};

}  // namespace engine
