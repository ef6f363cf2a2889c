#include "ui/framework/windows/LuaUI.h"

#include <cstddef>

#include "engine/lua/LuaStack.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/RectTransform.h"

namespace game {

namespace {

engine::Value PageReader(const BaseUI& window) {
    using Reader = engine::Delegate<int()>;
    lua_State* state = LuaComponent::luaEnv().State();
    engine::Bind<Reader>::Push(state, Reader::To<&BaseUI::GetCurIdx>(&window));
    const auto function = engine::LuaFunction::Read(state, -1);
    lua_pop(state, 1);
    return function;
}

}  // namespace

void LuaUI::OnClick(const std::string& str) {
    if (LuaComp() != nullptr) LuaComp()->CallLuaFunction("OnClick", {str});
}

void LuaUI::OnValueChanged(const std::string& str) {
    if (LuaComp() != nullptr) LuaComp()->CallLuaFunction("OnValueChanged", {str});
}

void LuaUI::ChangeToggleState(engine::Toggle& tog) {
    constexpr float kSeconds = 0.15f;
    engine::Transform* track = tog.GetTransform().Child(0);
    engine::Transform* handle = track != nullptr ? track->Child(0) : nullptr;
    const auto* whole = tog.Owner().Get<engine::RectTransform>();
    const auto* part = handle != nullptr ? handle->Owner().Get<engine::RectTransform>() : nullptr;
    if (whole == nullptr || part == nullptr) return;
    const float side = (whole->Size().x - part->Size().x) / 2;
    engine::TweenTo(engine::Part(engine::LocalPositionOf(*handle), 0), tog.IsOn() ? side : -side,
                    kSeconds);
}

void LuaUI::FillModule(const engine::LuaTable& module) {
    engine::Lua& lua = LuaComponent::luaEnv();
    for (const PreSetField& field : LuaPreSetField) module.Set(field.name, field.value);
    for (const UIComponents& part : LuaGetComp) {
        if (!part.name.empty() && part.go) module.Set(part.name, part.go);
    }
    for (const UIComponentsList& parts : LuaGetCompList) {
        const LuaTable list = lua.NewTable();
        for (std::size_t i = 0; i < parts.list.size(); ++i) {
            list->Set(static_cast<int>(i) + 1, parts.list[i]);
        }
        module.Set(parts.name, list);
    }
    // Places stay those of the template, so entries without a text leave holes.
    const LuaTable texts = lua.NewTable();
    for (std::size_t i = 0; i < LuaGetStaticTextList.size(); ++i) {
        const StaticTextComponents& given = LuaGetStaticTextList[i];
        if (!given.text || given.languageKey == 0) continue;
        const LuaTable entry = lua.NewTable();
        entry->Set("text", given.text);
        entry->Set("languageKey", given.languageKey);
        texts->Set(static_cast<int>(i) + 1, entry);
    }
    module.Set("l_staticTextList", texts);
    module.Set("GetCurIdx", PageReader(*this));
}

}  // namespace game
