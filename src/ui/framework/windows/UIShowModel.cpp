#include "ui/framework/windows/UIShowModel.h"

#include <array>
#include <cstddef>
#include <memory>
#include <stdexcept>

#include "engine/lua/Lua.h"
#include "script/lua/LuaComponent.h"

namespace game {

engine::SceneObject* UIShowModel::CreateModel(engine::Transform* tranParent, int modelid,
                                              const engine::Args& param) {
    constexpr std::array kNames{"update", "scale", "pos", "controlObj", "layer", "rotate"};
    engine::Value options;
    if (param && !param->empty()) {
        const LuaTable table = LuaComponent::luaEnv().NewTable();
        for (std::size_t i = 0; i < kNames.size() && i < param->size(); ++i) {
            if (!(*param)[i].IsNull()) table->Set(kNames.at(i), (*param)[i]);
        }
        options = table;
    }
    const engine::Value global = LuaComponent::GetLuaVariables("UIShowModel");
    const auto* table = global.If<LuaTable>();
    if (table == nullptr) throw std::runtime_error("the scripts have no table UIShowModel");
    const auto create = engine::LuaFunction::In((*table)->Get("CreateModel"));
    if (!create) return nullptr;
    const engine::ValueList results =
        create->Call(std::array{engine::Value(tranParent), engine::Value(modelid), options});
    if (results.empty() || results.front().IsNull()) return nullptr;
    const auto* object = results.front().If<engine::Handle<engine::Object>>();
    auto* made = object != nullptr ? dynamic_cast<engine::SceneObject*>(object->get()) : nullptr;
    if (made == nullptr) throw engine::BadValue("UIShowModel.CreateModel returned no object");
    return made;
}

}  // namespace game
