#include "world/authoring/MapBlockMaker.h"

#include <utility>
#include <vector>

#include "engine/base/Value.h"
#include "engine/draw/assets/Material.h"
#include "engine/physics/MeshCollider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "engine/system/Preferences.h"
#include "world/assets/BinaryReader.h"
#include "world/authoring/BlockFiles.h"
#include "world/terrain/Array2D.h"

namespace game {

namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

constexpr float kMarkerHeight = 200;
constexpr float kPlateHeight = -250;
constexpr float kProbeLength = 2000;

/// Returns the cells without a floor that a walk through such cells reaches from `start`, within
/// the radius. It never steps diagonally.
std::vector<glm::ivec2> BorderOf(const Array2D<std::uint8_t>& hasFloor, glm::ivec2 start,
                                 int radius) {
    std::vector<glm::ivec2> border{start};
    for (std::size_t next = 0; next < border.size(); ++next) {
        for (const glm::ivec2 step : {glm::ivec2(0, 1), {0, -1}, {-1, 0}, {1, 0}}) {
            const glm::ivec2 cell = border[next] + step;
            const glm::ivec2 away = cell - start;
            if (hasFloor.ValueOr(cell.x, cell.y, 1) != 0 ||
                away.x * away.x + away.y * away.y > radius * radius)
                continue;
            if (std::ranges::find(border, cell) == border.end()) border.push_back(cell);
        }
    }
    border.erase(border.begin());
    return border;
}

}  // namespace

void MapBlockMaker::LoadBlockDown() {
    BlockProject grid;
    try {
        grid = {.columns = BlockProject::NumberIn(mMapW->Content()),
                .rows = BlockProject::NumberIn(mMapH->Content()),
                .offsetX = BlockProject::NumberIn(mMapSubX->Content()),
                .offsetY = BlockProject::NumberIn(mMapSubY->Content())};
        grid.CheckSize();
    } catch (const engine::DataError& mistake) {
        return Fail(mistake.what());
    }
    ShowMessage("");
    if (!KeepCells()) return;
    ClearAllBlocks();
    ClearHMask();
    savedMap_.reset();
    columns_ = grid.columns;
    rows_ = grid.rows;
    offsetX_ = grid.offsetX;
    offsetY_ = grid.offsetY;

    const Vector2 size(columns_, rows_);
    mBlockDown->SetActive(true);
    mBlockDown->GetTransform().SetLocalScale(Vector3(size.x, 1, size.y) * kCell);
    mBlockDown->GetTransform().SetPosition(
        (CentreOf(0, 0, kPlateHeight) + CentreOf(columns_ - 1, rows_ - 1, kPlateHeight)) / 2.0f);
    mBlockDownRender->OwnMaterial()->SetTextureScale("_MainTex", size);
    for (const auto& [input, key] : {std::pair(mMapW, "makeMapW"),
                                     {mMapH, "makeMapH"},
                                     {mMapSubX, "makeMapSubX"},
                                     {mMapSubY, "makeMapSubY"}}) {
        engine::Preferences::SetString(key, input->Content());
    }
}

Vector3 MapBlockMaker::CentreOf(std::int32_t x, std::int32_t y, float height) const {
    const Vector2 centre =
        (Vector2(offsetX_, offsetY_) + (Vector2(x, y) + 0.5f) * Vector2(1, -1)) * kCell;
    return {centre.x, height, centre.y};
}

std::optional<Vector3> MapBlockMaker::ProbeFloor(std::int32_t x, std::int32_t y, float from) const {
    if (city_)
        city_->SetActive(true);  // a hidden map has no colliders; the next frame hides it again
    const auto hit =
        engine::Physics::RayCast({CentreOf(x, y, from), -engine::kUp}, kProbeLength,
                                 engine::Layers::Mask(engine::Layers::Number("Floor")));
    return hit ? std::optional(hit->point) : std::nullopt;
}

// ---- blocks ----

void MapBlockMaker::AddBlock(std::int32_t x, std::int32_t y) {
    if (!IsInside(x, y) || blocks_->contains(x + y * columns_)) return;
    SceneObject& marker = engine::Instantiate(*b1, &m_pMapBlockRoot->GetTransform());
    marker.GetTransform().SetLocalPosition(CentreOf(x, y, kMarkerHeight));
    marker.SetActive(true);
    blocks_->emplace(x + y * columns_, &marker);
    SetChanged();
}

void MapBlockMaker::ClearBlock(std::int32_t x, std::int32_t y) {
    if (!IsInside(x, y)) return;
    const auto entry = blocks_->extract(x + y * columns_);
    if (!entry) return;
    engine::DestroyNow(entry.mapped().get());
    isMeasured_ = false;
    SetChanged();
}

