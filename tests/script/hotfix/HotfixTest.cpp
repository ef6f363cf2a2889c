#include <gtest/gtest.h>

#include "core/frame/Updater.h"
#include "engine/base/Log.h"
#include "engine/lua/Describe.h"
#include "script/hotfix/HotfixBase.h"
#include "script/hotfix/HotfixInjectionAttribute.h"
#include "script/hotfix/ILMethodHelper.h"
#include "script/lua/ScriptCalls.h"
#include "tests/script/Scripts.h"

namespace game {
namespace {

/// A core class that hot-update classes may derive from, as behaviours and parts of actors are.
class Pet : public engine::Object {
public:
    virtual int Feed(int food) { return fed += food; }
    virtual std::string Sound() const { return "?"; }
    int fed = 0;
};

class PetAdaptor : public Pet {
public:
    explicit PetAdaptor(HotfixObject instance) : instance_(std::move(instance)) {}
    int Feed(int food) override {
        Pet::Feed(food);
        feed_.Once(instance_, food);
        return fed;
    }
    std::string Sound() const override { return sound_(instance_); }
    std::string Text() const override { return instance_.Text(); }

private:
    HotfixObject instance_;
    HotfixMethod<void(int)> feed_{"Feed"};
    mutable HotfixMethod<std::string()> sound_{"Sound"};
};

/// A core class with a field that the module may fill.
struct Doorbell {
    static inline HotfixImpl::FuncWithIntString onRing;
    static inline HotfixImpl::FuncIntWithInt onCount;
};

constexpr const char* kModule = R"(
local Entry = class("Hotfix.HotfixEntry")
calls = ""  -- a global of this load alone
function Entry.Entry() calls = calls .. "entry " end
function Entry.OnUpdate() calls = calls .. "update " end
function Entry.OnLateUpdate() calls = calls .. "late " end
function Entry.ApplicationInitialize(step) calls = calls .. step .. " " end
function Entry.LoginGame() end
function Entry.LogoutGame() end

local Base = class("Hotfix.Base")
function Base.Calls() return calls end
function Base.Join(a, b) return tostring(a) .. tostring(b) end
function Base:Init() self.name = "x" end
function Base:Name(suffix) return self.name .. suffix end

local Derived = class("Hotfix.Derived", Base)
function Derived.Join(a) return "one" .. a end
function Derived:Name() return "derived" end

local Dog = class("Hotfix.Dog", Base, "Pet")
function Dog:Feed(food)
    meals = (meals or 0) + 1
    self.base:Feed(food)  -- once more, for the core alone
end
function Dog:Sound() return "wuff" .. self.fed .. self.name end

local Listener = class("Hotfix.Listener", "HotfixImpl.FuncWithIntString")
function Listener:Invoke(number, text) heard = (heard or "") .. number .. text end
function Listener.Heard() return heard end
)";

struct HotfixTest : testing::Test {
    HotfixTest() {
        static const bool isDescribed = [] {
            engine::Describe<Pet>("Pet").Method<&Pet::Feed>("Feed").Property<&Pet::fed>("fed");
            engine::Describe<Doorbell>("Doorbell")
                .StaticProperty<&Doorbell::onRing>("onRing")
                .StaticProperty<&Doorbell::onCount>("onCount");
            HotfixDomain::RegisterAdaptor("Pet", [](const HotfixObject& instance) {
                return std::make_unique<PetAdaptor>(instance);
            });
            return true;
        }();
        EXPECT_TRUE(isDescribed);
    }

    static Package::Files Module(const std::string& text) {
        return {{"hot_fix_file/Res/Code/Hotfix.dll.module", "Classes\n"},
                {"hot_fix_file/Res/Code/Classes.part.lua", text}};
    }
    static std::string Call(const char* className, const char* method,
                            engine::ValueList arguments) {
        return HotfixBase::Instance()
            .appDomain()
            ->GetStaticMethod(className, method, static_cast<int>(arguments.size()))
            ->RunList(arguments)
            .Text();
    }

