/*
 * Registers the core's helper classes with the engine's description system, so that scripts and
 * templates can reach them by name. Each chain names one type and then adds its members: functions
 * and properties of the class itself, methods and properties of an object, plain fields, or the
 * values of an enumeration. The member is a template argument, so renaming it in C++ stops the
 * build here, while the quoted name is a plain string that no compiler compares with its users.
 */
#include "core/util/HelperBindings.h"

#include "core/config/AppConst.h"
#include "core/config/DeviceModelConfig.h"
#include "core/config/GameConfig.h"
#include "core/config/GameDefine.h"
#include "core/config/SystemDefine.h"
#include "core/frame/Coroutine_Runner.h"
#include "core/frame/DummyPlayerSuicide.h"
#include "core/frame/GameStateMgr.h"
#include "core/util/FileDecrypt.h"
#include "core/util/LocalizedText.h"
#include "core/util/MathManager.h"
#include "core/util/RealHPMgr.h"
#include "core/util/SceneViewCameraFollower.h"
#include "engine/lua/Describe.h"
#include "engine/scene/SceneObject.h"

namespace game {

using engine::Describe;

// No chain uses the result of another. A member that is left out of its chain stays without a
// description here, even if it is public in C++.
void DescribeCoreHelpers() {
    // Some of these throw on bad arguments, which callers from a script can run into: `Random` for
    // bounds more than one apart in the wrong order or an upper bound at the 32-bit maximum,
    // `LuaGSub` for a word that is empty after trimming.
    Describe<MathManager>("MathManager")
        .Static<&MathManager::ChangeTimeToString>("ChangeTimeToString")
        .Static<&MathManager::ChangeTimeToStringWithColor>("ChangeTimeToStringWithColor")
        .Static<&MathManager::RangeValue>("RangeValue")
        .Static<&MathManager::Vector2Angle>("Vector2Angle")
        .Static<&MathManager::SetRandomSeed>("SetRandomSeed")
        .Static<&MathManager::Random>("Random")
        .Static<&MathManager::GetRandomProbability>("GetRandomProbability")
        .Static<&MathManager::LuaGSub>("LuaGSub")
        .Static<&MathManager::GetTotalMemoryString>("GetTotalMemoryString");
    // `get` and `addColor` are missing on purpose of direction: they are upcalls, through which
    // C++ asks the scripts, whereas `Fill` is C++ that the scripts ask.
    Describe<LocalizedText>("LocalizedText").Static<&LocalizedText::Fill>("Fill");
    // The one reader whose secret key is an argument. The readers that take their key from the
    // build settings are not described.
    Describe<FileDecrypt>("FileDecrypt").Static<&FileDecrypt::DecryptForBytes>("DecryptForBytes");

    // The methods belong to an object, so a caller first reads `Instance` and then calls them on
    // it.
    Describe<Coroutine_Runner>("Coroutine_Runner")
        .StaticProperty<&Coroutine_Runner::Instance>("Instance")
        .Method<&Coroutine_Runner::YieldAndCallback>("YieldAndCallback")
        .Method<&Coroutine_Runner::WaitToInvokeToLua>("WaitToInvokeToLua");
    // The tags and the effect count are read like values, without a call; only `SetTargetGrey` is
    // a function.
    Describe<GameDefine>("GameDefine")
        .StaticProperty<&GameDefine::TagOfOtherPlayer>("TagOfOtherPlayer")
        .StaticProperty<&GameDefine::TagOfEnemy>("TagOfEnemy")
        .StaticProperty<&GameDefine::TagOfNPC>("TagOfNPC")
        .StaticProperty<&GameDefine::TagOfItem>("TagOfItem")
        .StaticProperty<&GameDefine::TagOfPet>("TagOfPet")
        .StaticProperty<&GameDefine::TagOfSummon>("TagOfSummon")
        .StaticProperty<&GameDefine::TagOfShenqi>("TagOfShenqi")
        .StaticProperty<&GameDefine::TagOfCloned>("TagOfCloned")
        .StaticProperty<&GameDefine::ShowEffectCount>("ShowEffectCount")
        .Static<&GameDefine::SetTargetGrey>("SetTargetGrey");
    // The state can be read and set in two forms, the second with Int in its names. The capitals
    // differ between `setState` and `SetStateInt`, and the strings repeat that exactly.
    Describe<GameStateMgr>("GameStateMgr")
        .Static<&GameStateMgr::getState>("getState")
        .Static<&GameStateMgr::getStateInt>("getStateInt")
        .Static<&GameStateMgr::setState>("setState")
        .Static<&GameStateMgr::SetStateInt>("SetStateInt");

    // The instance and the two default addresses hang on the class; everything else needs the
    // object that `Instance` gives.
    Describe<GameConfig>("GameConfig")
        .StaticProperty<&GameConfig::Instance>("Instance")
        .StaticProperty<&GameConfig::default_log_url>("default_log_url")
        .StaticProperty<&GameConfig::default_sugestback_url>("default_sugestback_url")
        .Method<&GameConfig::Init>("Init")
        .Method<&GameConfig::GetIntValue>("GetIntValue")
        .Method<&GameConfig::GetFloatValue>("GetFloatValue")
        .Method<&GameConfig::GetBoolValue>("GetBoolValue")
        .Method<&GameConfig::GetStringValue>("GetStringValue")
        .Method<&GameConfig::InitLuaGameConfig>("InitLuaGameConfig")
        .Property<&GameConfig::PackageType>("PackageType")
        .Property<&GameConfig::IsCompInit>("IsCompInit")
        .Property<&GameConfig::SilentLimitBytes>("SilentLimitBytes")
        .Property<&GameConfig::TimeOutTick>("TimeOutTick")
        .Property<&GameConfig::TimeOutBytes>("TimeOutBytes");
    // Has properties of an object only, so a caller needs an item in hand; this chain offers no
    // way to make one.
    Describe<AnnounceItem>("AnnounceItem")
        .Property<&AnnounceItem::idx>("idx")
        .Property<&AnnounceItem::announce_type>("announce_type")
        .Property<&AnnounceItem::start_time>("start_time")
        .Property<&AnnounceItem::end_time>("end_time")
        .Property<&AnnounceItem::announce_title>("announce_title")
        .Property<&AnnounceItem::announce_subtitle>("announce_subtitle")
        .Property<&AnnounceItem::announce_content>("announce_content");
    // All of it hangs on the class. The kind of entry decides how it is used, not its name:
    // `GetMac` is a property and read without a call, while `GetWWWLoadPath` is a function.
    // `GetdeviceUniqueId` is the one entry here with a second function, a setter, so the same name
    // is also the target of an assignment.
    Describe<AppConst>("AppConst")
        .StaticProperty<&AppConst::AnnounceList>("AnnounceList")
        .StaticProperty<&AppConst::HotFixUrl>("HotFixUrl")
        .StaticProperty<&AppConst::SilentUrl>("SilentUrl")
        .StaticProperty<&AppConst::ApkURL>("ApkURL")
        .StaticProperty<&AppConst::IS_SH>("IS_SH")
        .StaticProperty<&AppConst::IsReleaseFlag>("IsReleaseFlag")
        .StaticProperty<&AppConst::rzType>("rzType")
        .StaticProperty<&AppConst::MoreRechargeType>("MoreRechargeType")
        .StaticProperty<&AppConst::FaceBookIcon>("FaceBookIcon")
        .StaticProperty<&AppConst::FaceBookEffect>("FaceBookEffect")
        .StaticProperty<&AppConst::EvalShow>("EvalShow")
        .StaticProperty<&AppConst::IsTaiwanArea>("IsTaiwanArea")
        .StaticProperty<&AppConst::UlvaSdkUid>("UlvaSdkUid")
        .StaticProperty<&AppConst::UlvaSdkIsVistor>("UlvaSdkIsVistor")
        .StaticProperty<&AppConst::CpSwitchVal>("CpSwitchVal")
        .StaticProperty<&AppConst::GetMac>("GetMac")
        .StaticProperty<&AppConst::LoaclDataPath>("LoaclDataPath")
        .StaticProperty<&AppConst::streamingPath>("streamingPath")
        .StaticProperty<&AppConst::hotFixBundlePath>("hotFixBundlePath")
        .StaticProperty<&AppConst::LocalDownPath>("LocalDownPath")
        .StaticProperty<&AppConst::LocalDownVideoPath>("LocalDownVideoPath")
        .StaticProperty<&AppConst::LocalDownApkPath>("LocalDownApkPath")
        .StaticProperty<&AppConst::SugestBackPath>("SugestBackPath")
        .StaticProperty<&AppConst::LocalActivityDir>("LocalActivityDir")
        .StaticProperty<&AppConst::IsWifi>("IsWifi")
        .StaticProperty<&AppConst::IsNetworkReachable>("IsNetworkReachable")
        .StaticProperty<&AppConst::GetdeviceUniqueId, &AppConst::SetdeviceUniqueId>(
            "GetdeviceUniqueId")
        .Static<&AppConst::GetWWWLoadPath>("GetWWWLoadPath");
    // As properties, these can be tested by a script while it runs, where C++ code could use
    // conditional compilation.
    Describe<SystemDefine>("SystemDefine")
        .StaticProperty<&SystemDefine::IS_VELT_EDITOR>("IS_VELT_EDITOR")
        .StaticProperty<&SystemDefine::IS_VELT_ANDROID>("IS_VELT_ANDROID")
        .StaticProperty<&SystemDefine::IS_VELT_IPHONE>("IS_VELT_IPHONE")
        .StaticProperty<&SystemDefine::IS_VELT_STANDALONE_WIN>("IS_VELT_STANDALONE_WIN")
        .StaticProperty<&SystemDefine::IS_VELT_STANDALONE_OSX>("IS_VELT_STANDALONE_OSX")
        .StaticProperty<&SystemDefine::IS_VELT_TEMP_TEST>("IS_VELT_TEMP_TEST");

    // Components that come with templates.
    Describe<DummyPlayerSuicide>("DummyPlayerSuicide")
        .Field<&DummyPlayerSuicide::m_fLife>("m_fLife");
    // The name alone is described, so the type can be named although none of its members can be
    // reached through this chain.
    Describe<SceneViewCameraFollower>("SceneViewCameraFollower");
    // Unlike `Coroutine_Runner`, it offers no `Instance` here: the methods need an object that the
    // caller already has.
    Describe<RealHPMgr>("RealHPMgr")
        .Method<&RealHPMgr::SetCallback>("SetCallback")
        .Method<&RealHPMgr::Add>("Add")
        .Method<&RealHPMgr::Set>("Set");
    // Each value is paired with its name by hand, so a new level needs a line here before it has a
    // name.
    Describe<QualityLevelType>("QualityLevelType")
        .Enumerator("Fastest", QualityLevelType::Fastest)
        .Enumerator("Fast", QualityLevelType::Fast)
        .Enumerator("Simple", QualityLevelType::Simple)
        .Enumerator("Good", QualityLevelType::Good)
        .Enumerator("Beautiful", QualityLevelType::Beautiful)
        .Enumerator("Fantastic", QualityLevelType::Fantastic)
        .Enumerator("None", QualityLevelType::None);
    // Described as fields, so these strings stand for data members and not for accessor functions.
    Describe<DeviceModel>("DeviceModel")
        .Field<&DeviceModel::m_ModelName>("m_ModelName")
        .Field<&DeviceModel::m_QualityLevel>("m_QualityLevel");
    Describe<DeviceModelConfig>("DeviceModelConfig")
        .Field<&DeviceModelConfig::m_DeviceModels>("m_DeviceModels");
}

}  // namespace game
