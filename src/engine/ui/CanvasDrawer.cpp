#include "engine/ui/CanvasDrawer.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <memory>
#include <tuple>
#include <utility>

#include "engine/draw/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace engine {

namespace {

Material* DefaultMaterial() {
    static Handle<Material> made;
    if (!made) made = &Asset::Make<Material>("Widget", Shader::Find("Widget"));
    return made.get();
}

/// The point where an edge cuts the way between two vertices on its sides.
PackedVertex Between(const PackedVertex& a, const PackedVertex& b, float part) {
    const auto byte = [&](std::uint8_t from, std::uint8_t to) {
        return static_cast<std::uint8_t>(std::lerp(from, to, part) + 0.5f);
    };
    return {glm::mix(a.position, b.position, part),
            {byte(a.color.r, b.color.r), byte(a.color.g, b.color.g), byte(a.color.b, b.color.b),
             byte(a.color.a, b.color.a)},
            glm::mix(a.uv, b.uv, part),
            glm::mix(a.uv2, b.uv2, part)};
}

std::uint8_t Scaled(std::uint8_t value, std::uint8_t factor) {
    return static_cast<std::uint8_t>((value * factor + 127) / 255);
}

float Distance(const Vector3& edge, const Vector3& point) {
    return edge.x * point.x + edge.y * point.y + edge.z;
}

/// Leaves what lies inside the edge.
void Cut(std::vector<PackedVertex>& shape, const Vector3& edge) {
    static auto& rest = *new std::vector<PackedVertex>;
    rest.clear();
    for (std::size_t i = 0; i < shape.size(); ++i) {
        const PackedVertex& here = shape[i];
        const PackedVertex& next = shape[(i + 1) % shape.size()];
        const float from = Distance(edge, here.position);
        const float to = Distance(edge, next.position);
        if (from >= 0) rest.push_back(here);
        if ((from < 0) != (to < 0)) rest.push_back(Between(here, next, from / (from - to)));
    }
    std::swap(shape, rest);
}

/// True for what has no area, as in a closed window.
bool IsHiddenByScale(const Transform& place) {
    const Matrix4& toWorld = place.LocalToWorld();
    return glm::cross(Vector3(toWorld[0]), Vector3(toWorld[1])) == Vector3(0);
}

}  // namespace

CanvasDrawer& CanvasDrawer::Of(Canvas& canvas) {
    if (canvas.drawer_ == nullptr) canvas.drawer_ = std::make_unique<CanvasDrawer>(canvas);
    return *canvas.drawer_;
}

void CanvasDrawer::RefreshTree() {
    const Transform& top = canvas_.GetTransform();
    if (seenStructure_ == structure_ && seenTree_ == top.TreeVersion()) return;
    // When only places among siblings have changed, as those of name plates do, most branches are
    // the same inside.
    if (std::exchange(seenStructure_, structure_) != structure_) tree_.branches.clear();
    seenTree_ = top.TreeVersion();

    static auto& now = *new Tree;  // keeps its memory
    now.contexts.clear();
    now.entries.clear();
    now.branches.clear();
    Collect(top, 0, now);
    std::ranges::sort(now.branches, {}, &Branch::top);
    std::swap(tree_.branches, now.branches);
    // Mostly the change was in another canvas.
    const auto parts = [](const Context& c) { return std::tie(c.above, c.group, c.mask); };
    const auto widget = [](const Entry& e) {
        return std::tie(e.graphic, e.nested, e.place, e.context, e.isMask);
    };
    if (std::ranges::equal(now.contexts, tree_.contexts, {}, parts, parts) &&
        std::ranges::equal(now.entries, tree_.entries, {}, widget, widget)) {
        return;
    }
    tree_.contexts = now.contexts;
    tree_.entries = now.entries;
    isStale_ = true;
}

