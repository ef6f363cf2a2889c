#include "actor/titles/HeadTitleUpdateFacade.h"

#include <algorithm>
#include <tuple>
#include <vector>

#include "actor/Ghost.h"
#include "actor/registry/GhostMgr.h"
#include "actor/titles/HeadTitleBase.h"
#include "script/hotfix/ILDefine.h"

namespace game {

namespace {

/// By its class, since the kind code of a hot-update component is a script's answer.
HeadTitleBase* PlateOf(const Ghost* ghost) {
    return ghost != nullptr ? ghost->GetComp<HeadTitleBase>() : nullptr;
}

/// Draws one layer of the plates in this order, the first on top.
void BringToFront(const std::vector<const HeadTitleBase*>& plates, bool isText) {
    std::size_t place = 0;
    for (const HeadTitleBase* plate : plates) {
        const auto [text, image] = plate->GetHeadtitleObj();
        const engine::SceneObject* layer = isText ? text : image;
        if (layer == nullptr) continue;
        engine::Transform& transform = layer->GetTransform();
        const engine::Transform& root = *transform.Parent();
        if (place == 0) place = root.ChildCount();
        // Each change makes the canvas gather its widgets again.
        if (root.Child(--place) != &transform) transform.SetSiblingIndex(place);
    }
}

}  // namespace

void HeadTitleUpdateFacade::AddHeadTitle(Ghost* ghost) {
    if (ghost == nullptr) return;
    ghost->GetOrAddComp<HeadTitleBase>();
    ghost->GetOrAddILGhostComp(ILDefine::ILClassName_HeadTitleFunction);
}

void HeadTitleUpdateFacade::SetHeadShowState(Ghost* ghost, bool state) {
    if (HeadTitleBase* plate = PlateOf(ghost)) plate->SetShowObjState(state);
}

void HeadTitleUpdateFacade::AddHeadtitleElement(Ghost* ghost, engine::RectTransform* rect) {
    if (HeadTitleBase* plate = PlateOf(ghost)) plate->AddHeadTitleRect(rect);
}

void HeadTitleUpdateFacade::RemoveHeadtitleElement(Ghost* ghost, engine::RectTransform* rect) {
    if (HeadTitleBase* plate = PlateOf(ghost)) plate->RemoveHeadTitleRect(rect);
}

std::pair<engine::SceneObject*, engine::SceneObject*> HeadTitleUpdateFacade::GetHeadtitleObj(
    Ghost* ghost) {
    if (const HeadTitleBase* plate = PlateOf(ghost)) return plate->GetHeadtitleObj();
    return {};
}

void HeadTitleUpdateFacade::UpdateShowObjPosition(Ghost* ghost) {
    if (HeadTitleBase* plate = PlateOf(ghost)) plate->SetShowObjPosition();
}

void HeadTitleUpdateFacade::SortByDistance() {
    static auto& plates = *new std::vector<const HeadTitleBase*>;
    plates.clear();
    GhostMgr& ghosts = GhostMgr::Instance();
    ghosts.ForeachGhost([](const Ghost* ghost) {
        if (const HeadTitleBase* plate = PlateOf(ghost)) plates.push_back(plate);
    });
    const Ghost* target = ghosts.Player() != nullptr ? ghosts.Player()->m_Target() : nullptr;
    std::ranges::sort(plates, {}, [target](const HeadTitleBase* plate) {
        return std::tuple(plate->Ghost() != target, plate->Distance(), plate->Eid());
    });
    BringToFront(plates, /*isText=*/false);
    BringToFront(plates, /*isText=*/true);
}

}  // namespace game
