/*
 * Colours the label on an object in a chosen style and, on request, gives it an outline. The
 * colours come from the scripts' colour manager and are copied into one map that all instances
 * share. Lookups go through ColorOf, which first calls Init to fill that map; as long as the
 * scripts are missing it answers with kPlain, and a later lookup tries again.
 */
#include "ui/framework/text/TextColorUtil.h"

#include <string>
#include <utility>

#include "core/util/Debuger.h"
#include "engine/scene/SceneObject.h"
#include "script/lua/LuaComponent.h"
#include "script/queries/LuaColorManager.h"

namespace game {

namespace {

using Style = TextColorUtil::ColorStyle;

constexpr engine::Color kPlain{236 / 255.0f, 251 / 255.0f, 1, 1};

// None has no row, so its lookup ends at kPlain. Two styles may share a colour: Depict and
// DarkWhite are both White.
constexpr std::pair<Style, LuaColorEnum> kStyles[] = {
    {Style::Depict, LuaColorEnum::White},
    {Style::Gain, LuaColorEnum::Yellow},
    {Style::Cue, LuaColorEnum::Cue},
    {Style::Info, LuaColorEnum::Info},
    {Style::Cut, LuaColorEnum::Green},
    {Style::DarkWhite, LuaColorEnum::White},
    {Style::Blue, LuaColorEnum::Blue},
    {Style::BlueNpc, LuaColorEnum::BlueNpc},
    {Style::BlueQuality, LuaColorEnum::BlueQuality},
    {Style::Purple, LuaColorEnum::Purple},
    {Style::Orange, LuaColorEnum::Orange},
    {Style::Pink, LuaColorEnum::Pink},
    {Style::Red, LuaColorEnum::Red},
    {Style::Green, LuaColorEnum::Green},
    {Style::Gray, LuaColorEnum::Gray},
    {Style::Yellow, LuaColorEnum::Yellow},
    {Style::TransparentWhite, LuaColorEnum::TransparentWhite},
    {Style::TransparentBlue, LuaColorEnum::TransparentBlue},
    {Style::TransparentPurple, LuaColorEnum::TransparentPurple},
    {Style::TransparentOrange, LuaColorEnum::TransparentOrange},
    {Style::TransparentRed, LuaColorEnum::TransparentRed},
    {Style::TransparentPink, LuaColorEnum::TransparentPink},
    {Style::TransparentYellow, LuaColorEnum::TransparentYellow}};

// Recurses to the root first, so a Label under Panel under Root gives Root/Panel/Label.
std::string PathOf(const engine::Transform& place) {
    const std::string& name = place.Owner().Name();
    return place.Parent() != nullptr ? PathOf(*place.Parent()) + "/" + name : name;
}

}  // namespace

void TextColorUtil::Init() {
    // A filled map is never read again from the scripts, so colours they change later do not
    // arrive here.
    if (!styleColors_.empty() || LuaComponent::GetLuaVariables("ColorManager").IsNull()) return;
    for (const auto& [style, color] : kStyles) styleColors_[style] = LuaColorManager::ColorX(color);
}

engine::Color TextColorUtil::ColorOf(ColorStyle style) {
    Init();
    const auto found = styleColors_.find(style);
    return found != styleColors_.end() ? found->second : kPlain;
}

void TextColorUtil::SetTextColor(engine::Label& text, ColorStyle colorType) {
    text.SetColor(ColorOf(colorType));
}

void TextColorUtil::OnStarted() {
    auto* text = Owner().Get<engine::Label>();
    if (colorEnable && text != nullptr) SetTextColor(*text, colorStyle);
    if (outline) addOutline();
}

void TextColorUtil::addOutline() {
    auto* plain = Owner().Get<engine::Outline>();
    // An OutlineEx is an Outline too, so the first search may return it; the comparison keeps it
    // from being destroyed.
    if (plain != nullptr && plain != Owner().Get<OutlineEx>()) {
        Debuger::LogError(PathOf(GetTransform()) + "对象上有个outline组件 等待去除别害怕！");
        engine::Destroy(plain);
    }
    auto& own = Owner().GetOrAdd<OutlineEx>();
    own.SetColor(mOutLineColor);
    own.SetDistance({1, -1});
}

}  // namespace game
