#include "ui/screens/story/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"
#include "ui/screens/story/GuideLuaLoader.h"
#include "ui/screens/story/GuideTools.h"

namespace game {

void DescribeGuide() {
    using engine::Describe;
    Describe<GuideTools>("GuideTools")
        .Static<&GuideTools::GetItemPos>("GetItemPos")
        .Static<&GuideTools::LoadGuidePopClickPanel>("LoadGuidePopClickPanel")
        .Static<&GuideTools::CallObjecEvent>("CallObjecEvent");
    Describe<GuideLuaLoader>("GuideLuaLoader")
        .Extends<LuaComponent>()
        .StaticProperty<&GuideLuaLoader::_instance>("_instance")
        .Method<&GuideLuaLoader::getDataForLua>("getDataForLua");
    Describe<GuideWindowLuaLoader>("GuideWindowLuaLoader")
        .Extends<LuaComponent>()
        .StaticProperty<&GuideWindowLuaLoader::_instance>("_instance")
        .Method<&GuideWindowLuaLoader::getDataForLua>("getDataForLua");
}

}  // namespace game