void MapBlockMaker::SetChanged() {
    isSaved_ = false;
    paintedMap_ = mCityName->Content();
}

void MapBlockMaker::ClearAllBlocks() {
    const engine::Transform& root = m_pMapBlockRoot->GetTransform();
    for (std::size_t i = root.ChildCount(); i-- > 0;) engine::DestroyNow(&root.Child(i)->Owner());
    blocks_.emplace();
    hasStrokes_ = false;
    isMeasured_ = false;
}

void MapBlockMaker::BuildAllBlock() {
    if (hasStrokes_ && !KeepCells()) return;
    ClearAllBlocks();
    for (std::int32_t key = 0; key < columns_ * rows_; ++key) {
        if (!ProbeFloor(key % columns_, key / columns_)) AddBlock(key % columns_, key / columns_);
    }
}

void MapBlockMaker::BuildAllBlock2() {
    if (hasStrokes_ && !KeepCells()) return;
    ClearAllBlocks();
    Array2D<std::uint8_t> hasFloor(columns_, rows_);
    for (std::int32_t key = 0; key < columns_ * rows_; ++key) {
        hasFloor(key % columns_, key / columns_) =
            ProbeFloor(key % columns_, key / columns_) ? 1 : 0;
    }
    for (std::int32_t key = 0; key < columns_ * rows_; ++key) {
        const glm::ivec2 cell(key % columns_, key / columns_);
        if (hasFloor(cell.x, cell.y) == 0) continue;
        for (const glm::ivec2 beside : BorderOf(hasFloor, cell, BrushSize()))
            AddBlock(beside.x, beside.y);
    }
}

void MapBlockMaker::AddExtraHitBlock() const {
    const SceneObject* mapRoot = city_ ? city_.get() : SceneObject::Find("MapRoot");
    if (mapRoot == nullptr) return Fail("There is no MapRoot", "严重错误！找不到MapRoot节点！");
    if (!m_pMapBlockRoot) return Fail("There is no BlockRoot", "严重错误！找不到BlockRoot节点！");
    if (const engine::Transform* old = mapRoot->GetTransform().FindChild("ExtraHit"))
        engine::DestroyNow(&old->Owner());
    engine::Transform& extra =
        SceneObject::Create("ExtraHit", &mapRoot->GetTransform()).GetTransform();
    const engine::Transform& markers = m_pMapBlockRoot->GetTransform();
    for (std::size_t i = 0; i < markers.ChildCount(); ++i) {
        SceneObject& hit = SceneObject::Create("hit", &extra);
        hit.SetLayer(engine::Layers::Number("FloorNoProject"));
        hit.GetTransform().SetLocalPosition(markers.Child(i)->LocalPosition() * Vector3(1, 0, 1));
        hit.GetTransform().SetLocalScale(markers.Child(i)->LocalScale());
        hit.Add<engine::MeshCollider>().SetMesh(square_.get());
    }
}

// ---- heights ----

SceneObject& MapBlockMaker::MarkHeight(Vector3 floor) const {
    SceneObject& marker = engine::Instantiate(*bh, mCityHRoot.get());
    marker.GetTransform().SetPosition(floor);
    marker.SetActive(true);
    return marker;
}

void MapBlockMaker::ClearHMask() {
    for (std::size_t i = mCityHRoot->ChildCount(); i-- > 0;)
        engine::DestroyNow(&mCityHRoot->Child(i)->Owner());
    heights_.clear();
    isMeasured_ = false;
}

void MapBlockMaker::BuildHMask() {
    ShowMessage("");
    ClearHMask();
    // All probes first: each new object would make the next one look for moved colliders.
    std::vector<std::pair<std::int32_t, Vector3>> floors;
    for (std::int32_t key = 0; key < columns_ * rows_; ++key) {
        if (blocks_->contains(key)) continue;
        if (const auto floor = ProbeFloor(key % columns_, key / columns_))
            floors.emplace_back(key, *floor);
    }
    for (const auto& [key, floor] : floors) heights_.emplace(key, &MarkHeight(floor));
    isMeasured_ = !heights_.empty();
}

void MapBlockMaker::TestAAAAAAAA() {
    ClearHMask();
    for (std::int32_t y = 392; y <= 396; ++y) {
        for (std::int32_t x = 251; x <= 262; ++x) {
            if (const auto floor = ProbeFloor(x, y, /*from=*/500 * kCell)) MarkHeight(*floor);
        }
    }
}

}  // namespace game
