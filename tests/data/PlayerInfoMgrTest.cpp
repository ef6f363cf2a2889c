/*
 * Drives the player data from the server's side: a test has messages sent, lets the client run a
 * few frames and looks at what came of them. Results are read in three ways, as events heard by
 * scripts, as values that scripts or C++ can ask for, and as notices shown to the player. The
 * fixture registers its listeners once, and Receive empties their list before each message. State
 * is kept between messages, so their order matters within a test. The second fixture adds a window
 * with its own script to follow the revival of the player.
 */
#include <fmt/format.h>

#include "data/player/PlayerInfoMgr.h"
#include "net/messages/MessageFields.h"
#include "net/messages/PlayerMessages.h"
#include "net/web/WebContext.h"
#include "session/GameMain.h"
#include "tests/support/ClientTest.h"
#include "ui/framework/windows/UIMgr.h"

namespace game {
namespace {

class PlayerInfoMgrTest : public ClientTest {
protected:
    explicit PlayerInfoMgrTest(const Files& files = {}) : ClientTest(Stage::InGame, files) {
        // The kinds name the getters for the cells of an event, in order; #cells is still the old
        // length when it is passed, so cells count from 0. A registered event is noted with its
        // number in front, a scene change with its arguments alone: "11000,60,3" but "3,-1".
        RunScript(R"(
            P, W, heard = Core.PlayerInfoMgr.Instance, Core.WorldDataMgr.Instance, {}
            local function hear(...) heard[#heard + 1] = table.concat({...}, ",") end
            for event, kinds in pairs {
                [10002] = "Int Long", [11000] = "Int Long", [11016] = "String", [11018] = "Int Int",
                [11023] = "Short Int", [11024] = "Int", [11025] = "Int Long", [11026] = "",
                [11028] = "Int Long Long Long Int Int", [13012] = "Short Int",
                [13022] = "Long Int", [14000] = "Int Int",
            } do
                Core.EventConnLua.Instance:RegistEvent(event, "test", function(packet)
                    local cells = {}
                    for kind in kinds:gmatch("%a+") do
                        cells[#cells + 1] = packet["Get" .. kind](packet, #cells)
                    end
                    hear(event, table.unpack(cells))
                end)
            end
            ListenTo("onScenePropChange", hear)
            ListenTo("onScenePropStrChange", hear))");
    }

    /// Has the server send a message, and returns the events that the scripts heard.
    std::string Receive(const std::string& message) {
        RunScript("heard = {}");
        EXPECT_EQ(Server("send " + message), "ok");
        // Gives the message time to arrive and its events time to reach the scripts.
        RunFrames(3);
        return Eval("table.concat(heard, ' ')");
    }

    PlayerInfoMgr& player_ = PlayerInfoMgr::Instance();
};

TEST_F(PlayerInfoMgrTest, MessagesAreStoredAndAnnounced) {
    // Fixed answers for two script queries: the 2 comes back in event 14000, and the text as the
    // designation icon.
    OverrideQueries(R"(
        function gdSQCount(data) data:Clear() return data:SetInt(2) end
        function getDesignationInfo(data) data:Clear() return data:SetString("crown") end)");
    // The cases share one session and build on one another. After level 4, the same level again
    // brings no 11018,11, but a fall to 2 brings it with the old level, 4. Type 65596 is 65536 +
    // 60 and counts as 60, just as scene property 65539 counts as 3.
    const struct {
        const char* message;
        // Null leaves the events unchecked.
        const char* events;
        // A script expression evaluated after the message. The default yields an empty text and so
        // matches the default value.
        const char* read = "''";
        const char* value = "";
    } cases[] = {
        {R"(5/79 {"type": 0, "data": 5})", "", "P:getEntityPAttr(0)", "0"},
        {R"(5/436 {"PropList": [{"type": 0, "data": 5}]})", "11000,0,5 10002,0,5"},
        {R"(5/13 {"type": 60, "data": 3})", "11000,60,3 10002,60,3",
         "P:getEntityPAttr('attr_vip_level')", "3"},
        {R"(5/430 {"exdatalist": [{"propid": 65596, "propvalue": 4}]})", "11000,60,4"},
        {R"(5/79 {"type": 19, "data": 8})", "11000,19,8 11025,19,8 10002,19,8",
         "P.mDesignationIcon", "crown"},
        {R"(5/79 {"type": 38, "data": 1})", "11000,38,1 11026 10002,38,1"},
        {R"(5/79 {"type": 24, "data": 7})", "14000,2,2 11000,24,7 10002,24,7"},
        {R"(5/79 {"type": 21, "data": 6})", "11000,21,6 10002,21,6"},
        {R"(5/79 {"type": 4, "data": -9223372036854775808})", nullptr,
         "tostring(P:hasEffectBuff(-1)) .. tostring(P:hasEffectBuff(64))", "truefalse"},
        {R"(5/31 {"type": 8, "value": -2})", "11000,64,-2"},
        {R"(5/31 {"type": 900, "value": 2})", "11000,900,2"},
        {R"(5/31 {"type": 1, "value": 2})", ""},
        {R"(5/15 {"opcode": 9, "mExperience": 1, "mExperienceNext": 2, "mLevel": 4})",
         "11018,11,1 11018,6,4 11028,4,1,2,0,3,9", "table.concat({P:getExp()}, ' ')", "4 1 2"},
        {R"(5/15 {"mLevel": 4})", "11018,6,4 11028,4,0,0,0,0,0"},
        {R"(5/15 {"mLevel": 2})", "11018,11,4 11018,6,2 11028,2,0,0,0,0,0"},
        {R"(2 5/62 {"sid": 7})", "11024,7", "#P:getPetSkills()", "1"},
        {R"(5/431 {"eventlist": [{"eventid": 3, "datax": 1, "dataz": 5}]})", "",
         "table.concat(P:getEventData(3), ' ') .. #P:getEventData(4)", "1 0 50"},
        {R"(5/437 {"type": 5, "data": "Owls"})", "", "P:GetEntityAttrStr(5)", "Owls"},
        {R"(5/344 {"funcid": 4, "errcode": 7})", "13012,4,7"},
        {R"(5/381 {"funcid": 1, "datas": "a"})", "11016,a"},
        {R"(5/381 {"funcid": 2, "datas": "a"})", ""},
        {R"(5/332 {"nowtime": 1700000000})", "", "Core.PlayerInfoMgr.getWorldTime() // 10",
         "170000000"},
        {R"(4/4 {"funcid": 4})", "11023,4,0"},
        {R"(4/200 {"prop": 65539, "data": -1})", "3,-1", "P:getSceneProp(3)", "-1"},
        {R"(4/220 {"nidx": 2, "str": "fog"})", "2,fog", "P:GetSceneStrProp(2)", "fog"},
        {R"(4/245 {"pid": 5000000000, "name": "x", "sceneid": 6})", "13022,5000000000,6"},
        {R"(19/106 {"datas": [{"wid": -2, "version": 3}, {"wid": 7, "version": 3, "datas": "x"}]})",
         "", "W.mWorldDataDic[-2].version .. W.mWorldDataDic[7].datas", "3x"},
        {R"(19/100 {"wid": 7, "datay": 8})", "",
         "W.mWorldDataDic[7].version .. W.mWorldDataDic[7].datay", "08"},
    };
    // Some values need a second look. The lowest 64-bit number has just bit 63 set, which buff -1
    // finds because the position wraps at 64, while 64 wraps to the clear bit 0. The "1 0 50" ends
    // with the count 0 of an unknown event. The world time is divided by 10 to hide the moments
    // that pass during the frames. In "08" the version is back at 0, because the later message
    // replaces the whole entry.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.message);
        const std::string events = Receive(c.message);
        if (c.events != nullptr) EXPECT_EQ(events, c.events);
        EXPECT_EQ(Eval(c.read), c.value);
    }
}

TEST_F(PlayerInfoMgrTest, GainsAndFailuresAreToldToThePlayer) {
    // Returns nothing, so the notices have to come from the names and numbers of the errors
    // themselves.
    OverrideQueries("function getNotification() end");
    // Makes 77777 a known error with a text of its own; 999999 stays unknown and is shown as a
    // bare number.
    RunScript(
        "Core.ErrorString.EnumToDictionary({Odd = 77777}, function(id) return '#' .. id end)");
    // The value in 5/31 is a new total. From 0 to 12 is told as +12, the fall to 5 is not told,
    // and the 50 from 5/30 is stored in silence. In the last messages the text is split at
    // "[func:" and the first piece that is not empty is shown, so "one" wins over "two".
    const std::pair<const char*, const char*> cases[] = {
        {R"(5/31 {"type": 4, "value": 12})", "Bound diamonds +12;"},
        {R"(5/31 {"type": 4, "value": 5})", ""},
        {R"(5/30 {"capitals": [{"type": 4, "value": 50}]})", ""},
        {R"(5/161 {"errcode": 0})", ""},
        {R"(5/211 {"errcode": 1118})", "MainPetLevelNotEnough;"},
        {R"(5/301 {"errcode": 77777})", "#77777;"},
        {R"(4/22 {"skillid": 1, "errcode": 999999})", "error: 999999;"},
        {R"(4/81 {"errcode": 64})", ""},
        {R"(4/256 {"errcode": 16})", "16;"},
        {R"(5/412 {"text": "89819"})", "no target;"},
        {R"(19/111 {"type": 4, "basestring": "Hear![func:1]x"})", "Hear!;"},
        {R"(19/111 {"type": 4, "basestring": "[func:[func:one[func:two"})", "one;"},
        {R"(19/111 {"type": 4, "basestring": "[func:"})", ""},
        {R"(19/111 {"type": -300, "basestring": "nowhere"})", ""},
    };
    for (const auto& [message, told] : cases) {
        SCOPED_TRACE(message);
        Receive(message);
        EXPECT_EQ(Notices(), told);
    }
    EXPECT_EQ(player_.mBindDiamonds(), 50);
}

TEST_F(PlayerInfoMgrTest, GenesOfThePlayerCountDownAndEnd) {
    // The duration is given in milliseconds, while the times read below are in seconds.
    const auto gene = [](int eid, int gid, int milliseconds) {
        return fmt::format(R"(5/150 {{"eid": {}, "gid": {}, "duration": {}, "datay": 4}})", eid,
                           gid, milliseconds);
    };
    const int eid = player_.getEid();
    ASSERT_GT(eid, 0);
    for (const int gid : {1, 2, 3}) Receive(gene(eid, gid, 2000));
    // Belongs to another entity, so gene 4 must not turn up in the player's list.
    Receive(gene(eid + 1, 4, 2000));
    player_.OnUpdate();
    EXPECT_EQ(player_.getGeneTimeById(1).x, 2);
    // Short of two seconds by a single frame: the update called above counts down, and the frames
    // run by Receive do not.
    EXPECT_NEAR(player_.getGeneTimeById(1).y, 2 - 1.0 / kFramesPerSecond, 1e-4);

    // A duration of zero ends the gene and announces it.
    EXPECT_EQ(Receive(gene(eid, 1, 0)), "11018,7,1");
    // The clearing drops genes that the mediator calls spent, here 2. With 1 ended before, 3 is
    // left.
    RunScript("PlayerMediator.spentGenes[2] = true P:ClearGenePartData()");
    EXPECT_EQ(player_.getGeneList(), std::vector{3});
    // A gene that is gone reads as zeros instead of failing.
    for (const int gid : {1, 2, 3}) EXPECT_EQ(player_.getGeneDataById(gid).y, gid == 3 ? 4 : 0);
}

TEST_F(PlayerInfoMgrTest, AListEndsWithItsFrameWhateverItsCountSays) {
    MsgPacket sent;
    sent.PushBegin(MC_Player, MsgUpdPlayerAllPropsDataNotify::Id);
    // The list claims 32767 entries, but one whole entry and half of another follow.
    sent.PushShort(32767);
    Push(sent, PlayerPropData{60, 9});
    sent.PushShort(60);  // an entry without its value
    // Has to come after the last push, so that the length in the header covers what was written.
    sent.UpdateLen();
    MsgPacket received;
    // The first byte tells which of the two header forms the frame has.
    received.CopyData(sent.Bytes(), sent.Bytes()[0] == MsgDef::c_msg_new_header_flag1);
    // Set by hand, because the packet goes straight to the handler and not through the connection.
    received.msgID = MsgUpdPlayerAllPropsDataNotify::Id;
    received.BeginReadData();

    player_.HandleMessage_MC_Player(received);
    EXPECT_EQ(Eval("table.concat(heard, ' ')"), "11000,60,9 10002,60,9");
    // The broken entry ends the list with one error, and the entry before it has already been
    // stored and announced.
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(PlayerInfoMgrTest, TheCharacterIsKnownToWebCallsUntilTheSessionIsCleared) {
    Receive(R"(5/436 {"PropList": [{"type": 60, "data": 3}, {"type": 32, "data": 99}]})");
    Receive(R"(5/418 {"voiceUrl": "https://voice"})");
    const WebPlayer reported = WebContext::player();
    EXPECT_EQ(reported.pid, Session::mLoginCharInfo->pid);
    EXPECT_EQ(reported.name, Session::mLoginCharInfo->PlayerName);
    EXPECT_EQ(reported.serverId, 1);
    EXPECT_EQ(reported.vipLevel, 3);
    EXPECT_EQ(reported.voiceUrl, "https://voice");
    // The money is above zero beforehand, which gives the zero after the clearing a meaning.
    EXPECT_EQ(player_.mMoney(), 25);

    GameMain::Instance()->clearAll();
    EXPECT_EQ(player_.getName(), std::nullopt);
    EXPECT_EQ(player_.getEid() + player_.getLvl() + player_.mMoney(), 0);
    EXPECT_EQ(player_.getEntityPAttr(60), 0);
    EXPECT_EQ(Session::crossToken(), 99) << "the cross server asks for it after the clearing";
}

class PlayerRevivalTest : public PlayerInfoMgrTest {
protected:
    // The files go through the constructors to the base, which needs them when it sets up the
    // client. The script of the window notes its parameters in heard, so showing the window
    // appears in the result of Receive.
    PlayerRevivalTest()
        : PlayerInfoMgrTest({{"hot_fix_file/ResFile/UI/Pop/DeadPopPanel.json", R"({
              "layer": "UI", "rect": "fill", "components": [
                  {"class": "LuaComponent", "filePath": "LuaLogic/Window/Dead.lua"},
                  {"class": "LuaUI"}]})"},
                             {kScripts + "Window.velt3d/Dead.lua", R"(
              function OnShow(parameters)
                  table.insert(heard, table.concat(parameters, ","))
                  UiLoadCompelte()
              end)"}}) {}
};

TEST_F(PlayerRevivalTest, TheWindowStaysUntilThePlayerItselfIsRevived) {
    constexpr int kWindow = 53;
    EXPECT_EQ(Receive(R"(5/280 {"wType": 1, "reviveTime": 30})"), "1,30");
    // This kind does not open the window again, while 68 below does, with its new time.
    EXPECT_EQ(Receive(R"(5/280 {"wType": 2, "reviveTime": 20})"), "");
    EXPECT_EQ(Receive(R"(5/280 {"wType": 68, "reviveTime": 10})"), "68,10");

    // Tells whether the window is gone after the answer to a revival.
    const auto revive = [this](int errcode, int eid) {
        Receive(fmt::format(R"(4/81 {{"errcode": {}, "eid": {}}})", errcode, eid));
        return !IsShown(kWindow);
    };
    Receive("5/421");
    EXPECT_NE(Server("status").find("faults=0"), std::string::npos) << "the request is well formed";
    // Neither an error for the player nor a success for somebody else may close the window.
    EXPECT_FALSE(revive(64, player_.getEid()));
    EXPECT_FALSE(revive(0, player_.getEid() + 1));
    EXPECT_TRUE(revive(0, player_.getEid()));

    UIMgr& windows = UIMgr::Instance();
    Receive(R"(5/280 {"wType": 1, "reviveTime": 30})");
    // Hides the revival window without closing it. The revival arrives while it is hidden, and
    // going back must not show it again.
    windows.PushUIEx(UINameEnum::BagSysWindowUI, UIWindowShowMode::HideOther);
    revive(0, player_.getEid());
    windows.PopUIEx(UINameEnum::BagSysWindowUI);
    EXPECT_FALSE(IsShown(kWindow)) << "nor does it come back to the living";
}

}  // namespace
}  // namespace game