    HotfixBase& hotfix = HotfixBase::Instance();
    engine::LogCapture log;
};

TEST_F(HotfixTest, TheEntryClassGetsTheClientsLifeCycleCalls) {
    const Package package(Module(kModule));
    hotfix.ReloadHotfix();
    // The module that has no "OnApplicationQuit" is told so, and the call does nothing.
    const std::vector<std::string> told = log.Take();
    ASSERT_EQ(told.size(), 1u);
    EXPECT_NE(told[0].find("OnApplicationQuit"), std::string::npos) << told[0];
    hotfix.OnApplicationQuit();

    for (int step = 0; step < 3; ++step) hotfix.ApplicationInitialize(step);
    Updater::Instance().OnUpdate();
    Updater::Instance().OnLateUpdate();
    EXPECT_EQ(Call("Hotfix.Base", "Calls", {}), "entry 0 1 2 update late ");
    EXPECT_EQ(Eval("calls == nil or calls:find('entry') == nil"), "True");
}

TEST_F(HotfixTest, MethodsAreFoundByNameAndNumberOfParameters) {
    const Package package(Module(kModule));
    hotfix.ReloadHotfix();
    EXPECT_EQ(Call("Hotfix.Derived", "Join", {1}), "one1");
    EXPECT_EQ(Call("Hotfix.Derived", "Join", {1, 2}), "12");
    EXPECT_THROW(Call("Hotfix.Derived", "Join", {1, 2, 3}), engine::LuaError);
    EXPECT_THROW(Call("Hotfix.Cat", "Join", {}), engine::LuaError);

    // A handle keeps what it was not given from the call before.
    const auto join = ILMethodHelper::GetILStaticMethod("Hotfix.Base", "Join", 2);
    EXPECT_EQ(join->Run("a", "b").Text(), "ab");
    EXPECT_EQ(join->Run("c").Text(), "cb");
    EXPECT_THROW(join->Run(1, 2, 3), engine::LuaError);
    EXPECT_EQ(ILMethodHelper::GetILStaticMethod("Hotfix.Base", "Join", 1), join);

    const HotfixObject object = hotfix.appDomain()->Create("Hotfix.Derived");
    EXPECT_EQ(ILMethodHelper::GetILInstanceMethod(object, "Name", 0)->Run().Text(), "derived");
    EXPECT_EQ(ILMethodHelper::GetILInstanceMethod(object, "Name", 1)->Run("y").Text(), "xy");
    EXPECT_EQ(ILMethodHelper::GetILInstanceMethod(object, "Name", 2), nullptr);
    EXPECT_EQ(object.Text(), "Hotfix.Derived");
    log.Take();
    EXPECT_EQ(ILMethodHelper::GetILInstanceMethod(HotfixObject(), "Name", 2), nullptr);
    EXPECT_EQ(log.Take(), std::vector<std::string>{"instance is null! funcName : Name"});
}

TEST_F(HotfixTest, ClassesDeriveFromThoseOfTheCore) {
    const Package package(Module(kModule));
    hotfix.ReloadHotfix();
    const std::unique_ptr<Pet> dog = hotfix.appDomain()->CreateAs<Pet>("Hotfix.Dog");
    EXPECT_EQ(dog->Feed(3), 6);
    EXPECT_EQ(dog->Sound(), "wuff6x");
    EXPECT_EQ(dog->Text(), "Hotfix.Dog");
    EXPECT_THROW(hotfix.appDomain()->CreateAs<Pet>("Hotfix.Base"), engine::LuaError);
    EXPECT_THROW(hotfix.appDomain()->Create("Hotfix.Dog"), engine::LuaError);
}

TEST_F(HotfixTest, ObjectsListenInTheSlotsOfTheirKind) {
    const Package package(Module(kModule));
    hotfix.ReloadHotfix();
    RunScript("domain = Core.ILHelper");
    Doorbell::onRing = {};
    EXPECT_FALSE(Doorbell::onRing);
    RunScript("Core.Doorbell.onRing = domain.PType_CreateInstance('Hotfix.Listener')");
    ASSERT_TRUE(Doorbell::onRing);
    Doorbell::onRing.Invoke(2, "bells");
    EXPECT_EQ(Call("Hotfix.Listener", "Heard", {}), "2bells");
    EXPECT_EQ(Eval("tostring(Core.Doorbell.onRing)"), "Hotfix.Listener");
    EXPECT_NE(Eval("select(2, pcall(function() Core.Doorbell.onCount = "
                   "domain.PType_CreateInstance('Hotfix.Listener') end))")
                  .find("HotfixImpl.FuncIntWithInt expected"),
              std::string::npos);
    RunScript("Core.Doorbell.onCount = function(bells) return bells + 1 end");
    EXPECT_EQ(Doorbell::onCount.Invoke(2), 3);
    RunScript("Core.Doorbell.onRing = nil");
    EXPECT_FALSE(Doorbell::onRing);
}

TEST_F(HotfixTest, AReloadLeavesTheObjectsOfTheOldLoadAlive) {
    std::unique_ptr<Pet> old;
    std::shared_ptr<IStaticMethod> oldCalls;
    {
        const Package package(Module(kModule));
        hotfix.ReloadHotfix();
        old = hotfix.appDomain()->CreateAs<Pet>("Hotfix.Dog");
        oldCalls = hotfix.appDomain()->GetStaticMethod("Hotfix.Base", "Calls", 0);
    }
    std::string changed = kModule;
    changed.replace(changed.find("wuff"), 4, "meow");
    const Package package(Module(changed));
    hotfix.ReloadHotfix();
    LuaComponent::LuaGC();
    EXPECT_EQ(old->Sound(), "wuff0x");
    EXPECT_EQ(hotfix.appDomain()->CreateAs<Pet>("Hotfix.Dog")->Sound(), "meow0x");
    const std::string before = oldCalls->Run().Text();
    Updater::Instance().OnUpdate();
    EXPECT_EQ(oldCalls->Run().Text(), before);
    EXPECT_EQ(Call("Hotfix.Base", "Calls", {}), "entry update ");

    // A fault in the next one leaves this one in use.
    const Package faulty(Module("class('Hotfix.A')\nclass('Hotfix.B', 'Plant')"));
    try {
        hotfix.ReloadHotfix();
        ADD_FAILURE();
    } catch (const engine::LuaError& e) {
        EXPECT_TRUE(std::string(e.what()).starts_with(
            "Classes:2: Hotfix.B derives from Plant, which is not a class"))
            << e.what();
    }
    Updater::Instance().OnUpdate();
    EXPECT_EQ(Call("Hotfix.Base", "Calls", {}), "entry update update ");
}

TEST_F(HotfixTest, AnEntryThatFailsLeavesTheOldLoadInUse) {
    HotfixInjectionAttribute::Mark("Doorbell", "onRing", "Ring");
    const Package package(Module(kModule));
    hotfix.ReloadHotfix();
    RunScript("Core.Doorbell.onRing = Core.ILHelper.PType_CreateInstance('Hotfix.Listener')");

    std::string failing = kModule;
    const std::string_view entry = R"(calls = calls .. "entry ")";
    failing.replace(failing.find(entry), entry.size(), R"(
        Doorbell.onRing = function() end
        ILMethodHelper.GetILStaticMethod("Hotfix.Derived", "Join", 1)
        error("not today"))");
    failing.replace(failing.find("\"one\""), 5, "\"two\"");
    const Package faulty(Module(failing));
    EXPECT_THROW(hotfix.ReloadHotfix(), engine::LuaError);

    Updater::Instance().OnUpdate();
    EXPECT_EQ(Call("Hotfix.Base", "Calls", {}), "entry update ");
    EXPECT_EQ(Eval("tostring(Core.Doorbell.onRing)"), "Hotfix.Listener");
    EXPECT_EQ(ILMethodHelper::GetILStaticMethod("Hotfix.Derived", "Join", 1)->Run("x").Text(),
              "onex");
}

TEST_F(HotfixTest, ClassesAreListedInTheSameOrderAtEachStart) {
    HotfixDomain domain;
    domain.Load("for name in ('GBDAFCE'):gmatch('.') do class(name) end");
    std::string names;
    for (const auto& type : domain.GetTypes()) names += type->Get("__name").Text();
    EXPECT_EQ(names, "ABCDEFG");
}

TEST_F(HotfixTest, WithoutAModuleEverythingGoesOn) {
    const Package package({});
    hotfix.ReloadHotfix();
    EXPECT_EQ(log.Take().back(), "热更 Hotfix project 加载失败");
    hotfix.LoginGame();
    Updater::Instance().OnUpdate();
    EXPECT_EQ(hotfix.CurStep(), hotfix.TotalStep());
}

}  // namespace
}  // namespace game
