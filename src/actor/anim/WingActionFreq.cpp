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
    const Ghost* wearer = GhostMgr::Instance().Player();
    if (wearer == nullptr) return nullptr;
    if (&GetTransform().Root() != &wearer->GetTransform()) {
        const engine::SceneObject* other = findGhostParent(&Owner());
        if (other == nullptr) return nullptr;
        wearer = other->Get<GhostBase>();
    }
    if (wearer->m_AnimatorHelper) return wearer->m_AnimatorHelper;
    // Players are animated by parameters and have none. The wings hang on the body that moves.
    auto* body = Owner().GetInParents<engine::StateMachine>();
    return body != nullptr ? std::make_shared<AnimatorHelper>(body) : nullptr;
}

engine::SceneObject* WingActionFreq::findGhostParent(engine::SceneObject* go) const {
    const GhostBase* ghost = go != nullptr ? go->GetInParents<GhostBase>() : nullptr;
    return ghost != nullptr && ghost->GetTransform().Parent() != nullptr ? &ghost->Owner()
                                                                         : nullptr;
}

}  // namespace game
