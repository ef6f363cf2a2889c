#include "audio/AudioSourceID.h"

#include <utility>

#include "audio/SoundManager.h"
#include "core/time/DelayedTaskMgr.h"
#include "core/util/Debuger.h"
#include "engine/scene/SceneObject.h"

namespace game {

void AudioSourceID::OnEnabled() {
    if (ID == 0) {
        Debuger::LogError("挂了该组件就把soundid写上好吧 不然不播音效 对象为" + Owner().Text());
    } else if (MapSound || DelayTime == 0) {
        PlaySound();
    } else {
        ClearTimeEvent();
        delayEventHandler_ = DelayedTaskMgr::Instance().AddTask(
            DelayTime, DelayedTaskMgr::OnExecute::To<&AudioSourceID::PlayDelayed>(this), 0);
    }
}

void AudioSourceID::OnDestroyed() {
    ClearTimeEvent();
    SoundManager::Instance().DelSceneSound(&Owner());
}

void AudioSourceID::PlayDelayed(int /*packet*/) {
    delayEventHandler_ = -1;
    PlaySound();
}

void AudioSourceID::PlaySound() {
    if (is3D) {
        SoundManager::Instance().AddSceneSound(&Owner(), ID, false, 1, 500);
    } else {
        SoundManager::Instance().PlaySound(ID, isMutual, static_cast<int>(eSoundType::UI));
    }
}

void AudioSourceID::ClearTimeEvent() {
    const int slot = std::exchange(delayEventHandler_, -1);
    if (slot >= 0) DelayedTaskMgr::Instance().DelTask(slot);
}

}  // namespace game
