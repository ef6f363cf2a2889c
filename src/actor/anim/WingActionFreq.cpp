#include "actor/anim/WingActionFreq.h"

#include "actor/GhostBase.h"
#include "actor/anim/AnimatorHelper.h"
#include "actor/registry/GhostMgr.h"
#include "engine/anim/ClipPlayer.h"

namespace game {

void WingActionFreq::OnStarted() {
    wings_ = Owner().GetInChildren<engine::ClipPlayer>();
    wearer_ = getAnimatorHelper();
}

void WingActionFreq::OnFrame() {
    if (!wings_ || !wearer_) return;
    const float time = wearer_->GetCurrentPlayingClipNormalizedTime();
    for (engine::ClipPlayer::State& state : wings_->states) state.time = time;
}

std::shared_ptr<AnimatorHelper> WingActionFreq::getAnimatorHelper() const {
    const Ghost* player = GhostMgr::Instance().Player();
    if (player == nullptr) return nullptr;
    if (&GetTransform().Root() == &player->GetTransform()) return player->m_AnimatorHelper;
    const engine::SceneObject* wearer = findGhostParent(&Owner());
    return wearer != nullptr ? wearer->Get<GhostBase>()->m_AnimatorHelper : nullptr;
}

engine::SceneObject* WingActionFreq::findGhostParent(engine::SceneObject* go) const {
    const GhostBase* ghost = go != nullptr ? go->GetInParents<GhostBase>() : nullptr;
    return ghost != nullptr && ghost->GetTransform().Parent() != nullptr ? &ghost->Owner()
                                                                         : nullptr;
}

}  // namespace game