void CanvasDrawer::Collect(const Transform& at, std::size_t context, Tree& tree) const {
    if (!at.IsActive()) return;
    const SceneObject& object = at.Owner();
    if (const auto* rect = object.Get<RectTransform>()) {
        if (rect->canvas_ != nullptr && &object != &canvas_.Owner()) {
            tree.entries.push_back({nullptr, rect->canvas_, &at, context, false});
            return;
        }
        if (tree.contexts.empty() || rect->group_ != nullptr || rect->mask_ != nullptr) {
            tree.contexts.push_back({context, rect->group_, rect->mask_});
            context = tree.contexts.size() - 1;
        }
        if (rect->graphic_ != nullptr) {
            tree.entries.push_back({rect->graphic_, nullptr, &at, context, rect->mask_ != nullptr});
        }
    }
    const bool isTop = &object == &canvas_.Owner();
    for (std::size_t i = 0; i < at.ChildCount(); ++i) {
        const Transform& child = *at.Child(i);
        Branch branch{&child, child.TreeVersion(), tree.contexts.size(), tree.entries.size()};
        if (!isTop || !CopyBranch(branch, tree)) Collect(child, context, tree);
        if (!isTop) continue;
        branch.endOfContexts = tree.contexts.size();
        branch.endOfEntries = tree.entries.size();
        tree.branches.push_back(branch);
    }
}

bool CanvasDrawer::CopyBranch(const Branch& branch, Tree& tree) const {
    const auto known = std::ranges::lower_bound(tree_.branches, branch.top, {}, &Branch::top);
    if (known == tree_.branches.end() || known->top != branch.top ||
        known->treeVersion != branch.treeVersion) {
        return false;
    }
    const auto moved = [&](std::size_t context) {
        const bool isInside = context >= known->firstContext;
        return isInside ? context - known->firstContext + branch.firstContext : context;
    };
    for (std::size_t i = known->firstContext; i < known->endOfContexts; ++i) {
        const Context& context = tree_.contexts[i];
        tree.contexts.push_back({moved(context.above), context.group, context.mask});
    }
    for (std::size_t i = known->firstEntry; i < known->endOfEntries; ++i) {
        tree.entries.push_back(tree_.entries[i]);
        tree.entries.back().context = moved(tree.entries.back().context);
    }
    return true;
}

void CanvasDrawer::Update() {
    // A widget may make others while it is drawn anew. What they do to each other ends here.
    for (int round = 0; round < 3; ++round) {
        if (!RebuildWidgets()) return;
    }
}

bool CanvasDrawer::RebuildWidgets() {
    RefreshTree();
    bool isChanged = false;
    for (const Entry& entry : tree_.entries) {
        if (entry.nested != nullptr) {
            if (!Of(*entry.nested).RebuildWidgets()) continue;
        } else {
            if (!entry.graphic->verticesDirty_) continue;
            isStale_ |= !entry.isHidden;
            entry.graphic->Rebuild();
        }
        isChanged = true;
        if (seenStructure_ != structure_) break;
    }
    return isChanged;
}

bool CanvasDrawer::RefreshContexts(const Context& outer, const Matrix4& toRoot) {
    static auto& edges = *new std::vector<Vector3>;
    bool isAnyChanged = false;
    for (Context& context : tree_.contexts) {
        bool isChanged = false;
        const auto set = [&](auto& value, const auto& now) {
            if (value == now) return;
            value = now;
            isChanged = true;
        };
        const bool isFirst = &context == &tree_.contexts.front();
        const Context& above = isFirst ? outer : tree_.contexts[context.above];
        const float alpha = context.group != nullptr ? context.group->alpha : 1;
        set(context.alpha, std::clamp(alpha * above.alpha, 0.0f, 1.0f));
        set(context.showsMask, context.mask == nullptr || context.mask->showGraphic);

        edges = above.edges;
        if (context.mask != nullptr) {
            const Transform& place = context.mask->GetTransform();
            const Rect rect = context.mask->Owner().Get<RectTransform>()->Rect();
            const Matrix4 flat = toRoot * place.LocalToWorld();
            const Vector2 right(flat[0]);
            const Vector2 up(flat[1]);
            const float area = right.x * up.y - right.y * up.x;
            const Vector2 low(flat * Vector4(rect.x, rect.y, 0, 1));
            const Vector2 high(flat * Vector4(rect.x + rect.width, rect.y + rect.height, 0, 1));
            // Inwards from each side.
            const auto add = [&](Vector2 normal, Vector2 point) {
                edges.emplace_back(normal, -glm::dot(normal, point));
            };
            const float sign = area < 0 ? -1 : 1;
            const Vector2 inwards = sign * Vector2(up.y, -up.x);
            const Vector2 upwards = sign * Vector2(-right.y, right.x);
            add(inwards, low);
            add(upwards, low);
            add(-inwards, high);
            add(-upwards, high);
        }
        set(context.edges, edges);

        const Component* owner = context.mask;
        if (owner == nullptr) owner = context.group;
        const bool isHidden = owner != nullptr && IsHiddenByScale(owner->GetTransform());
        const bool wasHidden = std::exchange(context.isHidden, isHidden);
        isAnyChanged |= isChanged && !(isHidden && wasHidden);
    }
    return isAnyChanged;
}

