#include "actor/titles/HeadTitleUpdateFacade.h"

#include "actor/Ghost.h"
#include "actor/titles/HeadTitleBase.h"
#include "script/hotfix/ILDefine.h"

namespace game {

namespace {

/// By its kind code, which is quicker than by its class.
HeadTitleBase* PlateOf(const Ghost* ghost) {
    if (ghost == nullptr) return nullptr;
    return dynamic_cast<HeadTitleBase*>(ghost->GetCompByType(GhostCompType::HeadTitleBase));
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

}  // namespace game
