#include <algorithm>

#include "core/config/AppConst.h"
#include "net/web/HttpMsgUtils.h"
#include "session/GameMain.h"
#include "tests/platform/PackageTest.h"
#include "tests/ui/screens/Screens.h"
#include "ui/screens/login/LoginUIMgr.h"

namespace game {
namespace {

/// The login window before an account service that answers as it is told. No other window opens,
/// but the numbers of those that shall are noted.
struct LoginUIMgrTest : PackageTest {
    static void SetUpTestSuite() { ScreenTest::SetUpTestSuite(); }
    LoginUIMgrTest() {
        AppConst::IS_SH = true;  // under review there are no announcements between the steps
        login.SetUIName(UINameEnum::LoginUI);
        login.Show(ScreenTest::List({"2"}));
        EXPECT_EQ(ScreenTest::Asked(), "105");
        ScreenTest::Notices();
    }
    ~LoginUIMgrTest() override {
        AppConst::IS_SH = false;
        engine::DestroyNow(&login.Owner());
    }

    LoginUIMgr& login = engine::SceneObject::Create("Login").Add<LoginUIMgr>();
};

TEST_F(LoginUIMgrTest, ALoginLeadsOnOrIsExplained) {
    const struct {
        const char* reply;
        std::int32_t aid, token;
        const char* windows;
        const char* told;
    } cases[] = {
        {R"({"errcode": 0, "aid": 7, "token": "12"})", 7, 12, "108", ""},
        {R"({"errcode": "6", "aid": 8, "token": 13})", 8, 13, "", "error 6;"},
        {R"({"errcode": 0, "aid": 0, "token": 14})", 0, 14, "", "text 82560;"},
        {R"({"errcode": 20001, "aid": 9, "token": 0})", 9, 0, "", "text 89860;"},
        {R"({"errcode": 0, "aid": 70000000000, "token": 1})", 9, 0, "", ""},
        {"<html>", 9, 0, "", ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.reply);
        reply = c.reply;
        HttpMsgUtils::LoginMsg("ann", "ann", "secret");
        Frames();
        EXPECT_EQ(GameMain::mLoginSvrAid, c.aid);
        EXPECT_EQ(GameMain::mLoginSvrToken, c.token);
        EXPECT_EQ(ScreenTest::Asked(), c.windows);
        EXPECT_EQ(ScreenTest::Notices(), c.told);
    }
}

TEST(LoginUIMgr, TheNewestRealmComesFirst) {
    std::vector<SvrInfo> realms = {{.serverId = 1, .startdate = 10},
                                   {.serverId = 9, .startdate = 0},
                                   {.serverId = 2, .startdate = 20},
                                   {.serverId = 5, .startdate = 10}};
    std::ranges::sort(realms, [](const SvrInfo& a, const SvrInfo& b) {
        return LoginUIMgr::CompareSvrSortFunc(a, b) < 0;
    });
    std::string order;
    for (const SvrInfo& realm : realms) order += std::to_string(realm.serverId);
    EXPECT_EQ(order, "2519");
    EXPECT_EQ(LoginUIMgr::CompareSvrSortFunc(realms[0], realms[0]), 0);
}

TEST_F(LoginUIMgrTest, ScriptsHearWhereTheAccountHasPlayed) {
    RunScript(R"(
        heard = ""
        Core.EventConnLua.Instance:RegistEvent(20010, "test", function(packet)
            for _, server in ipairs(packet:GetObject(0)) do
                heard = heard .. server.serverId .. " " .. server.playerName .. " " .. server.serverPort .. ";"
            end
        end)
    )");
    reply = R"({"servers": [{"serverId": "12", "serverName": "A", "status": 1, "serverIp": "::1",
        "serverPort": 40001, "region": 1, "pid": "5", "playerName": "Ann", "reborn": 0, "level": 3,
        "job": 1, "gender": 1}]})";
    HttpMsgUtils::HistorySvrListMsg(7);
    Frames();
    EXPECT_EQ(Eval("heard"), "12 Ann 40001;");
}

}  // namespace
}  // namespace game