bool CanvasDrawer::RefreshEntries() {
    bool isChanged = false;
    for (Entry& entry : tree_.entries) {
        if (entry.graphic == nullptr) continue;
        const unsigned version = entry.place->Version();
        if (entry.version == version && !entry.graphic->materialDirty_) continue;
        entry.version = version;
        entry.graphic->materialDirty_ = false;
        const bool wasHidden = std::exchange(entry.isHidden, IsHiddenByScale(*entry.place));
        isChanged |= !(entry.isHidden && wasHidden);
    }
    return isChanged;
}

void CanvasDrawer::PutTogether(const Matrix4& toRoot) {
    ++meshesBuilt_;
    isStale_ = false;
    mesh_.packed.clear();
    for (auto& part : mesh_.triangles) part.clear();
    inserts_.clear();
    batches_.Start(screen_.area);
    for (std::size_t i = 0; i < tree_.entries.size(); ++i) {
        if (tree_.entries[i].nested != nullptr) {
            batches_.Separate();
            inserts_.push_back({i, batches_.All().size()});
        } else {
            Add(tree_.entries[i], toRoot);
        }
    }
    batches_.Finish();
    mesh_.Apply();
}

void CanvasDrawer::Add(const Entry& entry, const Matrix4& toRoot) {
    const Graphic& graphic = *entry.graphic;
    const Context& context = tree_.contexts[entry.context];
    Color tint = graphic.Tint();
    tint.a *= context.alpha;
    if (graphic.triangles_.empty() || tint.a <= 0 || (entry.isMask && !context.showsMask)) return;

    const Matrix4 matrix = toRoot * entry.place->LocalToWorld();
    Flat flat{matrix[0], matrix[1], matrix[2], matrix[3]};
    if (glm::cross(flat.right, flat.up) == Vector3(0)) return;  // hidden by its scale

    if (graphic.IsSharp() && flat.up.x == 0 && std::abs(flat.right.x - 1) < 0.001f) {
        // Whole pixels count from the canvas's lower left corner.
        const float pixels = screen_.pixelsPerUnit;
        for (int i = 0; i < 2; ++i) {
            const float start = screen_.area.min[i];
            flat.corner[i] = std::round((flat.corner[i] - start) * pixels) / pixels + start;
        }
    }

    const Vector2 middle(flat(graphic.bounds_.center));
    const Vector2 reach(glm::abs(flat.right) * graphic.bounds_.extents.x +
                        glm::abs(flat.up) * graphic.bounds_.extents.y);
    const WidgetBatches::Box box{middle - reach, middle + reach};
    if (screen_.endsAtArea && !box.Touches(screen_.area)) return;
    bool isCut = false;
    for (const Vector3& edge : context.edges) {
        const float distance = Distance(edge, Vector3(middle, 0));
        const float half = std::abs(edge.x) * reach.x + std::abs(edge.y) * reach.y;
        if (distance <= -half) return;
        isCut = isCut || distance < half;
    }

    const std::size_t batch = batches_.Place(box, {graphic.material_, graphic.MainTexture()});
    if (batch >= mesh_.triangles.size()) mesh_.triangles.resize(batch + 1);
    std::vector<std::uint32_t>& triangles = mesh_.triangles[batch];
    const std::size_t first = mesh_.packed.size();
    if (isCut) {
        AddCut(graphic, flat, context, triangles);
    } else {
        mesh_.packed.resize(first + graphic.vertices_.size());
        PackedVertex* to = mesh_.packed.data() + first;
        for (const PackedVertex& vertex : graphic.vertices_) {
            *to = vertex;
            to++->position = flat(vertex.position);
        }
        const std::size_t begin = triangles.size();
        triangles.insert(triangles.end(), graphic.triangles_.begin(), graphic.triangles_.end());
        for (std::size_t i = begin; i < triangles.size(); ++i) {
            triangles[i] += static_cast<std::uint32_t>(first);
        }
    }
    const Color32 factor = PackColor(tint);
    if (factor == Color32()) return;
    for (std::size_t i = first; i < mesh_.packed.size(); ++i) {
        Color32& color = mesh_.packed[i].color;
        color = {Scaled(color.r, factor.r), Scaled(color.g, factor.g), Scaled(color.b, factor.b),
                 Scaled(color.a, factor.a)};
    }
}

