/*
 * Builds the list of native types and functions that scripts can reach. DescribeScript is the
 * entry: it describes the Lua component classes and the managers itself, then calls one function
 * for each further area, of which only DescribeHotfix is defined here. Each Describe chain ties a
 * C++ member, given as a template argument, to the name in quotes. Those names are what scripts
 * use, so changing one breaks the scripts that call it, while a C++ member can be renamed freely
 * as long as its string stays.
 */
#include "script/Bindings.h"

#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"
#include "script/extensions/ExtensionBindings.h"
#include "script/hotfix/HotfixInjectionAttribute.h"
#include "script/hotfix/IComparer.h"
#include "script/hotfix/ILDefine.h"
#include "script/hotfix/ILHelper.h"
#include "script/hotfix/ILMethodHelper.h"
#include "script/lua/GlobalManager.h"
#include "script/lua/LuaComponent.h"
#include "script/lua/LuaRequireManager.h"
#include "script/mediators/MediatorBindings.h"
#include "script/queries/ParsingBindings.h"

namespace game {

namespace {

using engine::Describe;
using engine::Value;

/// Hot-update methods take up to six arguments; each number of them is a call of its own.
template <class... A>
Value Run(ILMethod& method, const A&... arguments) {
    // The arguments are gathered into one list in the order given; Run<> passes an empty one.
    return method.RunList({arguments...});
}

// Lets a script pass its plain Lua table as the instance; the table is wrapped in a HotfixObject
// here, and the name and parameter count go on unchanged.
std::shared_ptr<IInstanceMethod> GetILInstanceMethod(const LuaTable& instance,
                                                     const std::string& funcName,
                                                     std::int16_t paramCount) {
    return ILMethodHelper::GetILInstanceMethod(HotfixObject(instance), funcName, paramCount);
}

// Describes what scripts need to find hot-update methods and types and to call them. The seven
// entries named Run cover zero to six arguments; a call with seven would need one more line.
void DescribeHotfix() {
    Describe<ILMethod>("ILMethod")
        .Method<&Run<>>("Run")
        .Method<&Run<Value>>("Run")
        .Method<&Run<Value, Value>>("Run")
        .Method<&Run<Value, Value, Value>>("Run")
        .Method<&Run<Value, Value, Value, Value>>("Run")
        .Method<&Run<Value, Value, Value, Value, Value>>("Run")
        .Method<&Run<Value, Value, Value, Value, Value, Value>>("Run");
    // The static lookup is bound directly, while the instance lookup goes through the wrapper
    // above under the same name as the helper's own function.
    Describe<ILMethodHelper>("ILMethodHelper")
        .Static<&ILMethodHelper::GetILStaticMethod>("GetILStaticMethod")
        .Static<&GetILInstanceMethod>("GetILInstanceMethod");
    Describe<IComparer>("IComparer").Static<&IComparer::Sorted>("Sorted");
    // Not part of a description chain: it is a plain call that has to stay with this function,
    // since describing IComparer does not make it.
    IComparer::RegisterAdaptor();
    Describe<ILHelper>("ILHelper")
        .Static<&ILHelper::GetILTypes>("GetILTypes")
        .Static<&ILHelper::GetILType>("GetILType")
        .Static<&ILHelper::PType_CreateInstance>("PType_CreateInstance");
    // The names that the module itself looks up.
    Describe<ILDefine>("ILDefine")
        .StaticProperty<&ILDefine::ILClassName_SceneTarget>("ILClassName_SceneTarget")
        .StaticProperty<&ILDefine::ILClassName_LeapComponent>("ILClassName_LeapComponent")
        .StaticProperty<&ILDefine::ILClassName_RandomMsgComp>("ILClassName_RandomMsgComp")
        .StaticProperty<&ILDefine::ILClassName_GhostCloned>("ILClassName_GhostCloned")
        .StaticProperty<&ILDefine::ILClassName_GhostPet>("ILClassName_GhostPet")
        .StaticProperty<&ILDefine::ILClassName_GhostShenqi>("ILClassName_GhostShenqi")
        .StaticProperty<&ILDefine::ILClassName_GhostSummon>("ILClassName_GhostSummon");
    // Value has a getter and a setter, whereas ClassName and FieldName are given a getter alone,
    // so a script can read them but not assign them. An object is constructed from one string.
    Describe<HotfixInjectionAttribute>("HotfixInjectionAttribute")
        .Constructor<std::string>()
        .Static<&HotfixInjectionAttribute::All>("All")
        .Property<&HotfixInjectionAttribute::Value, &HotfixInjectionAttribute::SetValue>("Value")
        .Property<&HotfixInjectionAttribute::ClassName>("ClassName")
        .Property<&HotfixInjectionAttribute::FieldName>("FieldName");
    Describe<HotfixImplAttribute>("HotfixImplAttribute")
        .Constructor<std::string>()
        .Property<&HotfixImplAttribute::Value, &HotfixImplAttribute::SetValue>("Value");
}

// GetLuaVariables is overloaded, so its bare address does not say which function is meant. The
// cast picks the form that takes only a name, and constexpr lets the result serve as a template
// argument.
constexpr auto kGlobalVariable =
    static_cast<engine::Value (*)(const std::string&)>(&LuaComponent::GetLuaVariables);
// The form that takes a scene object before the name. Both are entered as GetLuaVariables, so a
// script tells them apart by its arguments: one text, or an object and a text.
constexpr auto kModuleVariable =
    static_cast<engine::Value (*)(const engine::SceneObject&, const std::string&)>(
        &LuaComponent::GetLuaVariables);

}  // namespace

// Has to run before scripts use any of these names. Within LuaComponent, entries made with Method
// need an instance, while those made with Static or StaticProperty belong to the class.
void DescribeScript() {
    Describe<LuaComponent>("LuaComponent")
        .Field<&LuaComponent::filePath>("filePath")
        .Property<&LuaComponent::LuaModule, &LuaComponent::SetLuaModule>("LuaModule")
        .Method<&LuaComponent::Initilize>("Initilize")
        .Method<&LuaComponent::RunLuaFile>("RunLuaFile")
        .Method<&LuaComponent::handAwake>("handAwake")
        .Method<&LuaComponent::RefreshScripts>("RefreshScripts")
        .Method<&LuaComponent::CallLuaFunction>("CallLuaFunction")
        .Method<&LuaComponent::onEvent>("onEvent")
        .Static<&LuaComponent::GetLuaComponent>("GetLuaComponent")
        .Static<&LuaComponent::AddLuaComponent>("AddLuaComponent")
        .StaticProperty<&LuaComponent::LuaBaseUITable>("LuaBaseUITable")
        .Static<&LuaComponent::BeforeDoString>("BeforeDoString")
        .Static<&LuaComponent::DoLuaContext>("DoLuaContext")
        .Static<&LuaComponent::LuaGC>("LuaGC")
        .Static<&LuaComponent::CallGlobalLuaFunction>("CallGlobalLuaFunction")
        .Static<kGlobalVariable>("GetLuaVariables")
        .Static<kModuleVariable>("GetLuaVariables")
        .Static<&LuaComponent::GetLuaDataFromLuaTable>("GetLuaDataFromLuaTable")
        .Static<&LuaComponent::DefaultToUtf8>("DefaultToUtf8");
    // LuaLoader and GameUILoad add no members of their own here; what scripts can do with them
    // comes from LuaComponent, described just before.
    Describe<LuaLoader>("LuaLoader").Extends<LuaComponent>();
    Describe<GameUILoad>("GameUILoad").Extends<LuaComponent>();
    Describe<LuaValueInfo>("LuaValueInfo")
        .Constructor<>()
        .Field<&LuaValueInfo::name>("name")
        .Field<&LuaValueInfo::valueType>("valueType")
        .Field<&LuaValueInfo::valueStr>("valueStr")
        .Field<&LuaValueInfo::isValue>("isValue");
    // Instance is a static property, so scripts read it without calling it and reach Init and
    // Overloaded through it. RequireFire, GetPathFileName and GetCurLanguageVer need no instance.
    Describe<LuaRequireManager>("LuaRequireManager")
        .StaticProperty<&LuaRequireManager::Instance>("Instance")
        .Method<&LuaRequireManager::Init>("Init")
        .Method<&LuaRequireManager::Overloaded>("Overloaded")
        .Static<&LuaRequireManager::RequireFire>("RequireFire")
        .Static<&LuaRequireManager::GetPathFileName>("GetPathFileName")
        .Static<&LuaRequireManager::GetCurLanguageVer>("GetCurLanguageVer");
    // curSceneShowDupSide has no setter here; SetOpenStateFacade is the only method of the manager
    // that scripts are given.
    Describe<GlobalManager>("GlobalManager")
        .StaticProperty<&GlobalManager::Instance>("Instance")
        .Property<&GlobalManager::curSceneShowDupSide>("curSceneShowDupSide")
        .Method<&GlobalManager::SetOpenStateFacade>("SetOpenStateFacade");
    DescribeParsing();
    DescribeMediators();
    DescribeHotfix();
    DescribeExtensions();
    DescribeTweenExtensions();
}

}  // namespace game
