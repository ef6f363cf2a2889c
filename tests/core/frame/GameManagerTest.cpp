#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "core/frame/GameManager.h"
#include "core/frame/Instance.h"
#include "core/frame/Manager.h"
#include "core/frame/Updater.h"
#include "engine/scene/SceneObject.h"

namespace game {
namespace {

std::vector<std::string> calls;

template <char Name>
class Noted : public Manager<Noted<Name>> {
public:
    void Init(GameManager&) override { calls.push_back(std::string("init ") + Name); }
    void Update() override { calls.push_back(std::string("update ") + Name); }
    void Dispose() override { calls.push_back(std::string("dispose ") + Name); }
};

TEST(GameManager, LeadsItsManagersInTheirOrder) {
    calls.clear();
    GameManager& owner = GameManager::Instance();
    owner.Init({&Noted<'b'>::Instance(), &Noted<'a'>::Instance()});
    owner.Init({&Noted<'c'>::Instance()});
    Updater::Instance().OnUpdate();
    owner.OnDestroy();
    EXPECT_EQ(calls, (std::vector<std::string>{"init b", "init a", "update b", "update a",
                                               "dispose b", "dispose a"}));
    Updater::Instance().onUpdate.Remove(engine::Action::To<&GameManager::OnUpdate>(&owner));
}

struct Plain : Instance::UserData {
    void OnInitialize() override { calls.emplace_back("made"); }
    void OnUninitialize() override { calls.emplace_back("dropped"); }
};
class Part : public engine::Component {};

TEST(Instance, HoldsOneObjectForEachType) {
    calls.clear();
    Plain* made = Instance::Get<Plain>();
    EXPECT_EQ(Instance::Get<Plain>(), made);
    const auto other = std::make_shared<Plain>();
    Instance::Create<Plain>(other);
    Instance::Set<Plain>(other, false);
    EXPECT_EQ(Instance::Get<Plain>(), made);
    Instance::Set<Plain>(other, true);
    EXPECT_EQ(Instance::Get<Plain>(), other.get());

    EXPECT_EQ(Instance::Get<Part>(), nullptr) << "components are never made here";
    engine::SceneObject& object = engine::SceneObject::Create();
    Instance::Set<Part>(&object.Add<Part>(), true);
    Instance::CleanLogic();
    EXPECT_FALSE(Instance::IsHave<Plain>());
    EXPECT_EQ(Instance::Get<Part>(), object.Get<Part>());
    EXPECT_EQ(calls, (std::vector<std::string>{"made", "dropped"}));

    engine::DestroyNow(&object);
    EXPECT_EQ(Instance::Get<Part>(), nullptr);
    Instance::ClearAll();
    engine::DeletePending();
}

}  // namespace
}  // namespace game