void CanvasDrawer::AddCut(const Graphic& graphic, const Flat& flat, const Context& context,
                          std::vector<std::uint32_t>& triangles) {
    static auto& shape = *new std::vector<PackedVertex>;
    for (std::size_t i = 0; i < graphic.triangles_.size(); i += 3) {
        shape.clear();
        for (std::size_t j = i; j < i + 3; ++j) {
            shape.push_back(graphic.vertices_[graphic.triangles_[j]]);
            shape.back().position = flat(shape.back().position);
        }
        for (const Vector3& edge : context.edges) Cut(shape, edge);
        const auto first = static_cast<std::uint32_t>(mesh_.packed.size());
        mesh_.packed.insert(mesh_.packed.end(), shape.begin(), shape.end());
        for (std::uint32_t j = 2; j < shape.size(); ++j) {
            triangles.insert(triangles.end(), {first, first + j - 1, first + j});
        }
    }
}

void CanvasDrawer::Draw(DrawList& list) {
    const Camera* camera = Camera::Current();
    const DrawList::View& view = list.GetView();
    const bool isShown =
        canvas_.mode == Canvas::Mode::World
            ? camera != nullptr && (view.layers >> canvas_.Owner().Layer() & 1) != 0
            : camera == canvas_.EventCamera();
    if (!isShown) return;
    Update();

    const Transform& place = canvas_.GetTransform();
    const Rect rect = canvas_.Owner().Get<RectTransform>()->Rect();
    // In perspective, what lies behind the canvas may be seen from beyond its edges.
    const Screen screen{
        .root = &canvas_,
        .area = {{rect.x, rect.y}, {rect.x + rect.width, rect.y + rect.height}},
        .pixelsPerUnit = canvas_.ScaleFactor(),
        .endsAtArea = canvas_.FillsScreen() && (camera == nullptr || camera->orthographic)};
    const float distance =
        camera != nullptr ? glm::dot(place.Position() - view.eye, view.forward) : 0;
    Draw({list, screen, place.LocalToWorld(), place.WorldToLocal(), distance}, Context(),
         canvas_.sortingOrder);
}

void CanvasDrawer::Draw(const Pass& pass, const Context& outer, int sortingOrder) {
    RefreshTree();
    isStale_ |= std::exchange(screen_, pass.screen) != pass.screen;
    isStale_ |= RefreshContexts(outer, pass.toRoot);
    isStale_ |= RefreshEntries();
    if (isStale_) PutTogether(pass.toRoot);

    // The list keeps the order of adding within one sorting order.
    std::size_t drawn = 0;
    const auto drawUpTo = [&](std::size_t end) {
        pass.list.SetPlace({sortingOrder, pass.distance, RenderQueue::kTransparent});
        for (; drawn < end; ++drawn) {
            const std::size_t batch = batches_.Sorted()[drawn];
            const auto& [material, texture] = batches_.All()[batch].looks;
            // What was given and is gone is drawn as nothing.
            if (texture.id() != 0 && !texture) continue;
            pass.list.Add(mesh_, batch, material.id() == 0 ? DefaultMaterial() : material.get(),
                          pass.toWorld, texture.get());
        }
    };
    for (const Insert& insert : inserts_) {
        drawUpTo(insert.batchesBefore);
        const Entry& entry = tree_.entries[insert.entry];
        Canvas& nested = *entry.nested;
        Of(nested).Draw(pass, tree_.contexts[entry.context],
                        nested.overrideSorting ? nested.sortingOrder : sortingOrder);
    }
    drawUpTo(batches_.All().size());
}

}  // namespace engine
