#include "actor/GhostBase.h"
#include "actor/bridge/ExtFacade.h"
#include "tests/support/ClientTest.h"

namespace game {
namespace {

class ExtFacadeTest : public ClientTest {
protected:
    ExtFacadeTest() {
        RunScript(R"(
            heard = ""
            function note(who)
                return function(_, ...) heard = heard .. who .. "(" .. table.concat({...}, ",") .. ") " end
            end)");
        facade.ClearDelegate();
    }

    static Ghost* Actor(int eid) {
        auto& actor = engine::SceneObject::Create().Add<GhostBase>();
        actor.EID = eid;
        return &actor;
    }
    static std::string Heard() {
        return RunScript("local all = heard; heard = '' return all").Text();
    }

    ExtFacade& facade = ExtFacade::Instance();
};

TEST_F(ExtFacadeTest, ScriptsHearBeforeTheListenerAndAMissingTargetIsMinusOne) {
    RunScript(R"(ExtFacade.onGhostTargetChanged = note("script")
                 Core.ExtFacade.Instance.onGhostTargetChangedFunc = note("listener"))");
    Ghost* gone = Actor(8);
    engine::DestroyNow(&gone->Owner());
    facade.onGhostTargetChanged(Actor(1), nullptr, Actor(7));
    facade.onGhostTargetChanged(nullptr, Actor(7), gone);
    EXPECT_EQ(Heard(), "script(-1,7) listener(-1,7) script(7,-1) listener(7,-1) ");
}

TEST_F(ExtFacadeTest, OnlySomeEventsNeedALivingActor) {
    RunScript(
        R"(ExtFacade.onAttrChange, ExtFacade.onAttackStateChanged = note("attribute"), note("never")
                 Core.ExtFacade.Instance.onAttackStateChangedFunc = function() heard = heard .. "attack " end
                 Core.ExtFacade.Instance.onHorseModelChangedFunc = note("mount"))");
    facade.onAttrChange(nullptr, 1, 2);
    facade.onAttackStateChanged(nullptr, 0, true);
    facade.onHorseModelChanged(99, nullptr);
    facade.onAttrChange(Actor(1), 3, 5000000000);
    EXPECT_EQ(Heard(), "attack attribute(3,5000000000) ");
}

TEST_F(ExtFacadeTest, AnErrorInAListenerIsLoggedAndTheEventGoesOn) {
    RunScript(R"(local listeners = Core.ExtFacade.Instance
                 function listeners.onGhostAppearFunc() error("appear") end
                 function listeners.onAttackStateChangedFunc() error("attack") end)");
    facade.onGhostAppear(Actor(1));
    facade.onAttackStateChanged(Actor(1), 0, true);
    EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(ExtFacadeTest, AFunctionIsKeptOnceFoundUntilTheDelegatesAreCleared) {
    for (const char* function : {"nil", "note('first')", "note('second')"}) {
        RunScript(std::string("ExtFacade.onGhostUseSkill = ") + function);
        facade.onGhostUseSkill(nullptr, 1, 2);
    }
    facade.ClearDelegate();
    facade.onGhostUseSkill(nullptr, 3, 4);
    EXPECT_EQ(Heard(), "first(1,2) first(1,2) second(3,4) ");
}

}  // namespace
}  // namespace game
