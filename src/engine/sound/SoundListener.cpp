#include "engine/sound/SoundListener.h"

#include "engine/sound/SoundDevice.h"

namespace engine {

void SoundListener::OnEnabled() { SoundDevice::Add(*this); }
void SoundListener::OnDisabled() { SoundDevice::Remove(*this); }

}  // namespace engine
