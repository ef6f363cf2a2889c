#include "engine/Bindings.h"

#include "engine/Engine.h"
#include "engine/anim/AssetKinds.h"
#include "engine/anim/Bindings.h"
#include "engine/asset/Bindings.h"
#include "engine/asset/Bundle.h"
#include "engine/base/Time.h"
#include "engine/draw/Bindings.h"
#include "engine/draw/assets/AssetKinds.h"
#include "engine/input/Bindings.h"
#include "engine/lua/Describe.h"
#include "engine/particles/Bindings.h"
#include "engine/path/Bindings.h"
#include "engine/physics/Bindings.h"
#include "engine/post/Bindings.h"
#include "engine/scene/Bindings.h"
#include "engine/sound/Bindings.h"
#include "engine/system/Bindings.h"
#include "engine/text/Bindings.h"
#include "engine/text/Font.h"
#include "engine/tween/Bindings.h"
#include "engine/ui/Bindings.h"
#include "engine/ui/Sprite.h"

namespace engine {

void DescribeEngine() {
    DescribeScene();
    DescribeAssets();
    DescribeInput();
    DescribeSystem();
    DescribeDraw();
    DescribePost();
    DescribeParticles();
    DescribeAnim();
    DescribePhysics();
    DescribePaths();
    DescribeSound();
    DescribeText();
    DescribeTweens();
    DescribeWidgets();
    Describe<Engine>("Engine")
        .Static<&Engine::Quit>("Quit", 0)
        .Static<&Engine::FrameLimit>("FrameLimit")
        .Static<&Engine::SetFrameLimit>("SetFrameLimit")
        .Static<&Time::IsFixed>("HasFixedClock");

    RegisterAssetKinds();
    RegisterDrawKinds();
    RegisterAnimKinds();
    RegisterSoundKind();
    RegisterFontKind();
    RegisterSpriteKind();
}

}  // namespace engine
